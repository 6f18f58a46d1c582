import { EmptyPage } from '#launcher/kit/page/page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export interface QuietDiscoveryPageProps {
  game: CatalogGame;
  onBack: () => void;
  onAdd: (game: CatalogGame) => Promise<void>;
}

/** A game that isn't in the streamer's library. */
export const QuietDiscoveryPage = ({ game, onBack }: QuietDiscoveryPageProps) => (
  <EmptyPage icon="games" title={game.name} onBack={onBack} />
);
