import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { gameCommandOpts } from '#launcher/data/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { luckyCatalog } from '#shared/lucky/eligibility.ts';

/** A game's commands, indexed; null until they are read. It doesn't suspend: only the list of events waits for them. */
export function useCatalog(game: CatalogGame | undefined) {
  const { id = '', engine = null } = game ?? {};
  const read = useQuery({ ...gameCommandOpts.list(id), enabled: Boolean(game) });
  const commands = read.data;
  const catalog = useMemo(
    () => (commands ? { ...luckyCatalog(id, engine, commands), commands } : null),
    [id, engine, commands],
  );
  return { catalog, read };
}

export type GameCatalog = NonNullable<ReturnType<typeof useCatalog>['catalog']>;
