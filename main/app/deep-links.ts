import type { Push } from '#shared/channels/table.ts';

interface Dependencies {
  /** The part before "://". */
  scheme: string;
  /** Brings the main window to the front. */
  focusWindow(): void;
  push: Push;
}

function parse(link: string): URL | null {
  try {
    return new URL(link);
  } catch {
    return null;
  }
}

/** Links that open the application, from a mail for example. */
export function createDeepLinks({ scheme, focusWindow, push }: Dependencies) {
  let pageListens = false;
  let waiting: string | null = null;
  let handOver: (sessionToken: string) => void = () => {};

  function follow(link: string): void {
    const url = parse(link);
    if (url?.host === 'impersonate') {
      const token = url.searchParams.get('token');
      if (token) handOver(token);
      return;
    }
    const fragment = new URLSearchParams(url?.hash.slice(1));
    const accessToken = fragment.get('access_token');
    const refreshToken = fragment.get('refresh_token');
    if (fragment.get('type') !== 'recovery' || !accessToken || !refreshToken) return;
    focusWindow();
    push('DEEP_LINK_RESET_PASSWORD', { accessToken, refreshToken });
  }

  const handleDeepLink = (link: string): void => {
    if (pageListens) follow(link);
    else waiting = link;
  };

  return {
    handleDeepLink,

    /** The callback gets the session token that a link carries. */
    onHandOver(take: (sessionToken: string) => void): void {
      handOver = take;
    },

    /** Follows the link among the command-line arguments. False when there is none. */
    handleArguments(args: readonly string[]): boolean {
      const link = args.find((argument) => argument.startsWith(`${scheme}://`));
      if (link) handleDeepLink(link);
      return link !== undefined;
    },

    /** For a relaunch, so that a link that is still waiting isn't lost. */
    waitingArguments: (): string[] => (waiting ? [waiting] : []),

    /** A push that nobody listens to is lost, so links wait for the page; each one is followed once. */
    setPageListens(listens: boolean): void {
      pageListens = listens;
      const link = waiting;
      if (!listens || !link) return;
      waiting = null;
      follow(link);
    },
  };
}

export type DeepLinks = ReturnType<typeof createDeepLinks>;
