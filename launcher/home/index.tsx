/*
 * Draws the desk as the home page: opening a game is passed straight through, and the desk's wish
 * to browse becomes navigation to the "library" page.
 */
import type { CatalogGame } from '#shared/catalogue.ts';
import { Desk } from '../desk/index.tsx';
import type { LuckyKind, PlainPageKind } from '../system/app-view.ts';

export interface QuietHomeProps {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onNavigate: (page: PlainPageKind) => void;
  onOpenLucky: (kind: LuckyKind) => void;
  onOpenMuteWheel: () => void;
}

/** The page to play from. */
export const QuietHome = ({ onOpenGame, onNavigate }: QuietHomeProps) => (
  <Desk onOpenGame={onOpenGame} onBrowse={() => onNavigate('library')} />
);
