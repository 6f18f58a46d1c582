import type { CatalogGame } from '#shared/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { EmptyPage } from '../kit/page/page.tsx';

export interface GameInfoPageProps {
  game: CatalogGame;
  isInLibrary: boolean;
  handle: string | null;
  platform: LivePlatform;
  onBack: () => void;
  onAdd: (game: CatalogGame) => Promise<void>;
  onRemove: (gameId: string) => void;
  onOpenBannerOverlay: (game: CatalogGame, cardId?: string) => void;
  /** Opens the editor of a new gift event once. */
  openNewMapping: boolean;
  onNewMappingOpened: () => void;
}

/** A game of the streamer's library: its gift events, its mod, and what happens live. */
export const GameInfoPage = ({ game, onBack }: GameInfoPageProps) => (
  <EmptyPage icon="games" title={game.name} onBack={onBack} />
);
