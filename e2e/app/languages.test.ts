/*
 * Checks that the interface changes language without losing anything: the choice, typed text,
 * gifts or the events that are sent to the game. `wordsIn` gives the expected wording for a
 * language, so the tests look for translations without spelling them out. The first two tests also
 * watch which catalog files the page asks for, and the last two go live and read the commands that
 * reach the mod. Stored rules and commands must stay the same whatever language is on screen.
 */
import type { Page } from 'puppeteer-core';
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Locale } from '#shared/locales.ts';
import { LOCALES } from '#shared/locales.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { Screen } from '../harness/app.ts';
import { startApp, until } from '../harness/app.ts';
import { everyPage, pressIn, wordsIn } from '../harness/every-page.ts';

const GAME = 'game-skyward-isles';
const BAD_EMAIL = 'Enter a valid email address.';
/**
 * Matches a built catalog by its language and an eight-character suffix: '/ja-AbC_12x9.js' gives
 * 'ja', while a script with any other name gives nothing.
 */
const CATALOG_FILE = new RegExp(`/(${LOCALES.map(({ code }) => code).join('|')})-[\\w-]{8}\\.js$`);

const greets = (screen: Screen, locale: Locale) => screen.sees(wordsIn(locale)('Welcome back'));
const languageOf = (page: Page) => page.evaluate(() => document.documentElement.lang);

async function chooseAtSignIn({ page }: Screen, locale: Locale): Promise<void> {
  await page.locator('[aria-haspopup=menu]').click();
  await page.locator(`[role=menu] [lang=${locale}]`).click();
}

/** Loads the window again, and tells the language of each catalog that it asked for. */
async function catalogsAtStart(screen: Screen, locale: Locale): Promise<string[]> {
  const asked: string[] = [];
  // Listening starts before the reload, as the catalogs are asked for early on. The listener is
  // never taken off, but each call has its own list.
  screen.page.on('request', (request) => asked.push(request.url()));
  await screen.page.reload();
  await greets(screen, locale);
  return asked.flatMap((url) => CATALOG_FILE.exec(url)?.[1] ?? []);
}

test("a first start takes the system's language, a choice outlasts a restart, and only that language loads", async () => {
  const { screen, quit, reopen } = await startApp({ locale: 'ja-JP' });
  await greets(screen, 'ja');
  // Three files of one language; a catalog of another language would show up here as an extra
  // entry.
  expect(await catalogsAtStart(screen, 'ja')).toEqual(['ja', 'ja', 'ja']);

  // The line break sends the form, which brings up the error. The error must then follow the
  // change to German while the typed text stays.
  await screen.page.type('input[autocomplete=email]', 'mira@\n');
  await screen.sees(wordsIn('ja')(BAD_EMAIL));
  await chooseAtSignIn(screen, 'de');
  await screen.sees(wordsIn('de')(BAD_EMAIL));
  expect(await screen.page.$eval('input', ({ value }) => value)).toBe('mira@');
  await quit();

  const again = await reopen();
  await greets(again, 'de');
  expect(await languageOf(again.page)).toBe('de');
  await chooseAtSignIn(again, 'en');
  await greets(again, 'en');
  // An empty list means that English needs no catalog file, which is what lets it serve as the
  // fallback in the next test.
  expect(await catalogsAtStart(again, 'en')).toEqual([]);
});

test("without its catalogs' files the application goes on, and starts, in English", async () => {
  const { screen } = await startApp({ locale: 'de-DE' });
  await greets(screen, 'de');
  const network = await screen.page.createCDPSession();
  await network.send('Network.enable');
  // Only the French files are blocked. German was loaded already, yet the failed choice has to end
  // in English and not stay in German.
  await network.send('Network.setBlockedURLs', { urls: ['*/fr-*.js'] });
  await chooseAtSignIn(screen, 'fr');
  await greets(screen, 'en');
  expect(await languageOf(screen.page)).toBe('en');
  // French is asked for again after the reload, so the choice was kept although its files never
  // arrived.
  expect(await catalogsAtStart(screen, 'en')).toContain('fr');
});

test('a rule made in German is found by either name, and is stored and sent as in English', async () => {
  const { screen, page, pages, say, control, goLive } = await everyPage('de');
  const content = wordsIn('de', 'content');
  const name = 'Change the time of day';
  // Compares the start of the text because a button may hold more than its name. The text goes
  // into the XPath between double quotes, so it can't contain one.
  const choose = (text: string) =>
    page
      .locator(`dialog ::-p-xpath((.//button | .//label)[starts-with(normalize-space(), "${text}")])`)
      .click();
  await page.setViewport({ width: 1536, height: 960 });
  await pages.game();
  await screen.press(say('Add gift event'));
  await page.locator(`dialog [aria-label="${say('Search gifts')}"]`).fill('lollipop');
  await until('the search', async () => (await page.$$('dialog [data-item]')).length === 2);
  await choose('Lollipop');
  const offered = () => page.$eval('dialog', ({ innerText }) => innerText);
  // The first search is in English and the second in German, but both must list the German name.
  // That 'Rain of sheep' disappears proves that the list was narrowed and isn't just showing
  // everything.
  for (const [query, finds] of [
    ['Roll in fog', content('Roll in fog')],
    [content(name), content(name)],
  ] as const) {
    await page.locator(`dialog [aria-label="${say('Search events')}"]`).fill(query);
    await expect.poll(offered).toContain(finds);
    await expect.poll(offered).not.toContain(content('Rain of sheep'));
  }
  await choose(content(name));
  await choose(content('Midnight'));
  await pressIn(screen, 'dialog', say('Add gift event'));
  await until('the dialog to close', async () => !(await page.$('dialog[open]')));
  await screen.sees(content('Midnight'));

  let stored: TriggerMapping | undefined;
  // Used here only to read: the newest rule is the last in the account's list.
  control.edit(SEEDED_LOGIN.email, ({ mappings }) => {
    stored = mappings.at(-1);
  });
  expect(stored?.giftId).toBe('tiktok-lollipop');
  expect(JSON.stringify(stored)).not.toContain(content('Midnight'));
  await goLive(GAME);
  control.relay.gift('Lollipop');
  // The wait hands back the command it found, so `sent` is never undefined below.
  const sent = await until('the command', () =>
    control.mod(GAME).commands.find(({ code }) => code === 'set_time'),
  );
  // 'Midnight' was picked by its German name, but the mod gets the plain value 'midnight'.
  expect(sent.params).toMatchObject({ time: 'midnight' });
});

test('while live, quick choices end in the last, no gift is lost, and the activity follows', async () => {
  const { screen, page, pages, control, goLive, ran } = await everyPage('en');
  const choose = (...locales: Locale[]) =>
    page.evaluate((codes) => {
      // All the clicks happen in one go inside the page, so a new choice comes before the catalogs
      // of the previous one can have loaded.
      for (const code of codes) document.querySelector<HTMLElement>(`main input[value=${code}]`)?.click();
    }, locales);
  await page.setViewport({ width: 1536, height: 960 });
  await goLive(GAME);
  await screen.modConnected();
  control.relay.gift('Rose');
  await pages.settings();

  // English is still on screen when it is chosen again.
  await choose('fr', 'de', 'en');
  // By now any late French or German file has arrived, and neither may replace the last choice.
  await page.waitForNetworkIdle();
  expect(await languageOf(page)).toBe('en');
  control.relay.gift('Rose');
  await choose('de', 'fr', 'ja');
  // Sent without waiting for the language to settle, so that the gift falls into the change
  // itself.
  control.relay.gift('Rose');
  const say = wordsIn('ja');
  await screen.sees(say('App language'));
  await screen.sees(new Intl.DisplayNames('ja', { type: 'region' }).of('US') ?? 'US');
  // Three Roses were sent: before the changes, after the first round and during the second.
  // Exactly three commands means none lost and none doubled.
  await expect.poll(() => ran(GAME).filter((code) => code === 'spawn_gulls')).toHaveLength(3);

  await pressIn(screen, 'nav', say('Play'));
  // The sender's name is left blank, so the rest of the sentence is found whoever sent the gift.
  // Splitting the page at it gives one part more than there are matches: four parts mean three
  // gifts.
  const line = say('{name} sent {gift}', { name: '', gift: wordsIn('ja', 'gifts')('Rose') });
  await expect.poll(async () => (await screen.text()).split(line).length - 1).toBe(3);
});
