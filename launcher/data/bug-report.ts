/*
 * Gathers diagnostics of the games' mods for a bug report, and submits the report. The two are
 * separate steps: gathering never rejects, so a report needn't fail for want of diagnostics.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { DiagnosticsRequest, ModDiagnosticsBundle } from '#shared/games/mod-diagnostics.ts';
import type { BugReportInput } from '#shared/support/bug-report.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { useWrite } from './query.ts';

const GATHER_LIMIT_MS = 30_000;

/**
 * The port is passed on only if it is a number, since the engine's configuration may hold
 * something else.
 */
const toDiagInput = ({
  id,
  name,
  engine,
  engineConfig,
  modSlug,
  modFileUrl,
}: CatalogGame): DiagnosticsRequest => ({
  gameId: id,
  name,
  slug: modSlug ?? null,
  engine: engine ?? '',
  port: typeof engineConfig?.port === 'number' ? engineConfig.port : null,
  modSlug: modSlug ?? null,
  modFileUrl: modFileUrl ?? null,
});

/** Null when they can't be gathered, or take too long. Nothing leaves the machine. */
export const collectDiagnostics = (games: readonly CatalogGame[]): Promise<ModDiagnosticsBundle | null> =>
  new Promise((resolve) => {
    // A promise settles once, so whichever comes first counts: an answer after the limit is
    // ignored.
    const timer = setTimeout(() => resolve(null), GATHER_LIMIT_MS);
    void api
      .collectDiagnostics(games.map(toDiagInput))
      .then(unwrapIpc)
      .then(resolve, () => resolve(null))
      .finally(() => clearTimeout(timer));
  });

export const useSubmitBugReport = () =>
  useWrite((report: BugReportInput) => api.submitBugReport(report), { meta: { showsOwnErrors: true } });
