import { expect, test } from 'vitest';
import { GAME_META } from '#shared/games.ts';
import { triggerMappingSchema } from '#shared/trigger-mapping.ts';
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

interface Gift {
  id: string;
  platform: string;
}
