import type { CatalogGame } from '#shared/games/catalogue.ts';

/** What every view of a game on this page knows and can do. */
export interface LibraryCardContext {
  owned: ReadonlySet<string>;
  liveGameId: string | null;
  adding: ReadonlySet<string>;
  /** Why the last add of a game failed. */
  errors: ReadonlyMap<string, string>;
  onPreview: (game: CatalogGame) => void;
  onAdd: (game: CatalogGame) => void;
  onOpen: (game: CatalogGame) => void;
}

export interface GameViewProps {
  game: CatalogGame;
  context: LibraryCardContext;
}
