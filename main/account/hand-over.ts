import type { AppWindow, Desktop } from '#runtime/runtime.ts';
import { singleFlight } from '#shared/async.ts';
import type { Push } from '#shared/channels/table.ts';
import type { SignIn } from './sign-in.ts';

const SWITCH = 1;
const QUESTION = {
  title: 'Switch account?',
  message: 'A link wants to sign Kelvori in to another account.',
  buttons: ['Cancel', 'Switch account'],
  defaultButton: 0,
  cancel: 0,
};

interface Dependencies {
  ask: Desktop['ask'];
  mainWindow: { current(): AppWindow | null; focus(): void };
  signIn: Pick<SignIn, 'adoptSession'>;
  push: Push;
}

/**
 * Follows a link that brings another sign-in. Any web page can open such a link, so the streamer decides; links that
 * come while they are asked are dropped.
 */
export const createHandOver = ({ ask, mainWindow, signIn, push }: Dependencies) =>
  singleFlight(async function handleImpersonateDeepLink(sessionToken: string): Promise<void> {
    mainWindow.focus();
    if ((await ask(QUESTION, mainWindow.current() ?? undefined)) !== SWITCH) return;
    const adopted = await signIn.adoptSession(sessionToken);
    if (!adopted.ok) return;
    mainWindow.focus();
    push('DEEP_LINK_IMPERSONATE', undefined);
  });
