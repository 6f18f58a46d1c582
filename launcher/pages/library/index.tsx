import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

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
