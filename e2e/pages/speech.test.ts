/*
 * Takes the text to speech page through choosing a voice, typing rules, giving one viewer a voice,
 * and saving while the service refuses. openPage joins a signed-in app with the speech helpers,
 * and the tests compare what the screen says with settings or stored on the service and with the
 * messages that were spoken. Chat is sent only after goLive, which waits for the mod to be
 * connected.
 */
import { expect, test } from 'vitest';
import { FRESH_LOGIN } from '#local-service/index.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { heardSounds } from '../harness/heard-sounds.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { speechDesk } from '../harness/speech-desk.ts';

const SEARCH = 'Search 95 voices';
const TESTER = 'Test a chat message';
const REFUSAL = { status: 503, code: 'SERVICE_UNAVAILABLE' };
/**
 * Under the starting rules a message with this flag is read, while zed, who lacks it, is passed
 * over until he is on the list of viewers.
 */
const FOLLOWER = { isFollower: true };

async function openPage(options: Parameters<typeof liveDesk>[0] = {}) {
  const app = await liveDesk(options);
  const desk = speechDesk(app);
  await desk.page.setViewport({ width: 1100, height: 720 });
  await desk.open();
  await app.screen.sees('Try a message');
  const goLive = async () => {
    await app.screen.press('Go LIVE');
    await app.screen.modConnected();
  };
  // Later entries win: this goLive replaces the one that comes with liveDesk.
  return { ...app, ...desk, goLive };
}

test('a voice is found, heard and chosen by keyboard, reads the chat, and outlasts a restart', async () => {
  const { screen, page, fill, click, settings, goLive, read, quit, reopen } = await openPage();
  const { keyboard } = page;
  const heard = await heardSounds(page);
  const focused = () => page.evaluate(() => document.activeElement?.textContent ?? '');
  // Records title and height of each voice tile, so that comparing two calls shows whether a click
  // made a tile grow or changed which tiles are there.
  const tiles = () =>
    page.$$eval('section button[aria-pressed][title]', (all) =>
      all.map((tile) => `${tile.title} ${tile.offsetHeight}`),
    );
  expect(await axeFindings(page)).toEqual([]);

  await screen.press('Change voice');
  await until('the voice in use to have the focus', async () => (await focused()).startsWith('US Female 2'));
  await click('Next page');
  await screen.sees('2 / ');
  const before = await tiles();
  for (const tile of await page.$$('section button[aria-pressed][title]')) await tile.click();
  expect(await tiles()).toEqual(before);
  expect(await axeFindings(page)).toEqual([]);

  await fill(SEARCH, 'nobody');
  await screen.sees('No voices match “nobody”.');
  // Escape takes back one layer at a time: first the search text, then the open language list, and
  // last the picker, which hands the focus back to its opener.
  await keyboard.press('Escape');
  await screen.sees('English voices');
  await screen.press('English');
  await screen.sees('Portuguese');
  await keyboard.press('Escape');
  await screen.sees('Choose a voice');
  await keyboard.press('Escape');
  await until('the focus on the opener', async () => (await focused()) === 'Change voice');
  // The tiles clicked above were only tried out. A voice is stored by its Use button, not by
  // clicking its tile.
  expect(settings().voice).toBeUndefined();

  await keyboard.press('Enter');
  await fill(SEARCH, 'samurai');
  // The clicks above may already have played previews, so the count is taken first and the wait is
  // for one more.
  const played = (await heard()).length;
  // Each try presses Tab once and then looks, so the test doesn't depend on how many stops lie
  // between the search field and the result.
  await until('the result to have the focus', async () => {
    await keyboard.press('Tab');
    return (await focused()).startsWith('Japanese Samurai');
  });
  await keyboard.press('Enter');
  await until('the preview', async () => (await heard()).length > played);
  await screen.press('Use Japanese Samurai');
  await until(
    'the voice to be stored',
    () => settings().voice === 'jp_male_samurai' && settings().language === 'jp',
  );

  await page.setViewport({ width: 1536, height: 960 });
  await goLive();
  expect((await read('ana', 'Good evening', FOLLOWER)).voice).toBe('jp_male_samurai');
  await screen.sees('Last read');
  await page.waitForSelector('[aria-label="Recently read"] ::-p-text(Good evening)');
  await quit();
  await (await reopen()).page.waitForSelector('[title="Text to speech · Japanese Samurai"]');
});

test('typed rules are stored within their bounds, and the tester says what the stream does', async () => {
  const { screen, page, fill, click, typed, settings, goLive, read, chat, spoken } = await openPage();
  await fill('Max comment length', '300');
  await screen.sees('Saved');
  // Nothing has confirmed the text yet: 300 stays in the field without being stored until Enter is
  // pressed.
  expect(settings().max_comment_length).not.toBe('300');
  // The rows run in order, and the last value of each field stays in force for the chat below.
  // 9999 is cut to 400, an empty field gives 280, and 2,25 seconds with a decimal comma become
  // 2250 ms. Two emoji shrink to one whole emoji, not to half of its two code units. A blank
  // trigger keeps the # from the row before, and blocked words lose capitals, double spaces and
  // empty entries.
  for (const [field, text, key, stored] of [
    ['Max comment length', '9999', 'max_comment_length', '400'],
    ['Max comment length', '', 'max_comment_length', '280'],
    ['Max comment length', '30', 'max_comment_length', '30'],
    ['Playback delay (seconds)', '2,25', 'playback_gap_ms', '2250'],
    ['Trigger symbol', '😀😀', 'command_prefix', '😀'],
    ['Trigger symbol', '# ', 'command_prefix', '#'],
    ['Trigger symbol', '  ', 'command_prefix', '#'],
    ['Blocked words, separated by commas', 'Plot  Twist,,x1', 'blocked_words', 'plot twist\nx1'],
  ] as const) {
    await fill(field, text);
    await page.keyboard.press('Enter');
    await until(`${key} to be ${stored}`, () => settings()[key] === stored);
  }
  // The row with the blank trigger finds # already stored and passes at once, so this checks that
  // the field itself shows # again.
  expect(await typed('Trigger symbol')).toBe('#');
  expect(await typed('Blocked words, separated by commas')).toBe('plot twist, x1');
  await click('Enable command-only TTS');
  for (const name of ['Repeated letters', '@mentions'])
    await page.locator(`label ::-p-text("${name}")`).click();
  await until('the last rule', () => settings().block_mentions === 'true');

  await goLive();
  // Each message breaks one of the rules set above, and the tester has to name that rule. The long
  // one has 34 characters after the #, over the limit of 30, and PLOT twist! is caught in spite of
  // its capitals and the exclamation mark.
  for (const [message, reason] of [
    ['hello', "it doesn't start with #"],
    ['#  ', "there's nothing after #"],
    ['#a', 'shorter than 2 letters'],
    ['#this one goes on for much too long', 'longer than 30 letters'],
    ['#wooooow', 'the same letter 5 times in a row'],
    ['#hi @ana', 'it mentions someone with @'],
    ['#PLOT twist!', 'it contains the blocked word “plot twist”'],
  ] as const) {
    await fill(TESTER, message);
    await screen.sees(reason);
    // The same text also goes through the real chat, from a viewer who would otherwise be read.
    // The final list of spoken texts proves that the stream refused each of them too.
    chat('ana', message, FOLLOWER);
  }
  await fill(TESTER, '# well played');
  await screen.press('Hear it');
  await until('the preview', () => spoken().length);
  await read('ana', '#nice one', FOLLOWER);
  expect(spoken().map(({ text }) => text)).toEqual(['well played', 'nice one']);
});

test('a stranger is read in their own voice once added, and leaving the page ends the wait for Undo', async () => {
  const { screen, page, control, fill, click, typed, goLive, read, chat, spoken, stored, leave } =
    await openPage();
  const NAME = 'TikTok username';
  await goLive();
  chat('zed', 'Too early');
  await screen.press('Add');
  await screen.sees('Username is required.');
  // The capitals matter: the name must match an entry already on the list whatever its case.
  await fill(NAME, 'TAVI');
  await page.keyboard.press('Enter');
  await screen.sees('This user is already on the list.');

  await fill(NAME, '@zed');
  await click('Voice for this viewer: Random');
  await page.locator('button[title="US Male 1"]').click();
  await screen.press('Use US Male 1 for @zed');
  await page.waitForSelector('[aria-label="Voice for this viewer: US Male 1"]');
  // Going through the voice picker must not lose the name typed before it was opened.
  expect(await typed(NAME)).toBe('@zed');
  await screen.press('Add');
  expect((await read('zed', 'Now it works')).voice).toBe('en_us_006');
  expect(spoken().map(({ text }) => text)).not.toContain('Too early');

  control.fault('PATCH /api/tts-user-overrides/*', { ...REFUSAL, times: 1 });
  await click('Edit @zed');
  await page.locator('button[title="US Male 2"]').click();
  await screen.press('Use US Male 2 for @zed');
  await page.waitForSelector('aside [role=alert]');
  // After the refusal the picker is still open with its choice, so the same button serves as the
  // retry.
  await screen.press('Use US Male 2 for @zed');
  await page.waitForSelector('[aria-label="Edit @zed"]:focus');
  expect(stored().voiceOverrides.at(-1)?.voice).toBe('en_us_007');

  await click('Delete @zed');
  await screen.sees('@zed removed');
  // The deletion is held back while Undo is offered. Leaving the page must carry it out instead of
  // dropping it, which brings the list from 4 back to 3.
  await leave();
  await until('the delete', () => stored().voiceOverrides.length === 3);
});

test('refused saves count on stream, stay in sight until Retry, and end with the account', async () => {
  const { screen, page, control, fill, settings, goLive, read, leave, open } = await openPage({
    // The fault is set in prepare, so it is there before the page first asks for the viewers. void
    // discards the function that would lift it.
    prepare: ({ control }) =>
      void control.fault('GET /api/tts-user-overrides', { status: 400, code: 'VALIDATION_ERROR' }),
  });
  await screen.sees("Couldn't load your always-read viewers.");
  await goLive();
  const lift = control.fault('PUT /api/tts-settings', REFUSAL);
  await page.locator('input[value=all]').click();
  await fill('User cooldown (seconds)', '9');
  await page.keyboard.press('Enter');
  await screen.sees("Couldn't save your text to speech change");
  // This viewer has no follower flag and is read only because all viewers are now allowed. The new
  // rule works on stream although the service refused to store it.
  await read('stranger', 'A private word');
  // Splitting gives two pieces only if the text occurs exactly once, so two refused changes must
  // share one message.
  expect((await screen.text()).split("Couldn't save your text")).toHaveLength(2);

  await leave();
  await open();
  const retry = page.locator('header [role=alert] button');
  await retry.wait();
  lift();
  await retry.click();
  // One Retry has to store both changes, with 9 seconds kept as 9000 ms.
  await until(
    'both to be stored',
    () => settings().allowed_users === 'all' && settings().user_cooldown_ms === '9000',
  );
  await screen.sees('Saved');

  // This fault stays in place, so a change is still unsaved at logout. The next account must see
  // neither the message nor the random choice.
  control.fault('PUT /api/tts-settings', REFUSAL);
  await page.locator('input[value=random]').click();
  await retry.wait();
  control.edit(FRESH_LOGIN.email, (account) => {
    account.liveIdentities = [{ platform: 'twitch', handle: 'fresh' }];
    for (const document of account.legal) document.accepted = document.version;
    account.giftSettings.needsSetup = false;
  });
  await screen.press('End LIVE');
  await page.locator('button[aria-label^=Account]').click();
  await page.locator('::-p-aria([name="Log Out"][role="menuitem"])').click();
  await screen.sees("Your changes aren't saved yet.");
  await screen.press('Log Out');
  await screen.logIn(FRESH_LOGIN);
  await open();
  await page.locator('[data-tab=reads]').click();
  await screen.sees('Nothing read yet');
  expect(await screen.text()).not.toContain("Couldn't save");
  // The pattern is anchored at both ends, so these two choices must be the only ones offered to
  // the new account.
  expect(await page.$eval('[aria-label="Who can trigger TTS"]', (group) => group.textContent)).toMatch(
    /^All viewers\s*Subscribers\s*$/,
  );
});
