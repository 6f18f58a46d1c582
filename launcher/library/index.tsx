import type { CatalogGame } from '#shared/catalogue.ts';
import { EmptyPage } from '../kit/page/page.tsx';
import { useT } from '../kit/text.ts';

export interface QuietLibraryProps {
  onSelectGame: (game: CatalogGame) => void;
  /** Completes when the game is in the streamer's library. */
  onAddGame: (game: CatalogGame) => Promise<void>;
}

/** All games, the streamer's own first. */
export function QuietLibrary(_: QuietLibraryProps) {
  const t = useT();
  return <EmptyPage icon="games" title={t('Library')} />;
}
