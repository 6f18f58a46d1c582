/*
 * Turns the game seeds into the catalogue of games, commands and key bindings, and lets releases
 * be published into it. A game is finished before its commands, because their addresses come from
 * it. Lists and lookups hand out the same game objects, and publishing changes those in place, so
 * whoever holds a game sees its new version. Map versions are kept in a separate map.
 */
import { DAY_MS } from '#shared/clock.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import { notFound } from './errors.ts';
import type { Ports } from './ports.ts';
import type { CommandSeed, GameSeed, KeyBinding } from './seed/game.ts';
import { GAME_SEEDS } from './seed/games/index.ts';

/** What a game's maker brings out. The last two are for Minecraft games. */
export type GameRelease = { modVersion?: string; mapVersion?: number; serverVersion?: string };

export interface Catalogue {
  games: CatalogGame[];
  game(id: string): CatalogGame;
  commands(gameId: string): GameCommand[];
  keyBindings(gameId: string): readonly KeyBinding[];
  /** Of the packs whose map is newer than the seeded one. */
  readonly mapVersions: ReadonlyMap<string, number>;
  publish(gameId: string, release: GameRelease): void;
}

export interface Surroundings {
  ports: Ports;
  origin: string;
  /** Days are counted back from here, so that something is always new. */
  firstStart: number;
  /** Hosted games only listen to whoever knows it. */
  webhookKey?: string;
}

/**
 * Members of an engine's configuration that hold a port. Their seeded numbers are replaced through
 * `ports.of`.
 */
const PORT_MEMBERS = ['port', 'webhookPort'];
/** Engines whose mod is a file that the application fetches. */
const WITH_MOD_FILE = [
  'unity',
  'unreal',
  'godot',
  'gta',
  'insomniac',
  'call_of_duty_zombies',
  'minecraft',
  'kvr-internal',
];

/**
 * Some seeds compute their configuration from the origin. The empty default serves `seededPorts`,
 * which reads nothing but the ports.
 */
const configOf = ({ engineConfig }: GameSeed, origin = '') =>
  typeof engineConfig === 'function' ? engineConfig(origin) : engineConfig;

/** Every port that a seeded game names. */
export const seededPorts = (): number[] =>
  GAME_SEEDS.flatMap((seed) => {
    const config = configOf(seed);
    return PORT_MEMBERS.map((member) => config[member]).filter((port) => typeof port === 'number');
  });

/**
 * The part after the last slash. A game without a mod file gives an empty name.
 */
export const modFileName = ({ modFileUrl = '' }: CatalogGame): string =>
  modFileUrl.slice(modFileUrl.lastIndexOf('/') + 1);

export function buildCatalogue({ ports, origin, firstStart, webhookKey }: Surroundings): Catalogue {
  // The UTC day, without the time.
  const day = (ago: number) => new Date(firstStart - ago * DAY_MS).toISOString().slice(0, 10);
  const loopback = (port: unknown) => `http://127.0.0.1:${port}`;

  function toGame(seed: GameSeed): CatalogGame {
    // These members are taken out because they only steer the building. Whatever remains in
    // `record` is copied to the game, so a new member of that sort has to be listed here.
    const {
      slug,
      ageInDays,
      engineConfig,
      commands,
      keyBindings,
      hasCommandArt,
      modFileType,
      art,
      ...record
    } = seed;
    const config = Object.fromEntries(
      Object.entries(configOf(seed, origin)).map(([member, value]) => [
        member,
        PORT_MEMBERS.includes(member) && typeof value === 'number' ? ports.of(value) : value,
      ]),
    );
    // A seed without `art` has all kinds of picture; otherwise `art` lists the ones it has.
    const picture = (kind: 'icon' | 'banner' | 'poster') =>
      (art ?? [kind]).includes(kind) ? `/art/game/${slug}/${kind}.svg` : undefined;
    const poster = picture('poster');
    // Order matters: the seed may replace the empty lists, but not the id and the other members
    // that follow it.
    const game: CatalogGame = {
      providers: [],
      collections: [],
      ...record,
      id: `game-${slug}`,
      modSlug: slug,
      engineConfig: config,
      createdAt: day(ageInDays),
      iconUrl: picture('icon'),
      bannerUrl: picture('banner'),
      posterUrl: poster && `${origin}${poster}`,
    };
    // Has to be set before `toCommand` runs, which prefers this address to the webhook port.
    if (seed.engine === 'http_webhook') game.serverOrigin = loopback(config.port);
    if (seed.modVersion && WITH_MOD_FILE.includes(seed.engine ?? '')) {
      // `publish` looks for the version between "-" and "." in this address, so the pattern must
      // stay the same in both places.
      game.modFileUrl = `${origin}/object/public/mods/${slug}-${seed.modVersion}.${modFileType ?? 'zip'}`;
    }
    return game;
  }

  function toCommand(seed: GameSeed, game: CatalogGame, command: CommandSeed): GameCommand {
    const { fields, ...members } = command;
    // With neither a server address nor a webhook port, the command gets no `webhookUrl`.
    const base =
      game.serverOrigin ?? (game.engineConfig?.webhookPort && loopback(game.engineConfig.webhookPort));
    // The key is added for games reached by their webhook port, not for those with a
    // `serverOrigin`. It is encoded so that signs such as "&" stay part of it.
    const query = webhookKey && !game.serverOrigin ? `?key=${encodeURIComponent(webhookKey)}` : '';
    // A seed can switch a command off, as its members come after `enabled`. The id joins both
    // names: "abc" and "jump" give "abc.jump".
    return {
      enabled: true,
      ...members,
      id: `${seed.slug}.${command.code}`,
      gameId: game.id,
      ...(fields && { fields: JSON.stringify(fields) }),
      ...(base && { webhookUrl: `${base}/${command.code}${query}` }),
      ...(seed.hasCommandArt && {
        bannerImageUrl: `/banner-overlays/commands/${seed.slug}/${command.code}.png`,
      }),
    };
  }

  const entries = GAME_SEEDS.map((seed) => {
    const game = toGame(seed);
    const commands = seed.commands.map((command) => toCommand(seed, game, command));
    return { game, commands, keyBindings: seed.keyBindings ?? [] };
  });
  const entryOf = (id: string) => entries.find(({ game }) => game.id === id) ?? notFound('This game');
  const mapVersions = new Map<string, number>();
  return {
    games: entries.map(({ game }) => game),
    game: (id) => entryOf(id).game,
    commands: (id) => entryOf(id).commands,
    keyBindings: (id) => entryOf(id).keyBindings,
    mapVersions,
    // Members that are left out change nothing, and neither does a map version of 0.
    publish(id, { modVersion, mapVersion, serverVersion }) {
      const { game } = entryOf(id);
      if (modVersion) {
        // Needs the old version to find its place, so it runs before `modVersion` is replaced:
        // "abc-1.2.zip" becomes "abc-1.3.zip".
        game.modFileUrl = game.modFileUrl?.replace(`-${game.modVersion}.`, `-${modVersion}.`);
        game.modVersion = modVersion;
      }
      if (mapVersion) mapVersions.set(id, mapVersion);
      // Makes a new configuration object, so one that was read earlier keeps its old server
      // version.
      if (serverVersion) game.engineConfig = { ...game.engineConfig, serverVersion };
    },
  };
}
