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
const LIVE_WARNING = 'Switching ends your LIVE connection and stops gifts.';

const FAILURE = { title: 'Account not switched', buttons: ['Close'], defaultButton: 0, cancel: 0 };
const REFUSED = 'This link no longer works. Ask for a new one.';
const NOT_REACHED = "Kelvori's service didn't answer. Open the link again in a moment.";

interface Dependencies {
  ask: Desktop['ask'];
  mainWindow: { current(): AppWindow | null; focus(): void };
  signIn: Pick<SignIn, 'adoptSession'>;
  isLive(): boolean;
  push: Push;
}

/**
 * Follows a link that carries another session. Any web page can open such a link, so the streamer decides; links that
 * come while they are asked are dropped.
 */
export const createHandOver = ({ ask, mainWindow, signIn, isLive, push }: Dependencies) => {
  const askHere = (question: typeof QUESTION) => ask(question, mainWindow.current() ?? undefined);

  return singleFlight(async function handleImpersonateDeepLink(sessionToken: string): Promise<void> {
    mainWindow.focus();
    const message = isLive() ? `${QUESTION.message} ${LIVE_WARNING}` : QUESTION.message;
    if ((await askHere({ ...QUESTION, message })) !== SWITCH) return;
    const adopted = await signIn.adoptSession(sessionToken);
    mainWindow.focus();
    if (adopted.ok) return push('DEEP_LINK_IMPERSONATE', undefined);
    // Not awaited: the next link may come while the message is open.
    const isRefusal = adopted.status !== undefined && adopted.status < 500;
    void askHere({ ...FAILURE, message: isRefusal ? REFUSED : NOT_REACHED });
  });
};
