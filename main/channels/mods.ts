import type { modRows } from '#shared/channels/mods.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { hashSourceUrl } from '../mods/ledger/file-hash.ts';
import type { GameOperations } from '../mods/operations/game-operations.ts';

interface Operations {
  games: GameOperations;
  openExternal(url: string): Promise<void>;
}

export function modChannels({ games, openExternal }: Operations): HandlersOf<typeof modRows> {
  /** One of the pages of Windows Security; elsewhere there is none. */
  const openSecurityPage = async (page: string): Promise<IpcResult<{ opened: boolean }>> => {
    if (process.platform !== 'win32') return ok({ opened: false });
    const opened = await openExternal(`windowsdefender://${page}`).then(
      () => true,
      () => false,
    );
    return ok({ opened });
  };

  return {
    GET_INJECTION_STATE: games.getInjectionState,
    UNBLOCK_MOD: ({ gameId, verdict }) => games.unblockMod(gameId, verdict),
    OPEN_AV_EXCLUSIONS: () => openSecurityPage('threat'),
    GET_SMART_APP_CONTROL: async () => ok({ state: await games.getSmartAppControlState() }),
    OPEN_SMART_APP_CONTROL: () => openSecurityPage('appbrowser'),
    HASH_SOURCE_URL: hashSourceUrl,
  };
}
