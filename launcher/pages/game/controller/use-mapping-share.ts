import { useCallback, useState } from 'react';
import { useShortNote } from '#launcher/kit/use-short-note.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

const FLASH_MS = 4000;
const NONE: ReadonlySet<string> = new Set();

/** Sharing and importing gift events by code. */
export function useMappingShare(mappings: readonly TriggerMapping[]) {
  const [menuOpen, setMenuOpen] = useState(false);
  const [opened, setOpened] = useState<'share' | 'import' | null>(null);
  const [importedIds, showImported] = useShortNote<ReadonlySet<string>>(FLASH_MS);

  const open = (dialog: typeof opened) => {
    setMenuOpen(false);
    setOpened(dialog);
  };
  const close = useCallback(() => setOpened(null), []);

  return {
    /** The rules come from a local development catalogue, so they can't be shared. */
    isDevManifestGame: mappings.some(({ id }) => id.startsWith('local-map-')),
    shareMenuOpen: menuOpen,
    toggleShareMenu: () => setMenuOpen((isOpen) => !isOpen),
    closeShareMenu: useCallback(() => setMenuOpen(false), []),
    openShareModal: () => open('share'),
    openImportModal: () => open('import'),
    shareModalOpen: opened === 'share',
    importModalOpen: opened === 'import',
    closeShareModal: close,
    closeImportModal: close,
    /** The rows to highlight briefly after an import. */
    importedIds: importedIds ?? NONE,
    handleImported: (_gameId: string, ids: readonly string[]) => showImported(new Set(ids)),
  };
}
