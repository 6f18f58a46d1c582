/*
 * Drives the ticket picture store with real files in a temporary folder and a fake upload service.
 * The helper writes files of given sizes and makes the dialog return them in that order. One test
 * covers how a selection is sorted into taken, rejected and surplus; the other how long a token
 * stays usable.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { TICKET_IMAGE_MAX_BYTES } from '#shared/app/media-files.ts';
import { uploadsForTest } from './testing/upload-server.ts';

const LIMIT = TICKET_IMAGE_MAX_BYTES;

async function pickerFor(files: Record<string, number>) {
  const folder = await temporaryFolder();
  const { uploads, desk, received } = await uploadsForTest();
  for (const [name, size] of Object.entries(files)) await writeFile(join(folder, name), Buffer.alloc(size));
  desk.choice = Object.keys(files).map((name) => join(folder, name));
  return { images: uploads.ticketImages, desk, received, folder };
}

test('pictures that fit are taken, and the others are named or counted', async () => {
  const { images, desk, folder } = await pickerFor({
    'a.png': LIMIT,
    'b.bmp': 1,
    'c.png': LIMIT + 1,
    'd.GIF': 1024 * 1024,
    'e.png': 1,
    'f.png': 1,
  });
  // This path was never written to disk. It comes last, after the limit is reached, and is still
  // reported as unreadable and not merely counted.
  desk.choice.push(join(folder, 'gone.png'));
  // A room of 2.9 is rounded down to 2: a.png and d.GIF are taken, e.png and f.png are counted as
  // over the limit.
  const pick = await images.pick(2.9);
  expect(pick).toMatchObject({
    data: {
      images: [
        // Too large for a preview of its own, and no picture to make a small one of.
        { fileName: 'a.png', contentType: 'image/png', fileSize: LIMIT, thumbnail: null },
        { fileName: 'd.GIF', thumbnail: expect.stringMatching(/^data:image\/gif;base64,AAAA/) },
      ],
      rejected: [
        { fileName: 'b.bmp', reason: 'bad-type' },
        { fileName: 'c.png', reason: 'too-large' },
        { fileName: 'gone.png', reason: 'unreadable' },
      ],
      overLimit: 2,
    },
  });
  // Rounded down to 0, so there is no room at all.
  expect(await images.pick(0.9)).toMatchObject({ code: 'LIMIT_REACHED' });
});

test('a picture can be sent until it has arrived or 25 newer ones are chosen', async () => {
  const { images, desk } = await pickerFor({ 'a.png': 1 });
  const pickOne = async () => {
    const pick = await images.pick(1);
    return (pick.ok && pick.data.images[0]?.token) || '';
  };
  const [oldest, token] = [await pickOne(), await pickOne()];
  const { answer } = desk;
  desk.answer = '{"ok":false}';
  // A refused upload keeps the token, which the successful retry with the same token shows.
  expect(await images.upload('t', token)).toMatchObject({ code: 'UPLOAD_FAILED' });
  desk.answer = answer;
  expect(await images.upload('t', token)).toMatchObject({ ok: true });
  expect(await images.upload('t', token)).toMatchObject({ code: 'NOT_FOUND' });

  // The sent picture has left the store, so one is remembered here. 24 more fill it to 25, and the
  // last one pushes out the oldest.
  for (let more = 0; more < 25; more++) await pickOne();
  expect(await images.upload('t', oldest)).toMatchObject({ code: 'NOT_FOUND' });
});
