/*
 * Looks for texts that fit in English but not in another language. `lookForRoom` prepares the page
 * first, each `look` examines what is shown under a given name, and `found` has to be empty at the
 * end.
 */
import { expect, test } from 'vitest';
import { startApp } from '../harness/app.ts';
import { everyPage } from '../harness/every-page.ts';
import { lookForRoom } from '../harness/room-for-words.ts';

test('at the log-in, every language has the room that English has', async () => {
  const { screen } = await startApp();
  const { found, look } = await lookForRoom(screen.page);
  await screen.sees('Welcome back');
  await look('log-in');
  expect(found).toEqual({});
});

test('on every page, every language has the room that English has', async () => {
  const { page, pages } = await everyPage();
  const { found, look } = await lookForRoom(page);
  for (const [name, open] of Object.entries(pages)) {
    await open();
    await look(name);
  }
  // Compared after the loop, so one failure can show the findings of several pages together.
  expect(found).toEqual({});
});
