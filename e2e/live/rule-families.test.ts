/*
 * Goes through the calls with which pages store, change and delete rules, share codes, links,
 * banner cards and name settings, and checks the answers. No test here goes live. Ids from the
 * create calls feed the later ones, and a second read often shows what was really stored.
 */
import { expect, test } from 'vitest';
import { avatarPng } from '#local-service/art/png.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const done = { ok: true, data: { success: true } };
/**
 * Fails the test at once when a create call was refused, so the empty string is there for the
 * types and reaches no later call after a refusal.
 */
const idOf = (answer: { ok: boolean; data?: { id: string } }): string => {
  expect(answer).toMatchObject({ ok: true });
  return answer.data?.id ?? '';
};

test('rules and settings of every family are stored, changed and deleted', async () => {
  const { ask } = await liveDesk();

  const sound = idOf(
    await ask('createSoundboardMapping', { trigger: 'follower', audioUploadId: 'sound-pop' }),
  );
  // Besides the id, the volume is all that is sent; the answer has to carry the sound from the
  // creation too, so an update merges and does not replace.
  expect(await ask('updateSoundboardMapping', { id: sound, volume: 0.5 })).toMatchObject({
    data: { id: sound, volume: 0.5, audioUploadId: 'sound-pop' },
  });
  expect(await ask('getSoundboardMappings')).toMatchObject({
    data: expect.arrayContaining([expect.objectContaining({ id: sound })]),
  });
  expect(await ask('deleteSoundboardMapping', sound)).toEqual(done);

  const scare = idOf(await ask('createJumpscareMapping', { trigger: 'share' }));
  expect(await ask('updateJumpscareMapping', { id: scare, mediaSize: 50 })).toMatchObject({
    data: { mediaSize: 50 },
  });
  expect(await ask('getJumpscareMappings')).toMatchObject({ data: { images: { used: 3 } } });
  expect(await ask('deleteJumpscareMapping', scare)).toEqual(done);

  const profile = idOf(await ask('createWebhookProfile', { name: 'Finale' }));
  const webhook = idOf(
    await ask('createWebhookMapping', { trigger: 'share', url: 'http://127.0.0.1:9/x', profileId: profile }),
  );
  expect(await ask('updateWebhookMapping', { id: webhook, name: 'Lamp' })).toMatchObject({
    data: { name: 'Lamp' },
  });
  expect(await ask('setActiveWebhookProfile', profile)).toMatchObject({ ok: true });
  expect(await ask('getWebhookMappingSettings')).toEqual({
    ok: true,
    data: { enabled: true, activeProfileId: profile },
  });
  expect(await ask('deleteWebhookMapping', webhook)).toEqual(done);
  expect(await ask('deleteWebhookProfile', profile)).toEqual(done);
  // The deleted profile was the active one, so the choice falls back to default.
  expect(await ask('getWebhookProfiles')).toMatchObject({ data: { activeProfileId: 'default' } });

  const viewer = idOf(await ask('createTtsUserOverride', { tiktokUsername: '@wren', enabled: true }));
  expect(await ask('createTtsUserOverride', { tiktokUsername: 'Wren' })).toMatchObject({
    ok: false,
    code: 'DUPLICATE',
  });
  expect(await ask('updateTtsUserOverride', { id: viewer, enabled: false })).toMatchObject({
    data: { tiktokUsername: 'wren', enabled: false },
  });
  expect(await ask('deleteTtsUserOverride', viewer)).toEqual(done);

  const overlay = idOf(await ask('createOverlay', { name: 'Bar' }));
  expect(await ask('updateOverlay', { id: overlay, elements: [{ type: 'like_goal' }] })).toMatchObject({
    data: { name: 'Bar', elements: [{ type: 'like_goal' }] },
  });
  expect(await ask('getOverlayObsUrl', overlay)).toMatchObject({
    data: { obsUrl: expect.stringContaining('/stream/classic/') },
  });
  expect(await ask('deleteOverlay', overlay)).toEqual(done);
  expect(await ask('getOverlaySettings')).toEqual({
    ok: true,
    data: { enabled: true, followerAlertEnabled: true },
  });

  await ask('setSoundOverlapSetting', { key: 'bouncer_max', value: 25 });
  // 25 does not stick: the value reads back as 10. The answer to the write itself is not looked
  // at.
  expect(await ask('getSoundOverlapSettings')).toMatchObject({ data: { mode: 'off', bouncer_max: 10 } });
  expect(await ask('previewTts', { text: 'Hello', voice: 'en_us_002' })).toMatchObject({
    data: { audioBase64: expect.any(String) },
  });
});

test('rules are shared by a code, and players of distant games have their links', async () => {
  const { ask } = await liveDesk();
  const share = await ask('createMappingShare', { gameId: 'game-moss-and-mire' });
  expect(await ask('getMappingShare', 'game-moss-and-mire')).toEqual(share);
  expect(await ask('lookupMappingShare', 'tavh2345')).toMatchObject({
    data: { sharerName: 'tavi', isOwn: false },
  });
  // The code is the one looked up above, now written with capitals and a dash: both spellings have
  // to be understood.
  expect(await ask('importMappingShare', { code: 'TAVH-2345', mode: 'merge' })).toMatchObject({
    data: { gameId: 'game-skyward-isles' },
  });

  const roblox = 'game-tower-of-obstacles';
  const code = await ask('resetRobloxLinkCode', roblox);
  expect(code).toMatchObject({ data: { status: 'pending' } });
  expect(await ask('getRobloxLinkCode', roblox)).toEqual(code);
  // Nothing in this test plays the part of the Roblox game, so no heartbeat can have come in.
  expect(await ask('checkRobloxHeartbeat', roblox)).toEqual({ ok: true, data: { connected: false } });
  const link = await ask('mcRemoteEnsureLink', 'game-block-party');
  expect(await ask('mcRemoteGetLink')).toEqual(link);
  // A reset has to give a link other than the one that ensure and get agreed on.
  expect(await ask('mcRemoteResetLink', 'game-block-party')).not.toEqual(link);
});

// An override lasts while it holds something: a text, a picture, or both. Puppeteer passes
// arguments as JSON, so the picture travels as plain numbers and becomes a Uint8Array inside the
// page.
test('a game’s cards on the banner are changed one by one, and show pictures of their own', async () => {
  const { ask, screen } = await liveDesk();
  const gameId = 'game-skyward-isles';
  const current = await ask('getBannerOverlay');
  if (!current.ok) throw new Error(current.message);
  const { bannerOverlay, obsUrl } = current.data;
  const game = { bannerOverlayId: bannerOverlay.id, gameId };
  const rule = 'rule-skyward-isles-1';
  const card = { ...game, mappingId: rule };
  // Gives false for a refused answer, which equals none of the expected objects, so a failed call
  // fails the comparison.
  const cardsOf = (answer: Awaited<ReturnType<typeof window.api.getBannerOverlayGameState>>) =>
    answer.ok && (answer.data.state.settings as { mappingOverrides: object }).mappingOverrides;

  await ask('updateBannerOverlayGameSettings', {
    ...game,
    enabled: true,
    mappingOrder: [rule],
    mappingOverrides: {},
  });
  await ask('updateBannerOverlayMappingOverride', { ...card, textOverride: 'Gulls!' });
  // Bytes reach the main process only from the page itself.
  const painted = await screen.page.evaluate(
    (card, bytes) => window.api.uploadBannerOverlayCardArt({ ...card, bytes: new Uint8Array(bytes) }),
    card,
    [...avatarPng('gulls')],
  );
  const imageUrl = expect.stringMatching(/^http:.*card-art\.png$/);
  // The upload adds to the card's text and must not displace it; the revert then takes away the
  // picture alone.
  expect(cardsOf(painted)).toEqual({ [rule]: { textOverride: 'Gulls!', imageUrl } });
  expect(cardsOf(await ask('revertBannerOverlayCardArt', card))).toEqual({
    [rule]: { textOverride: 'Gulls!' },
  });
  // null removes the text, and a card without an override left disappears from the record, hence
  // the empty object.
  await ask('updateBannerOverlayMappingOverride', { ...card, textOverride: null });
  expect(cardsOf(await ask('getBannerOverlayGameState', game))).toEqual({});

  await ask('updateBannerOverlayStyle', { bannerOverlayId: bannerOverlay.id, style: { layout: 'grid' } });
  expect(await ask('setBannerOverlayActiveGame', game)).toMatchObject({
    data: { bannerOverlay: { activeGameId: gameId, styleConfig: { layout: 'grid' } } },
  });
  // The address was read before the style and the active game were changed; a program that has it
  // open must not lose it by such edits. Rotating the secret replaces it.
  expect(await ask('getBannerOverlayObsUrl', bannerOverlay.id)).toEqual({ ok: true, data: { url: obsUrl } });
  expect(await ask('rotateBannerOverlaySecret', bannerOverlay.id)).not.toMatchObject({
    data: { url: obsUrl },
  });
});

test('the streamer decides how names are written, and nobody but developers plays events', async () => {
  const { ask } = await liveDesk();
  expect(await ask('setStripEmoji', false)).toEqual(done);
  expect(await ask('getNicknameSettings')).toEqual({
    ok: true,
    data: { normalizeNicknames: true, stripEmoji: false },
  });
  expect(await ask('injectTestLiveEvent', {})).toMatchObject({ ok: false, code: 'DEV_ONLY' });
  // The cast gets an empty object past the compiler, so that the check at run time has to answer.
  expect(await ask('switchLiveGame', {} as never)).toEqual({
    ok: false,
    code: 'VALIDATION_ERROR',
    message: 'switchLiveGame requires a gameId',
  });
});
