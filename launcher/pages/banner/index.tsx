import { EmptyPage } from '#launcher/kit/page/page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export interface QuietBannerEditorProps {
  game: CatalogGame;
  initialCardId?: string;
  onBack: () => void;
  onAddGiftEvent: () => void;
}

/** The cards that show viewers what their gifts do in a game. */
export const QuietBannerEditor = ({ game, onBack }: QuietBannerEditorProps) => (
  <EmptyPage icon="layers" title={game.name} onBack={onBack} />
);
