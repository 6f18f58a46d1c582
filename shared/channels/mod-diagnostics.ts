import { z } from 'zod';
import type { ModDiagnosticsBundle } from '../mod-diagnostics.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

const game = z.object({
  gameId: z.string(),
  name: z.string(),
  slug: z.string(),
  engine: z.string(),
  port: z.number().nullable(),
  modSlug: z.string().nullable(),
  modFileUrl: z.string().nullable(),
});

export const modDiagnosticsRows = {
  COLLECT_DIAGNOSTICS: request(
    'bug-report:collect-diagnostics',
    'collectDiagnostics',
    [z.array(game)],
    answers<IpcResult<ModDiagnosticsBundle>>(),
  ),
};
