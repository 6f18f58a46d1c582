import type { LaunchResult } from '#shared/games/game-setup.ts';
import type { IpcResult } from '#shared/result.ts';
import { errorText, fail, ok, toFailure } from '#shared/result.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { WindowsView } from '../diagnose/windows.ts';
import {
  EpicAntiCheatUnsupportedError,
  EpicLaunchUnsupportedError,
  GameWithoutModError,
  XboxAntiCheatUnsupportedError,
  XboxLaunchUnsupportedError,
} from '../find/install-errors.ts';
import type { ResolvedInstall } from '../find/resolve-install.ts';
import type { FindHandler } from './game-operation.ts';
import { Refusal, requireGame, requireHandler, requireInstall, requireRuntime } from './game-operation.ts';
import type { GameReports } from './reports.ts';

const SPEAKING_ERRORS = [
  Refusal,
  EpicAntiCheatUnsupportedError,
  EpicLaunchUnsupportedError,
  GameWithoutModError,
  XboxAntiCheatUnsupportedError,
  XboxLaunchUnsupportedError,
];

interface Dependencies {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  findHandler: FindHandler;
  windows: Pick<WindowsView, 'invalidateProcessScanCache'>;
  reports: GameReports;
}

const explain = (error: unknown) =>
  SPEAKING_ERRORS.some((type) => error instanceof type)
    ? toFailure(error, 'LAUNCH_ERROR')
    : fail('LAUNCH_ERROR', errorText(error));

/** Starts games in the way of their store. */
export const createLaunchGame =
  ({ catalogue, findHandler, windows, reports }: Dependencies) =>
  async (gameId: string): Promise<IpcResult<LaunchResult>> => {
    let isOffered = false;
    let source: ResolvedInstall['source'] | null = null;
    const report = (code: string | null) => {
      if (!isOffered) return;
      const props = { distributor: source, ok: code === null, code };
      reports.event({ eventType: 'game_launch_result', gameId, props });
    };
    try {
      const game = await requireGame(catalogue, gameId);
      const handler = requireHandler(findHandler, game, ['launch'], 'No launcher');
      isOffered = true;
      const install = await requireInstall(handler, game);
      source = install.source;
      await requireRuntime(handler, game, install.path, 'loaderBeforeLaunch');
      const launched = await handler.launch(install.path, game);
      // The next process scan has to find the game.
      windows.invalidateProcessScanCache();
      report(null);
      return ok(launched);
    } catch (error) {
      const failure = explain(error);
      report(failure.code);
      return failure;
    }
  };
