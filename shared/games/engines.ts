/** How fast a game can follow the streamer's rules. */
export type CommandPace = {
  /** Between the repetitions of one command. */
  repetitionMs: number;
  /** Between the prizes that skip their show because the queue is full. */
  backlogMs: number;
  /** Whether a prize may run its command more than once. */
  repeatsPrizes: boolean;
  /** The fewest likes that may set off a command. */
  minLikes: number;
};

/** What an engine can do: the one place that screens, checks and the live session ask. */
export type EngineCapabilities = {
  /** How commands reach the game; null: as key presses. */
  transportKind: 'localhost-http' | 'game-inbox' | 'http-relay' | null;
  detect: boolean;
  /** A mod loader is installed as a separate step. */
  installRuntime: boolean;
  installMod: boolean;
  launch: boolean;
  /** The connection is found by polling a sign of life, not from the mod or the hosted window. */
  probeLiveness: boolean;
  deepClean: boolean;
  steamOnly?: boolean;
  /** The mod loader brings libraries into the game that nobody has signed: Windows may refuse them. */
  unsignedLoader?: boolean;
  pace: CommandPace;
};

const USUAL_PACE: CommandPace = { repetitionMs: 100, backlogMs: 250, repeatsPrizes: true, minLikes: 15 };
/** The service relays 60 commands a minute, from all rules together. The backlogs of both kinds take 40 of them. */
const ROBLOX_PACE: CommandPace = { repetitionMs: 750, backlogMs: 3000, repeatsPrizes: false, minLikes: 45 };

const nothing = {
  detect: false,
  installRuntime: false,
  installMod: false,
  launch: false,
  probeLiveness: false,
  deepClean: false,
  pace: USUAL_PACE,
};
const modded = { ...nothing, detect: true, installMod: true, launch: true };

const capabilities = {
  unreal: {
    ...modded,
    transportKind: 'localhost-http',
    installRuntime: true,
    deepClean: true,
    unsignedLoader: true,
  },
  unity: { ...modded, transportKind: 'localhost-http', unsignedLoader: true },
  gta: { ...modded, transportKind: 'localhost-http', installRuntime: true, unsignedLoader: true },
  minecraft: { ...nothing, transportKind: 'localhost-http' },
  insomniac: { ...modded, transportKind: 'localhost-http' },
  godot: { ...modded, transportKind: 'localhost-http' },
  call_of_duty_zombies: { ...modded, transportKind: 'game-inbox', steamOnly: true },
  roblox: { ...nothing, transportKind: 'http-relay', probeLiveness: true, pace: ROBLOX_PACE },
  http_webhook: { ...nothing, transportKind: 'http-relay', probeLiveness: true },
  keyboard: { ...nothing, transportKind: null },
  'kvr-internal': { ...nothing, transportKind: 'http-relay', installMod: true, launch: true },
  'kvr-remote': { ...nothing, transportKind: 'http-relay', launch: true },
} satisfies Record<string, EngineCapabilities>;

export type Engine = keyof typeof capabilities;
const ENGINE_CAPABILITIES: Record<Engine, EngineCapabilities> = capabilities;

export const engineCapabilities = (engine: string | null | undefined): EngineCapabilities | null =>
  engine && Object.hasOwn(ENGINE_CAPABILITIES, engine) ? ENGINE_CAPABILITIES[engine as Engine] : null;

export const commandPace = (engine: string | null | undefined): CommandPace =>
  engineCapabilities(engine)?.pace ?? USUAL_PACE;

/** Codes that mean that the mod could not be reached, not that it refused. */
const MOD_CONNECTION_FAILURE_CODES: readonly string[] = ['MOD_UNREACHABLE', 'MOD_NON_JSON'];
export const isModConnectionFailure = (code: string | null | undefined): boolean =>
  Boolean(code) && MOD_CONNECTION_FAILURE_CODES.includes(code as string);

/** How the answer of a mod's health probe is tied to a game; null: there is no local mod to ask. */
export type ProbeAttribution = 'game-id' | 'slug-match' | 'port' | null;
export function probeAttributionForEngine(engine: string): ProbeAttribution {
  if (engine === 'call_of_duty_zombies') return 'game-id';
  if (engineCapabilities(engine)?.transportKind !== 'localhost-http') return null;
  return engine === 'unity' ? 'slug-match' : 'port';
}
