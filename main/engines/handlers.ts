import type { Engine } from '#shared/games/engines.ts';
import type { EngineHandler } from '../mods/engine-handler.ts';
import { callOfDutyZombiesHandler } from './bo3/black-ops-3-handler.ts';
import { godotHandler } from './godot/godot-handler.ts';
import { gtaHandler } from './gta/gta-handler.ts';
import { kvrInternalHandler } from './hosted/in-app-handler.ts';
import { kvrRemoteHandler } from './hosted/remote-handler.ts';
import { insomniacHandler } from './insomniac/insomniac-handler.ts';
import { minecraftHandler } from './minecraft-handler.ts';
import { unityHandler } from './unity/unity-handler.ts';
import { unrealHandler } from './unreal/unreal-handler.ts';

/** Nothing to install or start on this machine: only commands are sent. */
const commandsOnly: EngineHandler = {};

/** One for each engine, by the names that the service gives: it may know engines that this version doesn't. */
const HANDLERS: ReadonlyMap<string, EngineHandler> = new Map(
  Object.entries<EngineHandler>({
    call_of_duty_zombies: callOfDutyZombiesHandler,
    godot: godotHandler,
    gta: gtaHandler,
    http_webhook: commandsOnly,
    insomniac: insomniacHandler,
    keyboard: commandsOnly,
    'kvr-internal': kvrInternalHandler,
    'kvr-remote': kvrRemoteHandler,
    minecraft: minecraftHandler,
    roblox: commandsOnly,
    unity: unityHandler,
    unreal: unrealHandler,
  } satisfies Record<Engine, EngineHandler>),
);

export const getEngineHandler = (engine: string | null | undefined): EngineHandler | null =>
  (engine && HANDLERS.get(engine)) || null;
