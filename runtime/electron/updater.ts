/*
 * Drives electron-updater's `autoUpdater`: its events go on to typed listeners, and the last
 * finished download is remembered. `check` finds and downloads an update, `isReady` verifies the
 * remembered file, and `quitAndInstall` starts its installer.
 */
import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { pipeline } from 'node:stream/promises';
import type { UpdateDownloadedEvent } from 'electron-updater';
import electronUpdater from 'electron-updater';
import { createEvents } from '../events.ts';
import type { Updater, UpdaterEvents } from '../runtime.ts';

async function sha512(path: string): Promise<string> {
  const hash = createHash('sha512');
  // Streamed, so that a large installer is never in memory as a whole.
  await pipeline(createReadStream(path), hash);
  return hash.digest('base64');
}

/** `letGo` runs when the installer has started: it waits for the application's end. */
export function createUpdater(letGo: () => void): Updater {
  const { autoUpdater } = electronUpdater;
  autoUpdater.autoDownload = true;
  autoUpdater.autoInstallOnAppQuit = true;
  autoUpdater.allowPrerelease = true;
  autoUpdater.disableDifferentialDownload = true;

  const events = createEvents<UpdaterEvents>();
  let installer: UpdateDownloadedEvent | null = null;
  autoUpdater.on('checking-for-update', () => events.emit('checking', undefined));
  autoUpdater.on('update-not-available', () => events.emit('not-available', undefined));
  autoUpdater.on('update-available', ({ version }) => events.emit('available', { version }));
  autoUpdater.on('download-progress', ({ percent, bytesPerSecond }) =>
    events.emit('progress', { percent, bytesPerSecond }),
  );
  autoUpdater.on('update-downloaded', (downloaded) => {
    installer = downloaded;
    events.emit('downloaded', { version: downloaded.version });
  });
  autoUpdater.on('error', ({ message, stack }) => events.emit('error', { message, stack }));

  return {
    on: events.on,
    setFeed: (url) => autoUpdater.setFeedURL({ provider: 'generic', url }),
    async check() {
      const found = await autoUpdater.checkForUpdates();
      // Left alone, a failed download would count as a crash.
      await found?.downloadPromise;
    },
    async isReady() {
      if (!installer) return false;
      // A file that can't be read gives null, which equals no listed digest, so the answer is
      // false and not an error. Hashing at each call also notices a file that changed after its
      // download.
      const digest = await sha512(installer.downloadedFile).catch(() => null);
      return installer.files.some((file) => file.sha512 === digest);
    },
    quitAndInstall() {
      let refusal: Error | null = null;
      const note = (error: Error) => {
        refusal = error;
      };
      // A refusal arrives as an event, not as an exception. The listener stands only during the
      // call: an error emitted within it is thrown to the caller, and `letGo` doesn't run.
      autoUpdater.once('error', note);
      // Silent, and the application starts again afterwards.
      autoUpdater.quitAndInstall(true, true);
      autoUpdater.off('error', note);
      if (refusal) throw refusal;
      letGo();
    },
    putOff() {
      autoUpdater.autoInstallOnAppQuit = false;
    },
  };
}
