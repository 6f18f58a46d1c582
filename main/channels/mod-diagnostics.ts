import type { modDiagnosticsRows } from '#shared/channels/mod-diagnostics.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { CollectModDiagnostics } from '../mods/diagnose/mod-diagnostics.ts';

export const modDiagnosticsChannels = ({
  collectModDiagnostics,
}: {
  collectModDiagnostics: CollectModDiagnostics;
}): HandlersOf<typeof modDiagnosticsRows> => ({
  COLLECT_DIAGNOSTICS: (games) =>
    collectModDiagnostics(games).then(ok, (error) => fail('DIAGNOSTICS_ERROR', errorText(error))),
});
