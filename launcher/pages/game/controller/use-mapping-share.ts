import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { WantedRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { useShortNote } from '#launcher/kit/use-short-note.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

const FLASH_MS = 4000;
const NONE: ReadonlySet<string> = new Set();

/** Sharing and importing gift events by code. */
export function useMappingShare(mappings: readonly TriggerMapping[], showRows: (rows: WantedRows) => void) {
  const [opened, setOpened] = useState<'share' | 'import' | null>(null);
  const [imported, setImported] = useState(NONE);
  const [markedIds, mark] = useShortNote<ReadonlySet<string>>(FLASH_MS);

  const close = useCallback(() => setOpened(null), []);

  // The sheet covers the list, and the list has them only once it has been read again.
  const areInSight = opened !== 'import' && mappings.some(({ id }) => imported.has(id));
  const present = useEffectEvent(() => {
    mark(imported);
    showRows({ ids: imported });
    setImported(NONE);
  });
  useEffect(() => {
    if (areInSight) present();
  }, [areInSight]);

  return {
    /** The rules come from a local development catalogue, so they can't be shared. */
    isDevManifestGame: mappings.some(({ id }) => id.startsWith('local-map-')),
    openShareModal: () => setOpened('share'),
    openImportModal: () => setOpened('import'),
    shareModalOpen: opened === 'share',
    importModalOpen: opened === 'import',
    closeShareModal: close,
    closeImportModal: close,
    /** The rows to highlight briefly after an import. */
    importedIds: markedIds ?? NONE,
    handleImported: (_gameId: string, ids: readonly string[]) => setImported(new Set(ids)),
  };
}
