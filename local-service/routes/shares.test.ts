/*
 * Exercises sharing of trigger rules through the running service: looking a code up, importing its
 * rules, and replacing a code. The first test follows a seeded code into a fresh account, and the
 * second plays the sharer.
 */
import { expect, test } from 'vitest';
import { FRESH_LOGIN, SEEDED_SHARE_CODE } from '../index.ts';
import { startForTest } from '../testing/start.ts';

const GAME = 'game-skyward-isles';
type Rule = { enabled: boolean; giftId: string | null; audioUploadId: string | null };

test('imported rules leave their sounds behind, and gifts that nobody can send arrive switched off', async () => {
  const { call, service } = await startForTest({}, FRESH_LOGIN);
  service.control.edit(FRESH_LOGIN.email, (account) => {
    account.giftSettings.marketCode = 'GB';
  });
  // Lower case and no dash: the lookup must accept a code however it was typed.
  const code = SEEDED_SHARE_CODE.toLowerCase().replace('-', '');
  const { preview } = (await call(`GET /mapping-shares/lookup?code=${code}`)).data;
  expect(preview).toMatchObject({ gameId: GAME, sharerName: 'tavi', isOwn: false });
  expect(preview.countryWarning).toMatchObject({
    marketName: 'United Kingdom',
    gifts: [{ name: 'Cheering Crab' }],
  });
  const { mappings } = (await call('POST /mapping-shares/import', { code, mode: 'merge' })).data;
  // Rules with a missing gift are imported too, merely switched off, so the number matches the
  // preview.
  expect(mappings).toHaveLength(preview.counts.total);
  expect(mappings.every((rule: Rule) => rule.audioUploadId === null)).toBe(true);
  expect(mappings.find((rule: Rule) => rule.giftId === 'tiktok-cheering-crab').enabled).toBe(false);
});

test('a new code ends the old one at once', async () => {
  const { call } = await startForTest();
  const first = (await call('POST /mapping-shares', { gameId: GAME })).data.share.code;
  // Without regenerate, asking again gives the code that exists.
  expect((await call('POST /mapping-shares', { gameId: GAME })).data.share.code).toBe(first);
  // The characters I, L, O, 0 and 1 must not occur.
  expect(first).toMatch(/^[A-HJKMNP-Z2-9]{4}-[A-HJKMNP-Z2-9]{4}$/);
  const second = (await call('POST /mapping-shares', { gameId: GAME, regenerate: true })).data.share.code;
  expect((await call(`GET /mapping-shares/lookup?code=${first}`)).status).toBe(404);
  expect((await call(`GET /mapping-shares/lookup?code=${second}`)).data.preview.isOwn).toBe(true);
  // Looking up your own code works, but importing it is refused.
  expect((await call('POST /mapping-shares/import', { code: second, mode: 'merge' })).status).toBe(400);
});
