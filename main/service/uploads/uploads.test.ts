import { truncate, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { uploadsForTest } from './testing/upload-server.ts';
import type { Uploads } from './uploads.ts';

const MIB = 1024 * 1024;

/** A sparse file of this size. */
async function fileOf(name: string, size: number): Promise<string> {
  const path = join(await temporaryFolder(), name);
  await writeFile(path, '');
  await truncate(path, size);
  return path;
}

test.each<[string, (uploads: Uploads) => Promise<unknown>, string, string, [string, string][]]>([
  [
    'LOGO.JPG',
    (uploads) => uploads.pickMediaImage('banners'),
    '/api/media-upload',
    'image/jpeg',
    [['bucket', 'banners']],
  ],
  ['face.png', (uploads) => uploads.pickJumpscareImage(), '/api/jumpscare-media', 'image/png', []],
  ['horn.wav', (uploads) => uploads.pickSound(), '/api/audio/upload', 'audio/wav', []],
  ['horn.flac', (uploads) => uploads.pickSound(), '/api/audio/upload', 'audio/mpeg', []],
  ['a.webp', (uploads) => uploads.pickTicketImage('t 1'), '/api/tickets/t%201/attachments', 'image/webp', []],
])('%s is sent as what it is', async (name, send, path, type, more) => {
  const { uploads, received, desk } = await uploadsForTest();
  desk.choice = [await fileOf(name, 10)];
  expect(await send(uploads)).toMatchObject({ ok: true });
  expect(received).toMatchObject([{ path, parts: [['file', [name, type, 10]], ...more] }]);
  expect(received[0]?.headers).toHaveProperty('x-request-id');
  expect(received[0]?.headers).not.toHaveProperty('x-app-version');
});

test.each<[string, string, (uploads: Uploads) => Promise<unknown>]>([
  ['picture', 'large.png', (uploads) => uploads.pickJumpscareImage()],
  ['sound', 'large.wav', (uploads) => uploads.pickSound()],
])(
  'a %s may have 20 MB and not a byte more',
  async (_, name, pick) => {
    const { uploads, received, desk } = await uploadsForTest();
    desk.choice = [await fileOf(name, 20 * MIB + 1)];
    expect(await pick(uploads)).toMatchObject({
      code: 'FILE_TOO_LARGE',
      message: 'File must be under 20 MB.',
    });
    expect(received).toEqual([]);
    await truncate(desk.choice[0] as string, 20 * MIB);
    expect(await pick(uploads)).toMatchObject({ ok: true });
  },
  60_000,
);

test.each([
  ['{"ok":false,"error":{"code":"LIMIT_REACHED","message":""}}', 'LIMIT_REACHED', 'Upload failed.'],
  ['{"ok":true}', 'UPLOAD_FAILED', 'Upload failed.'],
  ['<h1>502</h1>', 'NETWORK_ERROR', expect.stringContaining('SyntaxError')],
])('the service answers %s', async (answer, code, message) => {
  const { uploads, desk } = await uploadsForTest();
  Object.assign(desk, { answer, choice: [await fileOf('a.png', 1)] });
  expect(await uploads.pickMediaImage('media')).toEqual({ ok: false, code, message });
  expect(uploads.isBusy()).toBe(false);
});

test('no choice, and a file that has gone, send nothing', async () => {
  const { uploads, received, desk } = await uploadsForTest();
  expect(await uploads.pickSound()).toMatchObject({ code: 'CANCELLED' });
  desk.choice = [join(await temporaryFolder(), 'gone.mp3')];
  expect(await uploads.pickSound()).toMatchObject({ code: 'FILE_UNREADABLE' });
  expect(received).toEqual([]);
});

test('a dropped sound goes by its name, without its folders', async () => {
  const { uploads, received } = await uploadsForTest();
  const bytes = new Uint8Array([1, 2]);
  await uploads.sendSound({ bytes, fileName: 'C:\\Sounds\\Horn.MP3' });
  expect(received[0]?.parts).toEqual([['file', ['Horn.MP3', 'audio/mpeg', 2]]]);
  const refused = [undefined, { fileName: 'a.mp3', bytes: [1] }, { fileName: 'mp3', bytes }, { bytes }];
  for (const sound of refused) {
    expect(await uploads.sendSound(sound)).toMatchObject({ code: 'VALIDATION_ERROR' });
  }
  expect(received).toHaveLength(1);
});
