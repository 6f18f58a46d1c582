/*
 * Splits the Minecraft games by hosting and asks a different source for each half. Local servers
 * get a query each, every 5 seconds; remote games share one link query, every 10. A local game
 * without a loaded v2 stack is left out of the result, while a remote one always gets a verdict:
 * false unless the flag is on and the link names that game as in play.
 */
import { useQueries, useQuery } from '@tanstack/react-query';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { setupOpts } from '#launcher/data/setup.ts';
import { lacksGamePlugin } from '#launcher/features/minecraft/minecraft-server.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { resolveModEngine } from '#shared/games/games.ts';

const isRemote = ({ engineConfig }: CatalogGame) => engineConfig?.hosting === 'remote';

/** Minecraft games whose server knows better than a probe whether gifts arrive, each with its verdict. */
export function useMinecraftVerdicts(games: readonly CatalogGame[]): [gameId: string, connected: boolean][] {
  const minecraft = games.filter((game) => resolveModEngine(game) === 'minecraft');
  const local = minecraft.filter((game) => !isRemote(game));
  const remote = minecraft.filter(isRemote);

  const servers = useQueries({
    queries: local.map(({ id }) => ({
      ...setupOpts.mcServerState(id),
      refetchInterval: 5000,
      staleTime: 2500,
      retry: false,
    })),
  });
  // The flag's hook stands first: behind `remote.length > 0` it would be skipped in some renders.
  const hasRemote = useFeatureFlag('minecraft.remote-minigames') && remote.length > 0;
  const { data: link } = useQuery({
    ...setupOpts.mcRemoteStatus(),
    enabled: hasRemote,
    refetchInterval: 10_000,
  });

  return [
    ...servers.flatMap(({ data }, index): [string, boolean][] => {
      // `useQueries` answers in the order of its queries, so the index leads back to the game.
      const game = local[index];
      return game && data?.config?.stack === 'v2'
        ? [[game.id, data.giftsConnected && !lacksGamePlugin(data)]]
        : [];
    }),
    ...remote.map(({ id }): [string, boolean] => [id, hasRemote && link?.gameId === id && link.inGame]),
  ];
}
