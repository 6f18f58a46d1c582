import type { CatalogGame, GameCommand } from '#shared/catalogue.ts';
import { DAY_MS } from '#shared/trigger-mapping.ts';
import { notFound } from './errors.ts';
import type { Ports } from './ports.ts';
import type { GameSeed } from './seed/game.ts';
import { GAME_SEEDS } from './seed/games/index.ts';

export interface Catalogue {
  games: CatalogGame[];
  game(id: string): CatalogGame;
  commands(gameId: string): GameCommand[];
}

const PORT_MEMBERS = ['port', 'webhookPort'];

/** Every port that a seeded game names. */
export const seededPorts = (): number[] =>
  GAME_SEEDS.flatMap(({ engineConfig }) =>
    PORT_MEMBERS.map((member) => engineConfig[member]).filter((port) => typeof port === 'number'),
  );

/** Days are counted back from the first start, so that something is always new. */
export function buildCatalogue(ports: Ports, firstStart: number): Catalogue {
  const day = (ago: number) => new Date(firstStart - ago * DAY_MS).toISOString().slice(0, 10);

  function toGame({ slug, ageInDays, commands: _, engineConfig, ...seed }: GameSeed): CatalogGame {
    const own = Object.entries(engineConfig).map(([member, value]) => [
      member,
      PORT_MEMBERS.includes(member) && typeof value === 'number' ? ports.of(value) : value,
    ]);
    return {
      providers: [],
      collections: [],
      ...seed,
      id: `game-${slug}`,
      modSlug: slug,
      engineConfig: Object.fromEntries(own),
      createdAt: day(ageInDays),
    };
  }

  const games = GAME_SEEDS.map(toGame);
  const commands = new Map(
    GAME_SEEDS.map(({ slug, commands }) => [
      `game-${slug}`,
      commands.map(({ fields, ...command }) => ({
        enabled: true,
        ...command,
        id: `${slug}.${command.code}`,
        gameId: `game-${slug}`,
        ...(fields && { fields: JSON.stringify(fields) }),
      })),
    ]),
  );
  const missing = () => notFound('This game');
  return {
    games,
    game: (id) => games.find((game) => game.id === id) ?? missing(),
    commands: (gameId) => commands.get(gameId) ?? missing(),
  };
}
