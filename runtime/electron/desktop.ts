/*
 * Carries out the application's wishes to the system through Electron's dialogs, clipboard, shell,
 * screen and image functions. The caller supplies the way from an application window to its native
 * one, which dialogs need for a parent. Encryption is looked up apart from the rest, because its
 * availability depends on when it is asked.
 */
import type { BrowserWindow } from 'electron';
import { clipboard, dialog, nativeImage, safeStorage, screen, shell } from 'electron';
import type { AppWindow, Desktop, Secrets } from '../runtime.ts';

/** The system has a key for this user once Electron is ready, if at all. */
export const findSecrets = (): Secrets | null =>
  safeStorage.isEncryptionAvailable()
    ? {
        encrypt: (text) => safeStorage.encryptString(text),
        decrypt: (data) => safeStorage.decryptString(Buffer.from(data)),
      }
    : null;

/** What Electron offers of the system around the windows. */
export function createDesktop(
  nativeOf: (window: AppWindow) => BrowserWindow | undefined,
): Omit<Desktop, 'secrets'> {
  // Undefined both without a window and for one that has no native window any more; the dialog
  // then opens without a parent.
  const parentOf = (window: AppWindow | undefined) => window && nativeOf(window);
  return {
    async ask({ title, message, buttons, defaultButton, cancel }, over) {
      // `noLink` keeps Windows from showing the buttons as large command links.
      const question = {
        title,
        message,
        buttons,
        defaultId: defaultButton,
        cancelId: cancel,
        noLink: true,
      };
      const parent = parentOf(over);
      const answer = parent
        ? await dialog.showMessageBox(parent, question)
        : await dialog.showMessageBox(question);
      return answer.response;
    },
    // The two flags become Electron's `properties`; title, default path and filters pass through
    // unchanged.
    async chooseFiles({ folders, several, ...choice }, over) {
      const options: Electron.OpenDialogOptions = {
        ...choice,
        properties: [
          folders ? 'openDirectory' : 'openFile',
          ...(several ? ['multiSelections' as const] : []),
        ],
      };
      const parent = parentOf(over);
      const chosen = parent
        ? await dialog.showOpenDialog(parent, options)
        : await dialog.showOpenDialog(options);
      return chosen.canceled ? [] : chosen.filePaths;
    },
    // Being async, it turns an exception from the clipboard into a rejected promise.
    writeClipboard: async (text) => clipboard.writeText(text),
    openExternal: (url) => shell.openExternal(url),
    async openPath(path) {
      // Electron doesn't reject here: it resolves to an error text, which is empty on success.
      const failure = await shell.openPath(path);
      if (failure) throw new Error(failure);
    },
    async primaryDisplay() {
      const { bounds, workArea } = screen.getPrimaryDisplay();
      return { ...bounds, workArea };
    },
    async thumbnail(picture, maxWidth, quality) {
      const image = nativeImage.createFromBuffer(Buffer.from(picture));
      if (image.isEmpty()) return null;
      // Pictures only ever shrink: with a limit of 640, one 1920 wide becomes 640 wide in the same
      // proportions, and one 320 wide keeps its size.
      const isWide = image.getSize().width > maxWidth;
      return (isWide ? image.resize({ width: maxWidth, quality: 'best' }) : image).toJPEG(quality);
    },
  };
}
