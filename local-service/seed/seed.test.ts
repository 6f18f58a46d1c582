import { expect, onTestFinished, test } from 'vitest';
import type { ZodType } from 'zod';
import { blackOps3EngineConfigSchema } from '#shared/engine-config/black-ops-3.ts';
import { godotEngineConfigSchema } from '#shared/engine-config/godot.ts';
import { gtaEngineConfigSchema } from '#shared/engine-config/gta.ts';
import {
  kvrInternalEngineConfigSchema,
  kvrRemoteEngineConfigSchema,
} from '#shared/engine-config/hosted-games.ts';
import { insomniacEngineConfigSchema } from '#shared/engine-config/insomniac.ts';
import { minecraftEngineConfigSchema } from '#shared/engine-config/minecraft.ts';
import { unityEngineConfigSchema } from '#shared/engine-config/unity.ts';
import { unrealEngineConfigSchema } from '#shared/engine-config/unreal.ts';
import { GAME_META } from '#shared/games/games.ts';
import { triggerMappingSchema } from '#shared/rules/trigger-mapping-schema.ts';
import { trustLoopback } from '#shared/secure-address.ts';
import { startForTest } from '../testing/start.ts';

const WITHOUT_TABLE_ROW = ['http_webhook', 'keyboard', 'kvr-internal', 'kvr-remote', null];

test('every seeded rule names a command of its game and a gift of its platform', async () => {
  const { call } = await startForTest();
  const gifts = (await call('GET /gifts')).data.gifts.map(({ id, platform }: Gift) => `${platform} ${id}`);
  const { mappings } = (await call('GET /user-trigger-mappings')).data;
  for (const mapping of mappings) {
    const rule = triggerMappingSchema.parse(mapping);
    const { commands } = (await call(`GET /games/${rule.gameId}/commands`)).data;
    const ids = commands.map(({ id }: { id: string }) => id);
    const named = [rule.commandId, ...(rule.eventPool?.events.map((event) => event.commandId) ?? [])];
    expect(ids).toEqual(expect.arrayContaining(named.filter(Boolean)));
    if (rule.giftId) expect(gifts).toContain(`${rule.platform} ${rule.giftId}`);
  }
  expect(new Set(mappings.map(({ id }: { id: string }) => id)).size).toBe(mappings.length);
});

test('the application knows the seeded games without asking', async () => {
  const { call } = await startForTest();
  const { games } = (await call('GET /games')).data;
  for (const { modSlug, name, engine } of games) {
    if (!WITHOUT_TABLE_ROW.includes(engine)) expect(GAME_META.get(modSlug)).toEqual({ label: name, engine });
  }
});

test('the engines accept the configurations of their games', async () => {
  trustLoopback(true);
  onTestFinished(() => trustLoopback(false));
  const { call } = await startForTest();
  const { games } = (await call('GET /games')).data;
  for (const { id, engine, engineConfig } of games) {
    const schema = SCHEMAS.get(engine);
    // A Unity game that names only its port has another loader, and no shape.
    if (!schema || !engineConfig.engine) continue;
    expect({ id, issues: schema.safeParse(engineConfig).error?.issues }).toEqual({ id });
  }
});

const SCHEMAS = new Map<string, ZodType>([
  ['unity', unityEngineConfigSchema],
  ['unreal', unrealEngineConfigSchema],
  ['godot', godotEngineConfigSchema],
  ['gta', gtaEngineConfigSchema],
  ['insomniac', insomniacEngineConfigSchema],
  ['minecraft', minecraftEngineConfigSchema],
  ['call_of_duty_zombies', blackOps3EngineConfigSchema],
  ['kvr-internal', kvrInternalEngineConfigSchema],
  ['kvr-remote', kvrRemoteEngineConfigSchema],
]);

interface Gift {
  id: string;
  platform: string;
}
