/*
 * Follows stream overlays from the editor to the stream page, and compares what the page shows
 * with what is stored. overlaysPage supplies the editor's actions and reads the stored overlays; a
 * broadcaster opens the copied links. The tests cover designing a first overlay, a goal that runs
 * a game event, edits that meet held or refused requests, and the older likes bar. Requests are
 * held or made to fail on purpose, so the order of release and edit matters in the third test.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { axeFindings } from '../harness/axe.ts';
import { clipboard } from '../harness/clipboard.ts';
import { heardSounds } from '../harness/heard-sounds.ts';
import { openKitSection } from '../harness/kit-page.ts';
import { overlaysPage } from '../harness/overlays-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const GAME = 'game-skyward-isles';
/**
 * Saving and then reaching the stream takes longer than the short default wait of expect.poll.
 */
const SLOWLY = { timeout: 20_000 };

test('a first overlay is made, designed and put on stream by a link that can be replaced', async () => {
  const desk = await liveDesk({
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        // With no overlays left, the one added below is the first in the store, where stored()[0]
        // looks for it.
        account.streamOverlays = [];
      }),
  });
  const { screen } = desk;
  const { page, use, button, confirm, overwrite, saved, stored } = await overlaysPage(desk);
  await use('[aria-label="Add a Like goal"]');
  await button('Copy link');
  await screen.sees('Link copied');
  const oldLink = await clipboard(screen);
  await page.keyboard.press('Escape');
  const source = await (await startBroadcaster()).open(oldLink);
  await source.sees('0 / 1,000 - Likes');
  // Measures the bar as a percentage of its frame, so that a scaled preview and the full stream
  // page can be compared. In the preview the frame is the nearest hidden ancestor, on stream the
  // whole document. A bar of 180 pixels in a frame of 500 gives 36.
  const shareOfSource = (bar: Element) => {
    const frame = bar.closest('[aria-hidden]') ?? document.documentElement;
    return Math.round((100 * bar.getBoundingClientRect().width) / frame.getBoundingClientRect().width);
  };
  for (const size of ['s', 'xl']) {
    await use(`input[value=${size}]`);
    const onStream = () => source.page.$eval('.kvrlg', shareOfSource);
    await expect.poll(onStream, SLOWLY).toBe(size === 's' ? 36 : 90);
    expect(await page.$eval('main .kvrlg:not(.is-mini)', shareOfSource)).toBe(await onStream());
  }

  await use('input[value=card]');
  await button('Words');
  await overwrite('Words', 'Road ');
  // The store holds the words without the space at the end, but the field has to keep it: the
  // typing that follows must give "Road to 10K", not "Roadto 10K".
  await expect.poll(() => stored()[0]?.style.template, SLOWLY).toBe('Road');
  await saved();
  await page.keyboard.type('to 10K');
  // One step left per character, six in all, puts the caret in front of "to".
  for (const _ of 'to 10K') await page.keyboard.press('ArrowLeft');
  await button('percent');
  await page.keyboard.down('Control');
  // Takes back the inserted percentage, so the stream shows "Road to 10K" again.
  await page.keyboard.press('KeyZ');
  await page.keyboard.up('Control');
  await source.sees('Road to 10K');
  await button('percent');
  // Typed straight after the insertion, so this also proves that the caret was left behind the new
  // piece.
  await page.keyboard.type('up ');
  await source.sees('Road 0% up to 10K');
  await source.sees('1,000 to go');
  await overwrite('Words', '{');
  // Leaves the field empty, and with no words of its own the overlay returns to its default text.
  await page.keyboard.press('Backspace');
  await source.sees('0 / 1,000 - Likes');

  await use('main header [role=switch]');
  await screen.sees("This overlay is off, so it's hidden on stream.");
  await expect.poll(source.text, SLOWLY).toBe('');

  await confirm('new link');
  await screen.sees("It's copied.");
  const link = await clipboard(screen);
  // Making a new link has to end the old one at once, while the new one answers.
  expect([(await fetch(oldLink)).ok, (await fetch(link)).ok]).toEqual([false, true]);
  // The last part of the link mustn't stand in the page's markup; the streamer gets it by copying.
  expect(await page.content()).not.toContain(link.split('/').at(-1));

  await use('[aria-label="New overlay"]');
  await use('dialog [data-group=featured] button:last-child');
  await page.waitForSelector('section[aria-label="Like goal 2"]');
  expect(await axeFindings(page)).toEqual([]);
});

test('a game’s goal runs its event on stream, and a test alert only plays here', async () => {
  const desk = await liveDesk();
  const { screen, control, goLive, ran } = desk;
  const { page, use, button, select, showSettings, overwrite, focused, storedOf } = await overlaysPage(desk);
  const heard = await heardSounds(page);
  await select('Follower alert');
  await button('Play a test alert');
  await expect.poll(heard).toMatchObject([{ name: 'Bell.wav', volume: 0.8 }]);

  await select('Coin goal');
  await showSettings();
  await button('Give it its own goal');
  await overwrite('Goal', '5\n');
  await use('[role=tabpanel] [role=switch]');
  await overwrite('Search events', 'whale');
  await button('Call the sky whale');
  await button('Change');
  await page.waitForSelector('[role=dialog] input:focus');
  await page.keyboard.press('Escape');
  // Closing the picker without a choice has to give the focus back to the button that opened it.
  await expect.poll(focused).toBe('Change');
  await overwrite('How many times it runs', '2\n');
  await expect
    .poll(() => storedOf('coin_goal')?.games, SLOWLY)
    .toMatchObject([{ config: { goal: 5, event: { times: 2 } } }]);

  await goLive(GAME);
  await screen.modConnected();
  await screen.sees('Live numbers · Skyward Isles goal');
  // The wait starts before the gift is sent, because the glow may be over by the time the gift has
  // been handled.
  const celebration = page.waitForSelector('.is-celebrate-glow');
  control.relay.gift('Rose', { count: 6 });
  await celebration;
  // Six coins pass the goal of 5, the next goal is 10, and 4 are missing.
  await screen.sees('4 more coins to 10');
  // The goal was reached once, but its event is set to run 2 times.
  await expect.poll(() => ran(GAME).filter((code) => code === 'spawn_whale').length, SLOWLY).toBe(2);

  await desk.ask('switchLiveGame', { gameId: 'game-moss-and-mire' });
  await screen.sees('Moss & Mire uses the Other games goal, with no event.');
  // The six coins stay counted after the switch, so 9,994 are missing from the other goal of
  // 10,000.
  await screen.sees('9,994 more coins to 10,000');
});

test('edits outlast late answers and refusals, and what is removed stays removed', async () => {
  const app = await startAppOnLine();
  const { screen, control, hold } = app;
  await screen.logIn();
  const { page, use, button, select, showSettings, overwrite, confirm, saved, storedOf, toasts } =
    await overlaysPage(app);
  const path = '/api/stream-overlays/overlay-like_goal';

  // While this write is held, more edits are made and another overlay is visited. The late answer
  // must not put older values back over them.
  const release = hold(`PATCH ${path}`);
  await use('[aria-label=Aqua]');
  await showSettings();
  await overwrite('Goal', '777\n');
  await select('Top gift');
  await select('Like goal');
  await screen.sees('more likes to 777');
  await use('input[value=arcade]');
  release();
  await saved();
  expect(storedOf('like_goal')).toMatchObject({
    style: { palette: 'aqua', design: 'arcade' },
    games: expect.arrayContaining([{ gameId: GAME, config: expect.objectContaining({ goal: 777 }) }]),
  });

  const recover = control.fault('PATCH /api/stream-overlays/*', { code: 'DB_ERROR' });
  await use('[aria-label=Lime]');
  await screen.sees('Couldn’t save');
  await select('Top gift');
  // Leaving the overlay with an unsaved edit has to tell the streamer once, not once for each
  // attempt.
  await expect.poll(toasts, SLOWLY).toEqual([expect.stringContaining('Couldn’t save')]);
  recover();
  await select('Like goal');
  // The palette isn't picked again: the refused edit was kept and goes out now.
  await expect.poll(() => storedOf('like_goal')?.style.palette, SLOWLY).toBe('lime');

  await showSettings();
  // The goal for other games is edited while the removal is still held, so its answer arrives
  // after the newer edit.
  const releaseRemoval = hold(`DELETE ${path}/games/${GAME}`);
  await button('Use Other games instead');
  await overwrite('Goal', '888\n');
  await select('Top gift');
  releaseRemoval();
  await screen.sees('Like goal · 1 game');

  // The list is read again after a refused write.
  const releaseRead = hold('GET /api/stream-overlays');
  control.fault('PATCH /api/stream-overlays/*', { code: 'DB_ERROR', times: 1 });
  await use('[aria-label=Grape]');
  await page.waitForSelector('main [data-status=error]');
  await use('[aria-label=Gold]');
  await confirm('delete');
  await page.waitForSelector('section[aria-label="Like goal"]');
  // The list read is released after the deletion and further edits. It must bring back neither the
  // deleted overlay nor the older palette.
  releaseRead();
  await use('[aria-label=Sunset]');
  await saved();
  expect(await page.$('aside b[title="Top gift"]')).toBeNull();
  expect(storedOf('top_gift')).toBeUndefined();
  expect(storedOf('like_goal')?.games).toMatchObject([{ gameId: 'game-moss-and-mire' }]);
});

test('the older bar changes on its stream page, fills with likes and celebrates', async () => {
  const desk = await liveDesk();
  const { screen, control, ask, goLive } = desk;
  const link = await ask('getOverlayObsUrl', 'classic-1');
  if (!link.ok) throw new Error(link.message);
  const source = await (await startBroadcaster()).open(link.data.obsUrl);
  await source.sees('0 / 2000 likes');

  await goLive(GAME);
  await openKitSection(screen, 'likes-goal');
  await screen.page.locator('::-p-aria([name="Text"][role="textbox"])').fill('{current} of {target}');
  await source.sees('0 of 2000');
  // The total of the room is what moves the bar; the count of 5 stays the same in each message.
  const like = (roomTotal: number) => control.relay.send('like', { likeCount: 5, roomTotal, user: null });
  like(400);
  await source.sees('400 of 2000');
  const celebration = source.page.waitForSelector('[data-celebration=pulse]');
  like(2100);
  await celebration;
  // 2100 likes pass the goal of 2000, and the next goal is 3000.
  await source.sees('2100 of 3000');

  await source.page.reload();
  await source.sees('2100 of 3000');
  // A source that starts with the goal already passed must not celebrate it again.
  expect(await source.page.$('[data-celebration]')).toBeNull();
});
