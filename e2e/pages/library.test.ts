/*
 * Goes through the game library: searching, opening a game's page, adding it and making it live.
 * Each test starts from `libraryDesk`, which ends on the library with its list loaded. Requests
 * are refused at chosen points, and the same page must then let the user try again without
 * starting over. Accessibility is checked in several states on the way, the error state included.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { pressAgain } from '../harness/press-again.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const SEARCH = '[aria-label="Search games and collections"]';
/**
 * Refuses a single request for each `fault` call that uses it, so the next attempt goes through.
 */
const REFUSED = { code: 'FORBIDDEN', status: 403, times: 1 };

/**
 * Takes the same options as `liveDesk` and returns its desk with two shortcuts. `click` goes
 * through a locator, which waits for the element, so callers needn't wait first.
 */
async function libraryDesk(options?: Parameters<typeof liveDesk>[0]) {
  const desk = await liveDesk(options);
  const { page } = desk.screen;
  await page.setViewport({ width: 1536, height: 960 });
  await page.locator('nav ::-p-text(Library)').click();
  await desk.screen.sees('All games');
  return { ...desk, page, click: (selector: string) => page.locator(selector).click() };
}

test('a game is found, added and made the live game in mid-stream', async () => {
  const { screen, page, control, click, goLive, ask } = await libraryDesk();
  expect(await axeFindings(page)).toEqual([]);
  // The stream is started with another game, so making Salt live later has to switch a running
  // session.
  await goLive('game-skyward-isles');

  await page.type(SEARCH, 'wrong numbers');
  await screen.sees('Search results');
  await click('article[aria-label^="Salt"] button');
  control.fault('POST /api/user-games', REFUSED);
  await click('dialog button::-p-text(Add to Library)');
  await page.waitForSelector('dialog [role=alert]');
  expect(await axeFindings(page)).toEqual([]);
  // The alert must leave the button usable, since the second press is the one that adds the game.
  await click('dialog button::-p-text(Add to Library)');
  control.fault('POST /api/sessions/*/game', REFUSED);
  await page.setViewport({ width: 1100, height: 720 });
  await pressAgain(page, 'dialog button::-p-text(Make live)');
  // Asks the app for its live status, because a label on the page could change without the session
  // having switched.
  await expect.poll(() => ask('getLiveStatus')).toMatchObject({ data: { gameId: 'game-salt-and-signal' } });

  await page.keyboard.press('Escape');
  // Closing the dialog has to return the focus to the card it was opened from.
  await page.waitForSelector('article[aria-label^="Salt"] button:focus');
  await screen.press('Clear filters');
  await page.waitForSelector('[aria-label="Your games"] article[aria-label^="Salt"]:first-child');
});

test('a game outside the library shows every event once, in whole rows, and an add ends on its own page', async () => {
  const { screen, page, control, click } = await libraryDesk({
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.userGames = account.userGames.filter(({ gameId }) => gameId !== 'game-infinite-pizza');
      }),
  });
  // Has no limit on the number of refusals, so the events stay unavailable until `lift`. Adding
  // the game must be offered all the same.
  const lift = control.fault('GET /api/games/game-infinite-pizza/commands', {
    code: 'FORBIDDEN',
    status: 403,
  });
  await page.type(SEARCH, 'infinite pizza');
  await screen.sees('Search results');
  await click('article[aria-label="Infinite Pizza"] ::-p-text(View)');
  await screen.sees("Couldn't load the events");
  await screen.sees('Add to Library');
  lift();
  await screen.press('Try again');
  await screen.sees('Highlights');

  const { shown, total, cut } = await page.$eval('[aria-label="Events"]', async (panel) => {
    // Fonts change the height of the rows, and so how many fit on a page; counting waits for them
    // and for two more frames.
    await document.fonts.ready;
    const frame = () => new Promise(requestAnimationFrame);
    await frame().then(frame);
    const next = panel.querySelector('[aria-label="Next"]') as HTMLElement;
    // The total comes from the hidden list, and the visible grid is counted page by page against
    // it.
    const found = { shown: 0, total: panel.querySelectorAll('ul[aria-hidden] li').length, cut: 0 };
    // Each page is counted before "Next" is checked, so the last one is included. The frame after
    // each click gives the grid time to change; without it a page could be counted twice.
    for (let isLast = false; !isLast; await frame()) {
      const grid = panel.querySelector('ul:not([aria-hidden])') as HTMLElement;
      found.shown += grid.children.length;
      // Adds one for each page whose content is more than a pixel taller than its box, meaning
      // that a row is cut off.
      found.cut += Number(grid.scrollHeight > grid.clientHeight + 1);
      isLast = next.ariaDisabled === 'true';
      next.click();
    }
    return found;
  });
  // Guards the next check, which an empty panel would pass with 0 of 0.
  expect(total).toBeGreaterThan(250);
  expect({ shown, cut }).toEqual({ shown: total, cut: 0 });
  expect(await axeFindings(page)).toEqual([]);

  await screen.press('Add to Library');
  // The offer to add has to vanish before the game's own page is checked.
  await until('the own page of the game', async () => !(await screen.text()).includes('Add to your library'));
  await screen.sees('Gift events');
});
