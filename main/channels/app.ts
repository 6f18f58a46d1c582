import type { Runtime } from '#runtime/runtime.ts';
import type { appRows } from '#shared/channels/app.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { fail, ok } from '#shared/result.ts';

interface Operations {
  runtime: Pick<Runtime, 'openExternal' | 'isPackaged'>;
  version: string;
}

export const appChannels = ({ runtime, version }: Operations): HandlersOf<typeof appRows> => ({
  GET_APP_VERSION: () => ({ version, dev: !runtime.isPackaged }),
  async OPEN_URL(url) {
    if (!url.startsWith('https://')) return fail('INVALID_URL', 'Only HTTPS URLs are allowed');
    await runtime.openExternal(url);
    return ok({ success: true });
  },
});
