import type { Cancel, Clock } from '#shared/clock.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { probeAttributionForEngine } from '#shared/games/engines.ts';
import { errorText } from '#shared/result.ts';
import type { Catalogue } from '../catalogue.ts';
import { ModPort } from './mod-port.ts';
import type { PracticeGame, RunCommand } from './practice-game.ts';
import type { PracticeLibrary } from './practice-library.ts';
import type { ModFault } from './practice-mod.ts';
import { PracticeMod } from './practice-mod.ts';
import { practiceServerGreeting } from './practice-server.ts';
import { WebhookGame } from './webhook-game.ts';

const UNDER_API = ['unity', 'unreal', 'godot'];
const LIBRARY_POLL_MS = 1000;

/** Switches of one practice game. */
export interface ModControl {
  stop(): Promise<void>;
  start(): Promise<void>;
  /** Closes the port for 300 ms; the mod forgets its token. */
  restart(): Promise<void>;
  /** Makes the next `times` posts go wrong; the returned function lifts it. */
  fail(kind: ModFault, times?: number): () => void;
  /** Changes what health, status and state say. */
  report(members: Record<string, unknown>): void;
  /** What ran, in order. */
  commands: RunCommand[];
}

interface Entry {
  game: PracticeGame;
  port: ModPort;
  /** A Minecraft server is something that the streamer sets up first. */
  startsOff: boolean;
  /** It lies in the practice library, without its mod. */
  lacksMod?: boolean;
}

/** The application knows this port by the engine: its games have no place for one. */
const MINECRAFT_PORT = 9876;
const MINECRAFT_SERVER_PORT = 25565;

/** The games that "run" on this machine, each with its mod. */
export class Mods {
  private readonly entries = new Map<string, Entry>();
  private readonly ports = new Map<number, ModPort>();
  private stopPolling?: Cancel;
  private serverGreeting = '';

  constructor(
    private readonly catalogue: Catalogue,
    private readonly clock: Clock,
  ) {
    for (const game of catalogue.games) this.add(game);
  }

  private add(game: CatalogGame): void {
    const { engine, engineConfig } = game;
    if (!engine || engineConfig?.hosting === 'remote') return;
    const isMinecraft = engine === 'minecraft';
    const number = isMinecraft ? MINECRAFT_PORT : engineConfig?.port;
    if (typeof number !== 'number') return;
    const port =
      this.ports.get(number) ?? new ModPort(number, UNDER_API.includes(engine) ? '/api' : '', this.clock);
    this.ports.set(number, port);
    if (!probeAttributionForEngine(engine)) {
      this.entries.set(game.id, { port, game: new WebhookGame(this.clock), startsOff: false });
      return;
    }
    const codes = new Set(this.catalogue.commands(game.id).map((command) => command.code));
    const about = { slug: game.modSlug ?? game.id, modVersion: game.modVersion ?? '1.0.0', codes };
    this.entries.set(game.id, { port, game: new PracticeMod(about, this.clock), startsOff: isMinecraft });
  }

  /** Starts the first game of every port. With a library, its games run only while their mods are installed there. */
  async start(library?: PracticeLibrary): Promise<void> {
    if (library) {
      await library.layOut(this.catalogue.games);
      await this.readLibrary(library);
      this.stopPolling = this.clock.every(LIBRARY_POLL_MS, () => {
        void this.followLibrary(library);
        void this.followMinecraftServer();
      });
    }
    await Promise.all([...this.ports.values()].map((port) => runQuietly(port, this.firstOf(port))));
  }

  private firstOf(port: ModPort): PracticeGame | null {
    const entries = [...this.entries.values()];
    return entries.find((entry) => entry.port === port && !entry.startsOff && !entry.lacksMod)?.game ?? null;
  }

  /** Returns the games whose mods have come or gone. */
  private async readLibrary(library: PracticeLibrary): Promise<Entry[]> {
    const changed: Entry[] = [];
    for (const game of this.catalogue.games.filter(library.holds)) {
      const entry = this.entries.get(game.id);
      const lacksMod = !(await library.hasMod(game));
      if (!entry || entry.lacksMod === lacksMod) continue;
      entry.lacksMod = lacksMod;
      changed.push(entry);
    }
    return changed;
  }

  private async followLibrary(library: PracticeLibrary): Promise<void> {
    for (const { game, port, lacksMod } of await this.readLibrary(library)) {
      if (!this.stopPolling) return;
      if (!lacksMod) await runQuietly(port, game);
      else if (port.current === game) await runQuietly(port, this.firstOf(port));
    }
  }

  /** Minecraft's mod stands for the plugin of the practice server, so it comes and goes with it. */
  private async followMinecraftServer(): Promise<void> {
    const greeting = await practiceServerGreeting(MINECRAFT_SERVER_PORT);
    const port = this.ports.get(MINECRAFT_PORT);
    if (!port || !this.stopPolling || greeting === this.serverGreeting) return;
    this.serverGreeting = greeting;
    const games = this.catalogue.games.filter(({ id }) => this.entries.get(id)?.port === port);
    // An adopted server's message names no game.
    const running = greeting ? (games.find(({ name }) => greeting.includes(name)) ?? games[0]) : undefined;
    await runQuietly(port, (running && this.entries.get(running.id)?.game) ?? null);
  }

  /** The streamer plays this game now: it takes the place of the one that has its port. */
  async play(gameId: string): Promise<void> {
    const entry = this.entries.get(gameId);
    if (entry?.port.current && !entry.lacksMod) await entry.port.run(entry.game);
  }

  async stop(): Promise<void> {
    this.stopPolling?.();
    this.stopPolling = undefined;
    await Promise.all([...this.ports.values()].map((port) => port.stop()));
  }

  control(gameId: string): ModControl {
    const { game, port } = this.entries.get(gameId) ?? missing(gameId);
    const mod = () => (game instanceof PracticeMod ? game : missing(gameId));
    return {
      start: () => port.run(game),
      stop: async () => {
        if (port.current === game) await port.run(null);
      },
      restart: () => port.restart(),
      fail: (kind, times) => mod().fail(kind, times),
      report: (members) => {
        const changed = mod();
        changed.reports = { ...changed.reports, ...members };
      },
      commands: game.commands,
    };
  }
}

/** A port that is taken may belong to the real game, which has precedence. */
const runQuietly = (port: ModPort, game: PracticeGame | null): Promise<void> =>
  port.run(game).catch((error) => console.warn(`A practice game can't start: ${errorText(error)}`));

const missing = (gameId: string): never => {
  throw new Error(`There is no practice mod for ${gameId}`);
};
