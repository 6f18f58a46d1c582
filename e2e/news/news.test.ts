/*
 * Drives the news page through reading, searching, adding games and failing requests. newsDesk
 * signs in, fixes the window size and opens the page, and the tests then work with the combined
 * helpers of the desk and the news page. The expected counts come from the seeded posts and
 * changelogs and from the window size. Faults set on the control stand in for slow, refused or
 * hanging answers, and the function that a fault returns lifts it again.
 */
import { expect, test } from 'vitest';
import { changelogs } from '#local-service/seed/changelogs.ts';
import { newsPosts } from '#local-service/seed/news.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { BOARD, CONTEXT, INDEX, newsPage, TEAM_LANE } from '../harness/news-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const DOT = 'main [title="New since your last visit"]';
const STATUS = 'main h1 + p';
const ONLY_MINE = 'main [role=switch]';

/**
 * The size is set before the news open because it decides how much fits on a page: the board shows
 * 1–5 of 18 at 1536 by 960, but 1–3 at 1100 by 720.
 */
async function newsDesk(width: number, height: number, options?: Parameters<typeof liveDesk>[0]) {
  const desk = await liveDesk(options);
  const { page } = desk.screen;
  await page.setViewport({ width, height });
  const news = newsPage(desk.screen);
  await news.open();
  return { ...desk, ...news, page };
}

test('only what came since the last visit is new, and a visit counts once the news have loaded', async () => {
  const { control, texts, shows, quit, reopen } = await newsDesk(1536, 960);
  await shows(STATUS, 'new since your last visit');
  expect((await texts(DOT)).length).toBeGreaterThan(8);
  await quit();

  // Published now, after the visit that has just ended, so it is the one post that may count as
  // new.
  const post = { id: 'late', title: 'Just in', body: 'Short.', publishedAt: new Date().toISOString() };
  control.fault('GET /api/news', { data: { news: [post, ...newsPosts(Date.now())] } });
  // While it stands, this later fault wins over the one above for the same path. Once it is
  // lifted, the answer with the late post comes through.
  const recover = control.fault('GET /api/news', { code: 'FORBIDDEN' });
  const next = await reopen();
  await next.page.setViewport({ width: 1536, height: 960 });
  const news = newsPage(next);
  await news.open();
  await news.shows(STATUS, "Couldn't load news and updates");
  await news.shows(TEAM_LANE, "Couldn't load news Something went wrong on our side. Kelvori app");
  await news.shows(BOARD, 'Skyward Isles');
  recover();
  await next.page.reload();
  await news.open();
  // The late post is older than the failed visit. Had that visit counted, the status would find
  // nothing new here.
  await news.shows(STATUS, '1 new since your last visit');
  expect(await news.texts(DOT)).toHaveLength(1);
  // A one-line post is no reason to hide releases.
  expect((await news.texts(`${TEAM_LANE} ol > li`)).length).toBeGreaterThan(1);

  await next.press('Mark all read');
  await news.shows(STATUS, "You're all caught up nothing new since your last visit");
  expect(await news.texts(DOT)).toEqual([]);
});

test('months, the filter and the search find their way through the updates', async () => {
  const { screen, page, click, texts, shows, search, read, cutOff } = await newsDesk(1536, 960);
  // Cuts the count off the end of the label, so that "May 4" becomes "May" and the month can be
  // compared while the filter changes its count.
  const activeMonth = async () => (await texts(`${BOARD} [aria-current]`)).join().replace(/ \d+$/, '');
  await shows(BOARD, '1–5 of 18');
  expect(await cutOff()).toEqual([]);
  expect(await axeFindings(page)).toEqual([]);

  await screen.press('Earlier');
  // A missing date that is read as zero would turn up as 1970.
  expect((await texts('[role=menuitem]')).join()).not.toContain('1970');
  await click('[role=menuitem]:last-child');
  await shows(BOARD, '17–18 of 18');
  const oldest = await activeMonth();
  await click(ONLY_MINE);
  await shows(BOARD, `None of your games updated in ${oldest}`);
  await click(`${BOARD} h3 ~ div > button:last-child`);
  await shows(BOARD, 'GTA V Legacy');
  const month = await activeMonth();
  await click(ONLY_MINE);
  await shows(BOARD, '16–18 of 18');
  // Turning the filter off brings back the other games' updates and moves the page numbers, but
  // the reader has to stay in the same month.
  expect(await activeMonth()).toBe(month);

  // The queries cover a version with dots, a word in the wrong case, and a bracket that would be
  // an error if it were used as a regular expression.
  for (const [query, hit] of [
    ['v2.4.0', 'v2.4.0'],
    ['FOGHORN', 'foghorn'],
    ['(', '('],
  ] as const) {
    await search(query);
    expect(await texts(`${BOARD} mark`)).toContain(hit);
  }
  await read('timetable');
  await shows(CONTEXT, 'Ember Station In your library');
  // Hits in the notes are painted through the CSS highlight registry and leave no mark elements to
  // look for. The size is undefined until the highlight is registered, so the wait goes on.
  await until('the hit in the notes', () => page.evaluate(() => CSS.highlights.get('news-hit')?.size));
  expect(await axeFindings(page)).toEqual([]);
  await click('header button[aria-label^="Account"]');
  // The first Escape may close only the account menu. The reader must still be open afterwards,
  // and the second Escape leads back to the results.
  await page.keyboard.press('Escape');
  await page.waitForSelector('[role=menu]', { hidden: true });
  expect(await page.$(CONTEXT)).not.toBeNull();
  await page.keyboard.press('Escape');
  await shows(BOARD, 'Results for “timetable”');

  await read('paper pilots');
  const seen = new Set<string>();
  const titles = () => page.$$eval(`${INDEX} li button`, (rows) => rows.map(({ title }) => title));
  // Turns pages until the button is disabled and notes titles after each click, not before the
  // first. The index therefore has to open past its newest page: "Newer" then reaches the start
  // and "Older" walks through the rest. The set drops titles that are met twice.
  const turn = async (label: string) => {
    while (await page.$(`${INDEX} [aria-label=${label}]:not([aria-disabled])`)) {
      await page.click(`${INDEX} [aria-label=${label}]`);
      for (const title of await titles()) seen.add(title);
    }
  };
  await turn('Newer');
  await turn('Older');
  await shows(INDEX, `–${seen.size} of ${seen.size}`);
  expect((await texts(INDEX)).join()).not.toMatch(/1970|· (Kelvori|Moon|\d+–)/);
});

test('of quick presses on "Older" each goes one further', async () => {
  const { page, read } = await newsDesk(1536, 960);
  await read('v2.4.1');
  const titles = await page.$$eval(`${INDEX} li button`, (rows) => rows.map(({ title }) => title));
  const open = await page.$eval(`${INDEX} [aria-current]`, (row) => (row as HTMLElement).title);
  // Three clicks in a row must not all start from the same update. If the open row has index 2,
  // the row with index 5 has to be current afterwards, so the list needs three more rows below the
  // open one.
  await page.locator('main [title^="Older: "]').click({ count: 3 });
  await page.waitForSelector(`${INDEX} [title="${titles[titles.indexOf(open) + 3]}"][aria-current]`);
});

test('in the smallest window everything can be read to its last word', async () => {
  const { page, texts, shows, read, cutOff } = await newsDesk(1100, 720);
  await shows(`${TEAM_LANE} p`, 'Race a tiny submarine');
  const shownReleases = (await texts(`${TEAM_LANE} ol > li`)).length;
  // The seed holds 45 releases, so with 4 of them shown the line has to say "41 older releases".
  await shows(TEAM_LANE, `${45 - shownReleases} older releases`);
  await shows(BOARD, '1–3 of 18');
  expect(await cutOff()).toEqual([]);

  /** Whether nothing clips or covers the end of the element that holds this text. */
  const isInSight = (text: string) =>
    page.$eval(`main article ::-p-text(${text})`, (element) => {
      // The last rectangle is the last line of a wrapped text. A point 4 pixels inside its lower
      // left corner is tested: if something covers or clips it, the browser finds another element
      // there, or none.
      const { left, bottom } = [...element.getClientRects()].at(-1) ?? element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(left + 4, bottom - 4));
    });
  async function pressUntilSeen(key: 'End' | 'ArrowRight', text: string): Promise<void> {
    await shows('main article', text);
    // The text has to start out of sight, or the key presses would prove nothing.
    expect(await isInSight(text)).toBe(false);
    // Each try presses the key once more and then looks again, so a text several columns away is
    // reached too.
    await until(`"${text}" in sight`, () => page.keyboard.press(key).then(() => isInSight(text)));
    expect(await cutOff()).toEqual([]);
  }

  await read('plan your first');
  await page.focus('main article section[tabindex]');
  await pressUntilSeen('End', 'It will be a long stream.');
  await read('salt');
  await pressUntilSeen('ArrowRight', 'Thank you for keeping the light on.');
  await shows('main article footer', 'Back to page 1');
  await page.focus('[aria-label="In this update"]');
  // The last entry is taken from the seed, so the test still reads to the end when the entries
  // change.
  const { entries = [] } = changelogs(0).find(({ id }) => id === 'salt-and-signal-2.0.0') ?? {};
  await pressUntilSeen('End', entries.at(-1)?.text ?? '');
  await read('v0.40.0');
  await pressUntilSeen('ArrowRight', '60');
});

test('two slow adds go out once each, and a refused one can be tried again', async () => {
  const { screen, control, page, click, shows } = await newsDesk(1536, 960);
  const addButton = (name: string) => `main [aria-label^="Add ${name}"]`;
  const adds = () =>
    control.requests.filter(({ method, path }) => method === 'POST' && path.endsWith('/user-games'));
  await shows(BOARD, 'Paper Pilots');
  // Reading the library again never gets an answer here, so the cards have to change on the
  // strength of the adds alone.
  control.fault('GET /api/user-games', { hang: true });
  control.fault('POST /api/user-games', { delayMs: 3000, times: 1 });
  await click(addButton('Paper'));
  // The second add may start only when the first is on its way, so that the two overlap during the
  // 3000 ms delay.
  await until('the first request', () => adds().length === 1);
  await click(addButton('Kiln'));
  await page.waitForSelector(addButton('Kiln'), { hidden: true });
  // While its request runs, the first game has no enabled button, so it can't be sent twice.
  expect(await page.$(`${addButton('Paper')}:enabled`)).toBeNull();
  await shows('[aria-label="Paper Pilots v1.2.0"] footer', 'Open');
  expect(adds()).toHaveLength(2);

  control.fault('POST /api/user-games', { code: 'FORBIDDEN', times: 1 });
  await click(addButton('Salt'));
  await screen.sees("Couldn't add Salt & Signal");
  // A refused add has to enable its button again. The retry goes by keyboard.
  await (await page.waitForSelector(`${addButton('Salt')}:enabled`))?.press('Enter');
  await shows(`${BOARD} article[aria-label^=Salt] footer`, 'Open');
});

test('missing release notes leave the posts readable, and "Try again" brings them', async () => {
  // Filled in by prepare, which sets the fault before the news are opened, so the first load of
  // the changelogs already fails.
  let recover = () => {};
  const { screen, control, page, shows } = await newsDesk(1536, 960, {
    prepare({ control }) {
      recover = control.fault('GET /api/changelogs', { code: 'FORBIDDEN' });
    },
  });
  await shows(BOARD, "Couldn't load game updates");
  await shows(TEAM_LANE, "Couldn't load app releases");
  await shows(TEAM_LANE, 'Coral Drift is here');

  await page.setOfflineMode(true);
  await shows(STATUS, "You're offline");
  await shows(BOARD, "Game updates load as soon as you're back online.");
  await shows(TEAM_LANE, "Release notes load when you're back online.");
  await page.setOfflineMode(false);
  // The fault outlasts the time offline, so the message has to change back from "offline" to
  // "couldn't load".
  await shows(BOARD, "Couldn't load game updates");

  recover();
  // The delay keeps the placeholder on the board long enough to be found, and the posts must stay
  // readable meanwhile.
  control.fault('GET /api/changelogs', { delayMs: 1500 });
  await screen.press('Try again');
  await page.waitForSelector(`${BOARD} > [aria-hidden]`);
  await shows(TEAM_LANE, 'Coral Drift is here');
  await shows(BOARD, '1–5 of 18');
  await shows(TEAM_LANE, 'older releases');
});
