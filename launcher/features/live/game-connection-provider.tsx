/*
 * Works out for each game whether its mod is connected and shares the result through a context.
 * Each distinct probe target is queried once, and the answers are reduced to text so that equal
 * ones change nothing downstream. A timer causes a new look when a heartbeat is due to go stale,
 * since no new answer marks that moment. Minecraft verdicts, where present, take precedence over
 * the probes.
 */
import { useQueries } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useEffect, useMemo, useState } from 'react';
import type { GameConnection, StableProbe } from '#launcher/data/game-connection.ts';
import {
  GameConnectionContext,
  probeOpts,
  toGameModHealth,
  toStableProbe,
} from '#launcher/data/game-connection.ts';
import { useGames } from '#launcher/data/games.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { ENGINE_HEALTH_KEY } from '#launcher/data/query-keys.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHealth } from '#shared/games/game-status.ts';
import { computeConnected, nextHeartbeatStaleAt, probeTargetFor } from './game-probes.ts';
import { useMinecraftVerdicts } from './minecraft-verdicts.ts';

/**
 * Marks the queries under the health key as stale, which makes those in use fetch again.
 */
const refreshAll = () => queryClient.invalidateQueries({ queryKey: ENGINE_HEALTH_KEY });

function toConnection(
  game: CatalogGame,
  probes: ReadonlyMap<string, StableProbe | null>,
  verdicts: ReadonlyMap<string, boolean>,
): GameConnection {
  const verdict = verdicts.get(game.id);
  // A verdict of false counts too: only a missing one lets the probe decide.
  if (verdict !== undefined) return { gameId: game.id, label: game.name, connected: verdict, health: null };
  const target = probeTargetFor(game);
  const found = (target && probes.get(target.key)) ?? null;
  const connected = target !== null && computeConnected(target.engine, game.modSlug ?? null, found);
  // Health is given only for a connected game, while trouble is passed on even when the game isn't
  // connected.
  const health = connected && found ? toGameModHealth(game.id, found) : null;
  return { gameId: game.id, label: game.name, connected, health, trouble: found?.trouble };
}

/** Knows of every game whether its mod answers now. */
export function GameConnectionProvider({ children }: { children: ReactNode }) {
  const { data: games } = useGames();
  const targets = useMemo(() => {
    // A game without a probe target adds nothing to the list.
    const found = games.flatMap((game) => probeTargetFor(game) ?? []);
    // Games that share a target key share one query. The Map keeps one target for each key.
    return [...new Map(found.map((target) => [target.key, target])).values()];
  }, [games]);
  // As text, so that an answer that says the same as the last one renders nothing. A new function each time, because the
  // query client keeps the result of an old one, in which no heartbeat grows stale.
  const probes = useQueries({
    queries: targets.map(probeOpts),
    // Results come in the order of the queries, so the index pairs each with its target's key. A
    // target without an answer still gets an entry.
    combine: (results) =>
      JSON.stringify(targets.map(({ key }, index) => [key, toStableProbe(results[index]?.data, Date.now())])),
  });

  // The number itself means nothing; raising it forces a render, in which the probes are judged
  // against the present time.
  const [looks, lookAgain] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each look and each change may bring another next moment.
  useEffect(() => {
    const answers = queryClient.getQueriesData<EngineHealth | null>({ queryKey: ENGINE_HEALTH_KEY });
    const staleAt = nextHeartbeatStaleAt(
      answers.flatMap(([, answer]) => answer ?? []),
      Date.now(),
    );
    if (staleAt === null) return;
    // A moment already past gives a delay of 0, not a negative one. When the timer fires, looks
    // changes and the effect sets the next timer, if there is one.
    const timer = setTimeout(() => lookAgain((times) => times + 1), Math.max(0, staleAt - Date.now()));
    return () => clearTimeout(timer);
  }, [probes, looks]);

  // Turned into text so that the memo below compares by content and keeps its value when the
  // verdicts are the same.
  const verdicts = JSON.stringify(useMinecraftVerdicts(games));
  const value = useMemo(() => {
    const found = new Map<string, StableProbe | null>(JSON.parse(probes));
    const decided = new Map<string, boolean>(JSON.parse(verdicts));
    const entries = games.map((game) => toConnection(game, found, decided));
    return { games: entries, connectedGames: entries.filter(({ connected }) => connected), refreshAll };
  }, [games, probes, verdicts]);
  return <GameConnectionContext value={value}>{children}</GameConnectionContext>;
}
