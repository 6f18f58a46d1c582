import type { EngineHandler } from '../mods/engine-handler.ts';
import { ENGINE_TRANSPORTS } from '../mods/transport/transports.ts';
import { callOfDutyZombiesHandler } from './bo3/black-ops-3-handler.ts';
import { godotHandler } from './godot/godot-handler.ts';
import { gtaHandler } from './gta/gta-handler.ts';
import { kvrInternalHandler } from './hosted/in-app-handler.ts';
import { kvrRemoteHandler } from './hosted/remote-handler.ts';
import { insomniacHandler } from './insomniac/insomniac-handler.ts';
import { minecraftHandler } from './minecraft-handler.ts';
import { unityHandler } from './unity/unity-handler.ts';
import { unrealHandler } from './unreal/unreal-handler.ts';

/** Engines with nothing to install on this machine: only their commands are sent. */
const withoutInstall = (engine: string): [string, EngineHandler] => [
  engine,
  { descriptor: { engine, transport: ENGINE_TRANSPORTS.get(engine) ?? null } },
];

/** One handler for each engine; an engine's folder adds its line here. */
export const HANDLERS: ReadonlyMap<string, EngineHandler> = new Map<string, EngineHandler>([
  ['call_of_duty_zombies', callOfDutyZombiesHandler],
  ['godot', godotHandler],
  ['gta', gtaHandler],
  ['insomniac', insomniacHandler],
  ['kvr-internal', kvrInternalHandler],
  ['kvr-remote', kvrRemoteHandler],
  ['minecraft', minecraftHandler],
  ['unity', unityHandler],
  ['unreal', unrealHandler],
  ...['http_webhook', 'keyboard', 'roblox'].map(withoutInstall),
]);

export const getEngineHandler = (engine: string | null | undefined): EngineHandler | null =>
  (engine && HANDLERS.get(engine)) || null;
