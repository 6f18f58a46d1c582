import type { InjectionState } from '#shared/games/mod-diagnostics.ts';
import type { Log } from '#shared/log.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import { unblockOwnedFiles } from '../diagnose/download-mark.ts';
import { gameStartUnder, isProcessRunningUnder } from '../diagnose/process-scan.ts';
import type { WindowsView } from '../diagnose/windows.ts';
import { broughtFiles, getInstallPath } from '../ledger/ledgers.ts';
import { answering } from './game-operation.ts';

interface Dependencies {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  windows: WindowsView;
  log: Log;
}

/** Why a running game's mod doesn't answer, and the first help for it. */
export function createInjectionHelp({ catalogue, windows, log }: Dependencies) {
  async function getInjectionState(gameId: string): Promise<InjectionState> {
    const folder = getInstallPath(gameId);
    const smartAppControl = await windows.getSmartAppControlState();
    const state: InjectionState = {
      gameRunning: null,
      verdict: null,
      gameStart: null,
      smartAppControl,
      blockedFiles: [],
    };
    if (!folder) return state;
    const [game, processes] = await Promise.all([
      catalogue.getCatalogGame(gameId),
      windows.listRunningProcesses(),
    ]);
    const gameRunning = isProcessRunningUnder(folder, processes);
    const gameStart = gameStartUnder(folder, processes);
    const engine = game?.engine ?? null;
    const probe = await windows.probeInjection(engine, folder, gameStart, broughtFiles(folder, gameId));
    const verdict = probe?.verdict ?? null;
    const mayBeBlocked = smartAppControl === 'on' && gameRunning && verdict && verdict !== 'loader-disabled';
    const blockedFiles = mayBeBlocked && gameStart ? await windows.blockedSinceStart(folder, gameStart) : [];
    return { ...state, gameRunning, gameStart, verdict, blockedFiles };
  }

  return {
    getInjectionState: (gameId: string) =>
      answering('INJECTION_STATE_ERROR', () => getInjectionState(gameId)),

    unblockMod: (gameId: string, verdict: string | null) =>
      answering('UNBLOCK_ERROR', async () => {
        const folder = getInstallPath(gameId);
        if (!folder) return { cleared: 0 };
        if (verdict === 'blocked' || verdict === 'loader-disabled') {
          log('info', 'guided fix: clearing blocked injection', { gameId, verdict });
        }
        return { cleared: await unblockOwnedFiles(folder, broughtFiles(folder, gameId)) };
      }),
  };
}
