import { IpcChannels } from '#shared/channels/table.ts';

/**
 * All that the bridge needs of the channel table. The build replaces this module by its value, which keeps the table's
 * schemas out of the script that runs before every page.
 */
export default Object.values(IpcChannels).flatMap(({ kind, name, method }) =>
  method === null ? [] : [[kind, name, method] as const],
);
