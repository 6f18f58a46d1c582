/*
 * Gives the page what needs the main process: the version, the service's address, the cache, the
 * clipboard, links and quitting. Errors thrown while clearing, copying or opening are logged and
 * turned into failed results, so the page gets an answer instead of a rejection.
 */
import type { Runtime } from '#runtime/runtime.ts';
import type { appRows } from '#shared/channels/app.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { Log } from '#shared/log.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { UpdateCheck } from '../app/updates/update-check.ts';

interface Operations {
  runtime: Pick<Runtime, 'openExternal' | 'isPackaged' | 'writeClipboard' | 'web'>;
  version: string;
  apiBaseUrl: string;
  checkForUpdate: UpdateCheck;
  quit(): void;
  log: Log;
}

/** What the interface can't do by itself. */
export const appChannels = ({
  runtime,
  version,
  apiBaseUrl,
  checkForUpdate,
  quit,
  log,
}: Operations): HandlersOf<typeof appRows> => ({
  // Unpackaged with KVR_DEV_VERSION set to 1.2.3, the answer is version 1.2.3 with dev false. If
  // it is unset or empty, the real version comes with dev true. A packaged application ignores the
  // variable.
  GET_APP_VERSION() {
    // Developers' builds are never too old: this one claims to be another.
    const claimed = runtime.isPackaged ? undefined : process.env.KVR_DEV_VERSION;
    return claimed ? { version: claimed, dev: false } : { version, dev: !runtime.isPackaged };
  },
  GET_API_BASE_URL: () => ({ url: apiBaseUrl }),
  async CLEAR_CACHE() {
    try {
      await runtime.web.clearCache();
    } catch (error) {
      log('error', 'Manual cache clear failed', { error: errorText(error) });
      return fail('INTERNAL_ERROR', APP_FAILURES.cacheNotCleared);
    }
    log('info', 'HTTP cache cleared (manual)');
    return ok({ success: true });
  },
  async COPY_TEXT(text) {
    // Checked at run time because the types don't bind what the page sends; empty text is refused
    // too.
    if (typeof text !== 'string' || !text) return fail('INVALID_TEXT', 'Text is required');
    try {
      await runtime.writeClipboard(text);
    } catch (error) {
      log('warn', 'Clipboard write failed', { error: errorText(error) });
      return fail('INTERNAL_ERROR', APP_FAILURES.notCopied);
    }
    return ok({ success: true });
  },
  QUIT_APP: quit,
  async OPEN_URL(url) {
    if (typeof url !== 'string' || !url.startsWith('https://')) {
      return fail('INVALID_URL', APP_FAILURES.insecureLink);
    }
    try {
      await runtime.openExternal(url);
      return ok({ success: true });
    } catch (error) {
      log('warn', 'Address could not be opened', { error: errorText(error) });
      return fail('OPEN_FAILED', APP_FAILURES.linkNotOpened);
    }
  },
  UPDATE_CHECK: checkForUpdate,
});
