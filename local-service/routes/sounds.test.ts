/*
 * Checks sounds and scare pictures from upload to removal, over real HTTP for the files
 * themselves. The tests cover type detection by content, the clean-up of fields when a sound's
 * trigger changes, and the removal of old pictures, for which a virtual clock stands in for a day
 * of waiting.
 */
import { expect, test } from 'vitest';
import { DAY_MS } from '#shared/clock.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { startForTest } from '../testing/start.ts';

/**
 * The first four bytes are the start of the PNG signature; the rest is filler.
 */
const PNG = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 1, 2, 3]);
/**
 * Twelve bytes: the RIFF mark, four in place of the size, and the WAVE mark.
 */
const WAV = new Uint8Array(Buffer.from('RIFF....WAVE'));

function form(bytes: Uint8Array<ArrayBuffer>, name: string): FormData {
  const data = new FormData();
  data.append('file', new File([bytes], name));
  return data;
}

test('an uploaded sound can be played from any page, until it is deleted', async () => {
  const { call } = await startForTest();
  const { upload } = (await call('POST /audio/upload', form(WAV, 'Große Glocke.wav'))).data;
  expect(upload).toMatchObject({ originalName: 'Große Glocke.wav', sizeBytes: WAV.length });
  const played = await fetch(upload.url);
  expect(new Uint8Array(await played.arrayBuffer())).toEqual(WAV);
  expect(played.headers.get('content-type')).toBe('audio/wav');
  expect(played.headers.get('access-control-allow-origin')).toBe('*');
  await call(`DELETE /audio/${upload.id}`);
  expect((await fetch(upload.url)).status).toBe(404);
});

test('a file is judged by its content', async () => {
  const { call } = await startForTest();
  // The name claims an MP3, while the bytes are a PNG.
  const answer = await call('POST /audio/upload', form(PNG, 'sound.mp3'));
  expect(answer).toMatchObject({ status: 415, error: { code: 'INVALID_TYPE' } });
});

test('a gift-size sound needs a range, and every other sound loses it', async () => {
  const { call } = await startForTest();
  const sound = { audioUploadId: 'bell', trigger: 'gift_value', minCoins: 500 };
  // The range is upside down: from 500 to 100 coins.
  const refused = await call('POST /soundboard-mappings', { ...sound, maxCoins: 100 });
  expect(refused.error.code).toBe('VALIDATION_ERROR');
  const { mapping } = (await call('POST /soundboard-mappings', sound)).data;
  // Leaving gift_value must clear minCoins, and a null volume must fall back to 1. The sound
  // itself isn't sent and has to survive.
  const change = { trigger: 'follower', volume: null };
  const changed = (await call(`PATCH /soundboard-mappings/${mapping.id}`, change)).data.mapping;
  expect(changed).toMatchObject({ trigger: 'follower', minCoins: null, volume: 1, audioUploadId: 'bell' });
});

test('pictures that no scare shows go after a day', async () => {
  const clock = virtualClock();
  const { call } = await startForTest({ clock });
  const picture = async () => (await call('POST /jumpscare-media', form(PNG, 'ghost.png'))).data.url;
  const [shown, left] = [await picture(), await picture()];
  const scare = { trigger: 'follower', mediaUrl: shown };
  expect((await call('POST /jumpscare-mappings', scare)).data.mapping.mediaUrl).toBe(shown);
  await clock.advance(DAY_MS - 1000);
  // Old pictures are looked for only when another scare picture arrives, so this upload sets off
  // the check. One second short of a day, the unused picture must still be there.
  await picture();
  expect((await fetch(left)).status).toBe(200);
  // The first two pictures are now a day and one second old. Only the one without a scare may go.
  await clock.advance(2000);
  await picture();
  expect((await fetch(left)).status).toBe(404);
  expect((await fetch(shown)).status).toBe(200);
});
