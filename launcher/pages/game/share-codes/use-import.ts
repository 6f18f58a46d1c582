/*
 * Holds the state of an import from typing a code to its result. typeCode formats the text, lookUp
 * turns a code into `found`, and runImport sends the found code with the chosen mode, adds the
 * game to the library if it isn't the current one, and reports through onImported. `found` and
 * `imported` mark how far the user has got; one `error` serves both the lookup and the import.
 */
import { useRef, useState } from 'react';
import { useAddUserGame } from '#launcher/data/games.ts';
import { useImportMappingShare, useLookupMappingShare } from '#launcher/data/mapping-shares.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { errorText } from '#shared/result.ts';
import type { ImportMode, MappingSharePreview, SharedMappings } from '#shared/rules/mapping-share.ts';
import { formatCodeInput, isCompleteCode } from '#shared/rules/mapping-share.ts';

export interface ImportOptions {
  currentGameId: string;
  onImported: (gameId: string, mappingIds: readonly string[]) => void;
}

export interface Imported extends SharedMappings {
  isGameMissing: boolean;
}

/** The steps of an import: a code, what it holds, and what came of it. */
export function useImport({ currentGameId, onImported }: ImportOptions) {
  const t = useT();
  const isOpen = useIsMounted();
  const lookup = useLookupMappingShare();
  const importShare = useImportMappingShare();
  const addGame = useAddUserGame();
  const [code, setCode] = useState('');
  /** The import takes this code, never the field's. */
  const [found, setFound] = useState<{ code: string; preview: MappingSharePreview } | null>(null);
  const [mode, setMode] = useState<ImportMode>('merge');
  const [imported, setImported] = useState<Imported | null>(null);
  const [error, setError] = useState<string | null>(null);
  // Outlives back(), which clears `found`: looking up the same code again keeps the chosen mode.
  const lastFoundCode = useRef('');
  // Covers both requests, so the sheet stays busy until the game has been added too.
  const isImporting = importShare.isPending || addGame.isPending;

  return {
    code,
    preview: found?.preview,
    mode,
    imported,
    error,
    isImporting,
    isLookingUp: lookup.isPending,
    canLookUp: isCompleteCode(code) && !lookup.isPending,
    setMode,
    // Keeps the code and the mode; only the preview goes.
    back: () => setFound(null),
    typeCode(text: string): void {
      setCode(formatCodeInput(text));
      setError(null);
      // Drops a lookup under way, with its callbacks.
      lookup.reset();
    },
    lookUp(): void {
      setError(null);
      lookup.mutate(code, {
        onSuccess(preview) {
          // "Replace" was meant for the code that was seen then.
          if (lastFoundCode.current !== code) setMode('merge');
          lastFoundCode.current = code;
          setFound({ code, preview });
        },
        onError: (failure) => setError(errorText(failure, t('Code not found — check it and try again.'))),
      });
    },
    async runImport(): Promise<void> {
      if (!found || isImporting) return;
      setError(null);
      try {
        const result = await importShare.mutateAsync({ code: found.code, mode });
        const { gameId, mappings } = result;
        // The mappings are imported by now, so a failure to add the game becomes true rather than
        // an error. For the current game the `&&` gives false and nothing is added.
        const isGameMissing =
          gameId !== currentGameId &&
          (await addGame.mutateAsync(gameId).then(
            () => false,
            () => true,
          ));
        onImported(
          gameId,
          mappings.map(({ id }) => id),
        );
        setImported({ ...result, isGameMissing });
      } catch (failure) {
        // A closed sheet can't show the error, so the failure is then passed to notifyFailure.
        if (isOpen()) setError(errorText(failure, t('Import failed')));
        else notifyFailure(failure, t('Import failed'));
      }
    },
  };
}
