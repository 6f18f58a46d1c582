/*
 * Runs the save against fake writers that record each call, to check which writes happen, in which
 * order and with what content, and what is reported when one fails. The last test covers when a
 * typed banner name is stored, cleared or left alone.
 */
import { expect, test } from 'vitest';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { MappingPayload } from './mapping-drafts.ts';
import { buildMappingPayload, draftFromMapping, newMappingDraft } from './mapping-drafts.ts';
import { bannerPatch, saveGiftEvent } from './save-gift-event.ts';

const context = { isKeyboard: false, minLikes: 15, commands: [] };
const options = { minLikes: 15, priorityDefault: 50 };
/**
 * Switched off, while the fake `create` answers with a rule that is on; this one difference forces
 * the follow-up update.
 */
const payload: MappingPayload = {
  ...buildMappingPayload(newMappingDraft({ ...options, commands: [] }), context),
  enabled: false,
};
const banner = { bannerOverlayId: 'banner', patch: { textOverride: 'Gulls!' } };

/** Saves with one of the writes failing, and returns what was written. */
async function save(more: Partial<Parameters<typeof saveGiftEvent>[0]>, refused?: string) {
  const written: [string, object][] = [];
  const writer = (name: string) => async (body: object) => {
    // Recorded before the refusal, so a failed write is in the list as well.
    written.push([name, body]);
    if (name === refused) throw new Error(name);
    // The service switches new rules on.
    return {
      ...payload,
      ...body,
      keyboardKeys: null,
      id: 'new',
      enabled: name === 'create',
    } as TriggerMapping;
  };
  const outcome = await saveGiftEvent({
    gameId: 'isles',
    platform: 'tiktok',
    existing: null,
    payload,
    payloadOf: (mapping) => buildMappingPayload(draftFromMapping(mapping, options), context),
    banner: null,
    create: writer('create'),
    update: writer('update'),
    patchBanner: writer('banner'),
    ...more,
  });
  return { outcome, written };
}

test('a new rule is created, put right where the service chose otherwise, and named on the banner', async () => {
  const { outcome, written } = await save({ banner });
  expect(outcome).toMatchObject({ ok: true, mappingId: 'new', mapping: { enabled: false } });
  // Skips the `create` call. The update carries only `enabled`, the single field in which the
  // answer differs from the payload.
  expect(written.slice(1)).toEqual([
    ['update', { enabled: false, id: 'new', gameId: 'isles' }],
    ['banner', { textOverride: 'Gulls!', bannerOverlayId: 'banner', gameId: 'isles', mappingId: 'new' }],
  ]);
});

test('a failure names its stage, and the rule that is stored by now', async () => {
  expect((await save({}, 'create')).outcome).toMatchObject({ ok: false, stage: 'mapping', mapping: null });
  expect((await save({}, 'update')).outcome).toMatchObject({ stage: 'mapping', mapping: { id: 'new' } });
  // The baseline equals the payload, so no rule is written: `mapping` stays null and the banner is
  // the only write.
  const existing = { id: 'old', baseline: payload };
  const { outcome, written } = await save({ existing, banner }, 'banner');
  expect(outcome).toMatchObject({ ok: false, stage: 'banner', mappingId: 'old', mapping: null });
  expect(written.map(([name]) => name)).toEqual(['banner']);
});

// Null clears a stored name and undefined leaves it untouched. Typing the default label over "Old"
// clears it, but over nothing it changes nothing. The bird takes two UTF-16 units, so it is
// dropped whole rather than split at the limit.
test.each([
  [' Gulls ', 'Old', null],
  [' Gulls ', '', undefined],
  [`${'x'.repeat(79)}🐦`, '', 'x'.repeat(79)],
  ['New', 'Old', 'New'],
  ['Gulls', 'Gulls', undefined],
  ['', 'Gulls', null],
])('the name "%s" instead of "%s" is stored as %s', (name, before, textOverride) => {
  const patch = bannerPatch({ name, show: true }, { name: before, show: true }, 'Gulls');
  expect(patch?.textOverride).toBe(textOverride);
});
