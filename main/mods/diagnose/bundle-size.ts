import type { GameDiagnosis, ModDiagnosticsBundle } from '#shared/games/mod-diagnostics.ts';

const MAX_LIST_ENTRIES = 50;
const MAX_BUNDLE_BYTES = 60 * 1024;
const SHORTEST_LIST = 5;
const MORE = /^…and (\d+) more$/;

/** Keeps the first entries and says how many were left out, also of a list that was cut before. */
export function capList(list: readonly string[], max = MAX_LIST_ENTRIES): string[] {
  const cutBefore = Number(MORE.exec(list.at(-1) ?? '')?.[1] ?? 0);
  const entries = cutBefore ? list.slice(0, -1) : list;
  if (entries.length <= max) return [...list];
  return [...entries.slice(0, max), `…and ${entries.length - max + cutBefore} more`];
}

const shorten = (game: GameDiagnosis): GameDiagnosis => {
  const { footprint } = game.install;
  const missingFiles = capList(footprint.missingFiles, SHORTEST_LIST);
  const modifiedFiles = capList(footprint.modifiedFiles, SHORTEST_LIST);
  return { ...game, install: { ...game.install, footprint: { ...footprint, missingFiles, modifiedFiles } } };
};

/** The bundle travels inside a report, so the log goes first and then the ends of long lists. */
export function fitToBudget(bundle: ModDiagnosticsBundle): ModDiagnosticsBundle {
  const isTooLong = (candidate: ModDiagnosticsBundle) =>
    Buffer.byteLength(JSON.stringify(candidate)) > MAX_BUNDLE_BYTES;
  if (!isTooLong(bundle)) return bundle;
  const withoutLog = { ...bundle, logs: { ...bundle.logs, recent: [] } };
  return isTooLong(withoutLog) ? { ...withoutLog, games: withoutLog.games.map(shorten) } : withoutLog;
}
