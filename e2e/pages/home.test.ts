/*
 * Follows a live stream on the home page and the game console, from gifts and combos to lost
 * connections and failing services. `liveDesk` gives each test a signed-in app, `control.relay`
 * plays the stream, and `control.fault` makes chosen requests fail. What the page says is read
 * through `shows`, and what the game received through `ran`. Edits to the account before the start
 * go into `prepare`; later ones need a reload before the page is checked.
 */
import { describe, expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { practiceDisk } from '../harness/practice-disk.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const ISLES = 'game-skyward-isles';
const HARBOR = 'game-rust-harbor';

/**
 * Returns a reader and not the texts, so that each poll can look again. Runs of white space become
 * one space, which lets an expected text span several lines or elements of a row.
 */
const textsOf =
  ({ page }: Screen, selector: string) =>
  () =>
    page.$$eval(selector, (found) =>
      found.map((element) => (element as HTMLElement).innerText.replace(/\s+/g, ' ')),
    );
/**
 * The texts of all matches are joined before the search, so it is enough if one of them contains
 * the text.
 */
const shows = (screen: Screen, selector: string, text: string) =>
  until(`"${text}" in ${selector}`, async () => (await textsOf(screen, selector)()).join().includes(text));
const FEED = '[aria-label="Activity"] li';

/** The cards that have more in them than they can show. */
const overflowing = ({ page }: Screen) =>
  page.$$eval('[data-fills-window], [data-fills-window] section', (boxes) =>
    boxes
      .filter((box) => box.scrollHeight > box.clientHeight + 1 || box.scrollWidth > box.clientWidth + 1)
      .map((box) => box.ariaLabel),
  );

test('the home page and the console follow one stream from its first combo to its end', async () => {
  const { screen, control, ran } = await liveDesk({
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        // Keeps a single rule, the first one of this game with a gift, and lets it fire twice.
        // With no other rule left, each command can be traced to it.
        const rose = account.mappings.find(({ gameId, giftId }) => gameId === ISLES && giftId);
        account.mappings = rose ? [{ ...rose, recurrence: 2 }] : [];
        account.giftNotices = [];
        control.banner(null);
      }),
  });
  const { page } = screen;
  await screen.press('Go LIVE');
  await screen.modConnected();
  await screen.sees('Waiting for the first gift…');
  // Fifty roses in one combo, at two commands each, give the 100 that the feed, the game and the
  // stream's total must agree on.
  control.relay.gift('Rose', {
    count: 50,
    user: { id: '1', handle: 'tavi', displayName: 'Tavi', avatar: null },
  });
  await shows(screen, FEED, 'tavi sent Rose ×50 Send angry gulls · fired 100×');
  // The combo has to stay one row however often it is updated.
  expect((await textsOf(screen, FEED)()).filter((row) => row.includes('Rose'))).toHaveLength(1);
  await until('100 commands', () => ran(ISLES).length === 100);
  await shows(screen, '[aria-label="This stream"]', 'Events fired 100');
  for (const [width, height] of [
    [1100, 720],
    [1920, 1080],
  ] as const) {
    await page.setViewport({ width, height });
    // `overflowing` allows one pixel for rounding. It is polled because the layout needs a moment
    // after the window changes size.
    await expect.poll(() => overflowing(screen)).toEqual([]);
  }
  expect(await axeFindings(page)).toEqual([]);
  await page.focus('[role=tab][aria-selected=true]');
  await page.keyboard.press('ArrowLeft');
  await screen.sees('Waiting for shares');

  // The fault comes before the cut, so new connection attempts fail too and "Reconnecting" stays
  // up long enough to be checked on both pages.
  const mend = control.fault('/ws/live', { drop: true });
  control.relay.cut();
  await shows(screen, '[aria-label="Live activity"]', 'Reconnecting');
  // A lost connection must not reset the total.
  await shows(screen, '[aria-label="This stream"]', 'Events fired 100');
  await screen.press('Open game page');
  await shows(screen, '[data-console]', 'Reconnecting');
  await shows(screen, FEED, 'fired 100×');
  mend();
  await page.waitForSelector('[data-console=live]');

  control.relay.end({ message: 'Stream ended', retryable: false });
  await shows(screen, '[data-console]', "You're not live");
  // The refusal is set up first, and the press on the console's button then runs into it.
  control.relay.fatal({ message: 'This stream is banned', retryable: false });
  await page.click('[data-console] button');
  await shows(screen, '[data-console]', "Couldn't connect This stream is banned");
});

test('a game that is added in mid-stream gets gifts only once it is made live', async () => {
  const { screen, control, ran, ask, goLive } = await liveDesk();
  const { page } = screen;
  // With no games in the account the page has to ask for one after the reload.
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.userGames = [];
  });
  await page.reload();
  await screen.sees('Which game are you playing?');
  await goLive();
  // Adding doesn't make the game live, so the next rose counts towards the stream's diamonds but
  // goes to no game.
  await ask('addUserGame', ISLES);
  await page.reload();
  await screen.sees('Gifts land here once they go to a game');
  control.relay.gift('Rose');
  await shows(screen, '[aria-label="This stream"]', 'Diamonds this stream 1');

  // `button + button` picks a button that directly follows another. It is pressed by keyboard so
  // that the focus can be checked afterwards.
  await page.focus(`[data-game=${ISLES}] button + button`);
  await page.keyboard.press('Enter');
  await shows(screen, '[data-game]', 'Live Skyward Isles');
  // The focus must land on the game's own element and not get lost when the pressed button goes
  // away.
  expect(await page.evaluate(() => document.activeElement?.ariaLabel)).toBe('Skyward Isles');
  control.relay.gift('Rose');
  await until('the second gift', () => ran(ISLES).includes('spawn_gulls'));
  // The feed shows the newest first: the second rose fired, while the first, sent before the game
  // was live, must not be marked as fired afterwards.
  await expect
    .poll(async () =>
      (await textsOf(screen, FEED)())
        .filter((row) => row.includes('Rose'))
        .map((row) => row.includes('fired')),
    )
    .toEqual([true, false]);
});

test('extras and "Add" stay truthful while the service fails', async () => {
  const { screen, control } = await liveDesk();
  const { page } = screen;
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.userGames = [{ gameId: ISLES }];
  });
  const mendWheel = control.fault('GET /api/mute-wheel', { status: 500 });
  await page.setViewport({ width: 1536, height: 960 });
  await page.reload();
  const extras = '[aria-label="Stream extras"]';
  await shows(screen, extras, 'Mute Wheel Unavailable');
  // While the state is unknown there must be no switch that could pretend to know it.
  expect(await page.$('input[aria-label="Mute Wheel"]')).toBeNull();
  mendWheel();

  // Only one request is refused, so the same button has to work on the second press.
  control.fault('POST /api/user-games', { status: 500, times: 1 });
  await screen.press('Add');
  await screen.sees("Couldn't add Coral Drift");
  await screen.press('Add');
  await shows(screen, '[aria-label="Your games"]', 'Coral Drift');

  // A scare setting counts even when it wasn't saved; a webhook setting doesn't.
  control.fault('PUT /api/*', { status: 500, delayMs: 300 });
  // The delay keeps the switch disabled long enough to be seen; seeing it enabled again then means
  // that the failed save is over.
  control.fault('POST /api/*', { status: 500, delayMs: 300 });
  for (const name of ['Jumpscares', 'Webhooks']) {
    const toggle = `input[aria-label="${name}"]`;
    await (await page.waitForSelector(toggle))?.press('Space');
    await page.waitForSelector(`${toggle}:disabled`);
    await page.waitForSelector(`${toggle}:enabled`);
  }
  await shows(screen, extras, 'Jumpscares Off');
  await shows(screen, extras, 'Webhooks On');
  // The wheel was mended above and the page hasn't been reloaded since, so it has to recover by
  // itself.
  await shows(screen, extras, 'Mute Wheel On');
});

describe.skipIf(process.platform === 'win32')('the live game card', () => {
  test('launches its game and waits for the mod, and another game shows its own state', async () => {
    // The disk must exist before the app starts, because its `env` is handed over at the start.
    const disk = await practiceDisk({
      appId: '2417730',
      folder: 'Rust Harbor',
      files: { 'RustHarbor/Binaries/Win64/RustHarbor-Win64-Shipping.exe': 'program' },
    });
    const { screen, control, ask } = await liveDesk({ env: disk.env });
    // A running mod would connect at once, and the card would have nothing to wait for.
    await control.mod(HARBOR).stop();
    await ask('installGameDependencies', HARBOR);
    await ask('installGameMod', HARBOR);
    await screen.makeLive('Rust Harbor');
    const launch = async () => {
      await screen.page.locator('[aria-label="Launch Rust Harbor"]:enabled').click();
      await screen.sees('Waiting for Rust Harbor to connect · up to 90 s');
    };
    await launch();
    // Changes the live game during the wait: the card has to show the state of Blockfolk and not
    // go on about Rust Harbor.
    await screen.makeLive('Blockfolk');
    await screen.sees('Server not set up');
    await screen.press('Switch game');
    await screen.page.type('[aria-label="Live game"] input', 'Rust');
    await screen.page.locator('[aria-label="Live game"] li ::-p-text(Rust Harbor)').click();
    // The launch button must be usable again after the return, and only then does the mod start
    // and end the wait.
    await launch();
    await control.mod(HARBOR).start();
    await screen.sees('Game running · mod connected');
  });
});
