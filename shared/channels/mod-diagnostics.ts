import { z } from 'zod';
import type { DiagnosticsRequest, ModDiagnosticsBundle } from '../games/mod-diagnostics.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

const game = z.object({
  gameId: z.string(),
  name: z.string(),
  slug: z.string().nullable(),
  engine: z.string(),
  port: z.number().nullable(),
  modSlug: z.string().nullable(),
  modFileUrl: z.string().nullable(),
});

/** Whatever is no list asks about no game: the rest of a report is worth having. */
const games = z.preprocess((value) => (Array.isArray(value) ? value : []), z.array(game)) as z.ZodType<
  DiagnosticsRequest[],
  DiagnosticsRequest[]
>;

export const modDiagnosticsRows = {
  COLLECT_DIAGNOSTICS: request(
    'bug-report:collect-diagnostics',
    'collectDiagnostics',
    [games],
    answers<IpcResult<ModDiagnosticsBundle>>(),
  ),
};
