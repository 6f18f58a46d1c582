import type { AppWindow, Desktop } from '#runtime/runtime.ts';
import { HAND_OVER_TEXTS as TEXTS } from '#shared/account/hand-over-texts.ts';
import { singleFlight } from '#shared/async.ts';
import type { Push } from '#shared/channels/table.ts';
import type { TextKey } from '#shared/text-key.ts';
import type { TranslateDialog } from '../app/dialog-texts.ts';
import type { SignIn } from './sign-in.ts';

const SWITCH = 1;

interface Dependencies {
  ask: Desktop['ask'];
  translate: TranslateDialog;
  mainWindow: { current(): AppWindow | null; focus(): void };
  signIn: Pick<SignIn, 'adoptSession'>;
  isLive(): boolean;
  push: Push;
}

/**
 * Follows a link that carries another session. Any web page can open such a link, so the streamer decides; links that
 * come while they are asked are dropped.
 */
export const createHandOver = ({ ask, translate, mainWindow, signIn, isLive, push }: Dependencies) => {
  /** The first button is the safe answer. */
  async function askHere(title: TextKey, sentences: TextKey[], buttons: TextKey[]): Promise<number> {
    const inTheirLanguage = (texts: TextKey[]) => Promise.all(texts.map(translate));
    const question = {
      title: await translate(title),
      message: (await inTheirLanguage(sentences)).join(' '),
      buttons: await inTheirLanguage(buttons),
      defaultButton: 0,
      cancel: 0,
    };
    return ask(question, mainWindow.current() ?? undefined);
  }

  return singleFlight(async function handleImpersonateDeepLink(sessionToken: string): Promise<void> {
    mainWindow.focus();
    const sentences = [TEXTS.question, ...(isLive() ? [TEXTS.liveWarning] : []), TEXTS.unsavedWarning];
    if ((await askHere(TEXTS.title, sentences, [TEXTS.cancel, TEXTS.confirm])) !== SWITCH) return;
    const adopted = await signIn.adoptSession(sessionToken, () => push('DEEP_LINK_IMPERSONATE', undefined));
    mainWindow.focus();
    if (adopted.ok) return;
    // Not awaited: the next link may come while the message is open.
    const isRefusal = adopted.status !== undefined && adopted.status < 500;
    void askHere(TEXTS.failed, [isRefusal ? TEXTS.refused : TEXTS.notReached], [TEXTS.close]);
  });
};
