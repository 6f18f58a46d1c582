import type { CatalogGame } from '#shared/catalogue.ts';
import type { Clock } from '#shared/clock.ts';
import { probeAttributionForEngine } from '#shared/engines.ts';
import { errorText } from '#shared/result.ts';
import type { Catalogue } from '../catalogue.ts';
import { ModPort } from './mod-port.ts';
import type { ModFault, RunCommand } from './practice-mod.ts';
import { PracticeMod } from './practice-mod.ts';

const UNDER_API = ['unity', 'unreal', 'godot'];

/** Switches of one practice game. */
export interface ModControl {
  stop(): Promise<void>;
  start(): Promise<void>;
  /** Closes the port for 300 ms; the mod forgets its token. */
  restart(): Promise<void>;
  /** Makes the next `times` posts go wrong; the answer lifts it. */
  fail(kind: ModFault, times?: number): () => void;
  /** Changes what health, status and state say. */
  report(members: Record<string, unknown>): void;
  /** What ran, in order. */
  commands: RunCommand[];
}

interface Entry {
  mod: PracticeMod;
  port: ModPort;
}

/** The games that "run" on this machine, each with its mod. */
export class Mods {
  private readonly entries = new Map<string, Entry>();
  private readonly ports = new Map<number, ModPort>();

  constructor(
    private readonly catalogue: Catalogue,
    private readonly clock: Clock,
  ) {
    for (const game of catalogue.games) this.add(game);
  }

  private add(game: CatalogGame): void {
    const number = game.engineConfig?.port;
    if (typeof number !== 'number' || !game.engine || !probeAttributionForEngine(game.engine)) return;
    const prefix = UNDER_API.includes(game.engine) ? '/api' : '';
    const port = this.ports.get(number) ?? new ModPort(number, prefix, this.clock);
    this.ports.set(number, port);
    const codes = new Set(this.catalogue.commands(game.id).map((command) => command.code));
    const about = { slug: game.modSlug ?? game.id, modVersion: game.modVersion ?? '1.0.0', codes };
    this.entries.set(game.id, { port, mod: new PracticeMod(about, this.clock) });
  }

  /** Starts the first game of every port. A port that is taken may belong to the real game: it has precedence. */
  async start(): Promise<void> {
    const first = new Map([...this.entries.values()].reverse().map(({ port, mod }) => [port, mod]));
    const starts = [...first].map(async ([port, mod]) => {
      await port.run(mod).catch((error) => console.warn(`A practice game can't start: ${errorText(error)}`));
    });
    await Promise.all(starts);
  }

  /** The streamer plays this game now: it takes the place of the one that has its port. */
  async play(gameId: string): Promise<void> {
    const entry = this.entries.get(gameId);
    if (entry?.port.current) await entry.port.run(entry.mod);
  }

  async stop(): Promise<void> {
    await Promise.all([...this.ports.values()].map((port) => port.stop()));
  }

  control(gameId: string): ModControl {
    const { mod, port } = this.entries.get(gameId) ?? missing(gameId);
    return {
      start: () => port.run(mod),
      stop: async () => {
        if (port.current === mod) await port.run(null);
      },
      restart: () => port.restart(),
      fail: (kind, times) => mod.fail(kind, times),
      report: (members) => {
        mod.reports = { ...mod.reports, ...members };
      },
      commands: mod.commands,
    };
  }
}

const missing = (gameId: string): never => {
  throw new Error(`There is no practice mod for ${gameId}`);
};
