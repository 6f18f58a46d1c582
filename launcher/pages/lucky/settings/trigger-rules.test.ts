// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import type { LuckyTrigger } from '#shared/lucky/live-config.ts';
import { luckyTriggerSchema } from '#shared/lucky/records-schema.ts';
import { draftOf, sameBinding, sameEvent, triggerInput, withPicked } from './trigger-rules.ts';
import { triggerDetails } from './trigger-words.ts';

/**
 * Parsing through the schema fills in the fields that a case doesn't name, so the rules run on
 * full records. All of them share one id, which is harmless because the comparisons don't look at
 * it.
 */
const trigger = (fields: Partial<LuckyTrigger>) =>
  luckyTriggerSchema.parse({ id: 'id', kind: 'wheel', enabled: true, trigger: 'gift', ...fields });
const ANY = trigger({});
const ROSE = trigger({ giftId: 'rose' });
const chat = (chatCommand: string) => trigger({ trigger: 'chat_command', chatCommand });

// Each row ends with the expected `sameEvent` and `sameBinding`. They differ only in the first: a
// rose matches both Any Gift and the rose trigger, yet the two are bound to different things.
test.each([
  ['any gift and one gift', ANY, ROSE, true, false],
  ['any gift twice', ANY, ANY, true, true],
  ['two gifts', ROSE, trigger({ giftId: 'lion' }), false, false],
  ['one command in two spellings', chat('！Jump '), chat('!jump'), true, true],
  ['two commands', chat('!a'), chat('!b'), false, false],
  [
    'likes, one stored with a gift',
    trigger({ trigger: 'like' }),
    trigger({ trigger: 'like', giftId: 'rose' }),
    true,
    true,
  ],
  ['two types', ANY, trigger({ trigger: 'share' }), false, false],
])('%s', (_, a, b, overlap, bindAlike) => {
  expect([sameEvent(a, b), sameBinding(a, b)]).toEqual([overlap, bindAlike]);
});

// The 5000 ms set here must not survive the change of type. The gift is sent as an explicit null,
// because the stored trigger has another type and so its gift doesn't count as unchanged.
test('a gift trigger that becomes one for likes loses its gift and gets the cooldowns of likes', () => {
  const draft = draftOf({ ...ROSE, userCooldownMs: 5000 });
  expect(triggerInput(withPicked(draft, { ...draft, trigger: 'like' }), 'tiktok', ROSE)).toMatchObject({
    trigger: 'like',
    giftId: null,
    cooldownMs: 10_000,
    userCooldownMs: 0,
  });
});

test('an edit sends the gift only when it changed', () => {
  const draft = draftOf(ROSE);
  // The key has to be absent, since a null would mean clearing the gift, as the next line expects.
  expect(triggerInput(draft, 'tiktok', ROSE)).not.toHaveProperty('giftId');
  expect(triggerInput({ ...draft, giftId: null }, 'tiktok', ROSE).giftId).toBeNull();
});

test("a trigger's details speak the platform's words", () => {
  // 2000 ms reads "2s", and the part about exempt gifts appears only because a minimum is set.
  expect(triggerDetails(trigger({ minUnitValue: 0.5, cooldownMs: 2000 }), 'youtube', t)).toBe(
    'One play per gift · Worth 0.5 Jewels or more · Super Chats and memberships always count · 2s cooldown',
  );
  expect(triggerDetails({ ...chat('!a'), subscribersOnly: true }, 'twitch', t)).toBe('Subscribers only');
});
