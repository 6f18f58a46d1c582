import { callOfDutyZombiesHandler } from './bo3/black-ops-3-handler.ts';
import { godotHandler } from './godot/godot-handler.ts';
import { gtaHandler } from './gta/gta-handler.ts';
import type { EngineHandler } from './handler.ts';
import { kvrInternalHandler } from './hosted/in-app-handler.ts';
import { kvrRemoteHandler } from './hosted/remote-handler.ts';
import { insomniacHandler } from './insomniac/insomniac-handler.ts';
import { unityHandler } from './unity/unity-handler.ts';
import { unrealHandler } from './unreal/unreal-handler.ts';

/** One handler for each engine; an engine's folder adds its line here. */
export const HANDLERS: ReadonlyMap<string, EngineHandler> = new Map<string, EngineHandler>([
  ['call_of_duty_zombies', callOfDutyZombiesHandler],
  ['godot', godotHandler],
  ['gta', gtaHandler],
  ['insomniac', insomniacHandler],
  ['kvr-internal', kvrInternalHandler],
  ['kvr-remote', kvrRemoteHandler],
  ['unity', unityHandler],
  ['unreal', unrealHandler],
]);

export const getEngineHandler = (engine: string | null | undefined): EngineHandler | null =>
  (engine && HANDLERS.get(engine)) || null;
