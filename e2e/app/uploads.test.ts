/*
 * Sends pictures from the file dialog to a support ticket over a throttled line and compares what
 * the service stored with the originals. The page handles tokens and thumbnails, while the files
 * are read outside it when an upload is asked for. The last part removes a file between those two
 * steps to see the error.
 */
import { randomBytes } from 'node:crypto';
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { avatarPng } from '#local-service/art/png.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';

const KB = 1024;

test('a ticket gets its pictures byte for byte over a slow line', async () => {
  const app = await startAppOnLine({ bytesPerSecond: 400 * KB });
  const { screen, userData } = app;
  const { page } = screen;
  await screen.logIn();
  await screen.sees('Skyward Isles');

  const folder = join(userData, 'shots');
  await mkdir(folder);
  // The random bytes behind each image make the file at least 600 KB, so at 400 KB per second one
  // upload takes about a second and a half or more. They also make the files differ, so swapped
  // contents would be noticed.
  const pictures = new Map(
    ['a.png', 'b.PNG', 'c.png'].map((name) => [
      name,
      Buffer.concat([avatarPng(name), randomBytes(600 * KB)]),
    ]),
  );
  for (const [name, bytes] of pictures) await writeFile(join(folder, name), bytes);

  // Left without `await`, because the call is answered only after the dialog it opens has been
  // dealt with.
  const picking = page.evaluate(() => window.api.pickTicketImages(2));
  await chooseFiles(screen, 'Select Image', folder, [...pictures.keys()]);
  const pick = await picking;
  if (!pick.ok) throw new Error(pick.message);
  // Three files are chosen with a limit of 2, so the first two are kept and one is counted as over
  // the limit.
  expect(pick.data).toMatchObject({ images: [{ fileName: 'a.png' }, { fileName: 'b.PNG' }], overLimit: 1 });
  expect(pick.data.images[0]?.thumbnail).toMatch(/^data:image\/jpeg;base64,/);

  const tokens = pick.data.images.map(({ token }) => token);
  const sent = await page.evaluate(async (tokens) => {
    const ticket = await window.api.createTicket({ subject: 'No sound', body: 'Since today.' });
    if (!ticket.ok) throw new Error(ticket.message);
    const { id } = ticket.data;
    // Uploaded one after the other, which gives the attachments the order checked below.
    for (const token of tokens) await window.api.uploadPickedTicketImage(id, token);
    return window.api.getTicket(id);
  }, tokens);
  if (!sent.ok) throw new Error(sent.message);
  const attachments = sent.data.messages?.flatMap((message) => message.attachments ?? []) ?? [];
  expect(attachments.map(({ fileName }) => fileName)).toEqual(['a.png', 'b.PNG']);
  for (const { fileName, fileUrl } of attachments) {
    const stored = Buffer.from(await (await fetch(fileUrl)).arrayBuffer());
    // A name without a picture is compared with an empty buffer, so it fails for a stored file
    // that has content.
    expect(stored.equals(pictures.get(fileName) ?? Buffer.alloc(0))).toBe(true);
  }

  const again = page.evaluate(() => window.api.pickTicketImages(1));
  await chooseFiles(screen, 'Select Image', folder, ['c.png']);
  const last = await again;
  // The token was given out while the file existed; the upload has to cope with its absence now.
  // The ticket id is arbitrary, as the error about the file is expected whatever the ticket.
  await rm(join(folder, 'c.png'));
  const token = last.ok ? last.data.images[0]?.token : undefined;
  expect(
    await page.evaluate((token) => window.api.uploadPickedTicketImage('any', token ?? ''), token),
  ).toMatchObject({ code: 'FILE_UNREADABLE', message: 'The file can no longer be read.' });
});
