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

  function follow(link: string): void {
    const fragment = new URLSearchParams(parse(link)?.hash.slice(1));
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

    /** The link among a start's arguments, if there is one. */
    handleArguments(args: readonly string[]): boolean {
      const link = args.find((argument) => argument.startsWith(`${scheme}://`));
      if (link) handleDeepLink(link);
      return link !== undefined;
    },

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
