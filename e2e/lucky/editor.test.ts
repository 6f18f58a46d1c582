/*
 * Drives the lucky widget pages in the running app and checks edits both on screen and in the
 * service's stored account. The first test builds cards from an empty account and compares them
 * after a restart. The second holds back or refuses requests by method and path, makes more edits
 * meanwhile, and then lets the answers through. The last one flips a feature flag while the app
 * runs.
 */
import { expect, test } from 'vitest';
import type { Control } from '#local-service/control.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { StoredLucky } from '#local-service/records.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { clipboard } from '../harness/clipboard.ts';
import { luckyDesk } from '../harness/lucky-desk.ts';
import { openLuckyPage } from '../harness/lucky-page.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';

const ISLES = 'game-skyward-isles';
const SAVE_ISLES = `PUT /api/lucky-widgets/wheel/profiles/${ISLES}`;

/**
 * Reads through `control.edit` without changing the account. The callback has to run before `edit`
 * returns, or the list is empty and the test fails here.
 */
function stored(control: Control): StoredLucky {
  const found: StoredLucky[] = [];
  control.edit(SEEDED_LOGIN.email, ({ lucky }) => found.push(lucky));
  return found[0] ?? expect.unreachable();
}
const entriesOnIsles = (control: Control) =>
  stored(control).profiles.wheel.find(({ gameId }) => gameId === ISLES)?.entries ?? [];

test('cards are set up from nothing, get a link that works, and are the same after a restart', async () => {
  const { screen, control, openSource, quit, reopen, widget } = await luckyDesk({
    prepare: (service) =>
      service.control.edit(SEEDED_LOGIN.email, ({ lucky }) => {
        lucky.widgets.cards = null;
        lucky.profiles.cards = [];
      }),
  });
  const { keyboard } = screen.page;
  const ui = await openLuckyPage(screen, 'cards');
  await screen.sees('No profile for Skyward Isles');

  await screen.press('Copy OBS URL');
  await screen.sees('Link copied.');
  const oldLink = await clipboard(screen);
  expect(oldLink).toBe((await widget('cards')).obsUrl);
  await screen.press('Done');
  await screen.press('Regenerate URL');
  await (await ui.find('button', 'Cancel')).focus();
  await keyboard.press('Tab');
  // Tab moves from Cancel to the button after it, so Enter confirms by keyboard alone; the old
  // link going dead shows that the right button was reached.
  await keyboard.press('Enter');
  await until('the dead link', async () => !(await fetch(oldLink)).ok);
  await screen.page.waitForSelector('dialog[open]', { hidden: true });
  await screen.press('How to add it');
  await screen.press('Copy link');
  await screen.sees('Link copied.');
  expect(await clipboard(screen)).toBe((await widget('cards')).obsUrl);
  await screen.press('Done');

  await screen.press('Quick start');
  await screen.sees('Events ready for Skyward Isles: 6');
  await screen.press('Add events');
  await keyboard.type('sink the home');
  await (await until('the match', () => screen.page.$('[role=checkbox][data-item$=sink_home]'))).click();
  await screen.press('Add selected (1)');
  await screen.sees('These events are harsh');
  expect(await axeFindings(screen.page)).toEqual([]);
  await screen.press('Add anyway');
  await screen.press('Add challenge');
  // The line break submits, and the spaces must be trimmed: the list below expects plain `Hop`.
  await keyboard.type(' Hop \n');

  await screen.press('Edit Heal the player');
  await ui.type('textbox', 'Name on stream', 'Patch up');
  // Goes past the top of the range: the stored weight is expected to be 100 at the end.
  await ui.type('spinbutton', 'Weight', '150');
  await screen.page.click('dialog [role=combobox]');
  await keyboard.type('quack\n');
  await screen.page.click('dialog [role=combobox]');
  // Escape may close only the open list and must keep the chosen sound. If it closed the dialog
  // too, there would be no Done to press.
  await keyboard.press('Escape');
  await screen.press('Done');
  expect(await ui.focused()).toBe('Edit Patch up');
  await (await ui.find('button', 'Reorder Drop a supply crate')).focus();
  // Five steps take the crate to index 5, the last place among the six quick-start events and just
  // before the two added by hand.
  for (let step = 0; step < 5; step++) await keyboard.press('ArrowDown');
  await ui.click('radio', 'Fan');
  await ui.type('textbox', 'Title on stream', 'Your card ');
  await until('the look', () => stored(control).widgets.cards?.style.title === 'Your card');
  const events = await ui.events();
  expect([0, 5, 6, 7].map((at) => events[at])).toEqual([
    'Patch up',
    'Drop a supply crate',
    'Sink the home island',
    'Hop',
  ]);
  await until('the saves', async () => !(await screen.text()).includes('Saving…'));
  expect(await axeFindings(screen.page)).toEqual([]);

  await screen.press('Test play');
  await until('the play', async () => (await ui.plays()).includes('fan'));
  // A test play stays in the app: the service must not have been asked for a play.
  expect(control.requests.filter(({ path }) => path.endsWith('/play'))).toEqual([]);

  await openSource('cards');
  await quit();
  const restarted = await reopen();
  const again = await openLuckyPage(restarted, 'cards');
  await restarted.sees('OBS source: connected');
  expect(await again.events()).toEqual(events);
  await restarted.sees('A hand of face-down cards.');
  expect(stored(control).profiles.cards[0]?.entries[0]).toMatchObject({
    weight: 100,
    audioUploadId: 'sound-quack',
  });
});

test('no edit is lost to a late answer or a refusal', async () => {
  const { screen, control, hold } = await startAppOnLine();
  await screen.logIn();
  const ui = await openLuckyPage(screen, 'wheel');
  const switchedOff = () => entriesOnIsles(control).flatMap(({ id, enabled }) => (enabled ? [] : id));

  const release = hold(SAVE_ISLES);
  await ui.click('switch', 'Disable Strike with lightning');
  await ui.chooseGame('Moss & Mire');
  // The write is already stored although its answer is still held, so the next edit falls in the
  // time when the page has not heard back.
  await until('the first save', () => switchedOff().length === 1);
  await ui.chooseGame('Skyward Isles');
  await ui.click('switch', 'Disable Rain of sheep');
  release();
  await until('the second save', () => switchedOff().length === 2);
  // The second save must carry the first edit along. Had it been built from older entries, Strike
  // would be on again.
  expect(await ui.isOn('Enable Strike with lightning')).toBe(false);

  const lift = control.fault(SAVE_ISLES, { code: 'DB_ERROR' });
  await screen.press('Remove Heal the player');
  await screen.sees("Couldn't save");
  await ui.showTestsOnOverlay();
  await screen.press('Test play');
  await screen.page.waitForSelector(`[aria-label=Preview] ::-p-text("Couldn't save")`);
  await screen.page.click('main header button');
  // This text has a curly apostrophe, so the straight one matched above cannot satisfy it; it has
  // to show after the page was left.
  await screen.sees('Couldn’t save');
  lift();
  await openLuckyPage(screen, 'wheel');
  expect(await ui.events()).not.toContain('Heal the player');
  // The removal was refused earlier and Remove is not pressed again, so the edit itself must have
  // been kept and saved once the fault was lifted.
  await until('the save', () => entriesOnIsles(control).length === 7);
  expect(control.requests.filter(({ path }) => path.endsWith('/play'))).toEqual([]);

  const first = 'PATCH /api/lucky-widgets/wheel/triggers/wheel-trigger-1';
  const answerFirst = hold(first);
  // Swaps the final 1 for a 2, so that a second trigger is refused while the first still has no
  // answer.
  control.fault(first.replace(/1$/, '2'), { code: 'DB_ERROR' });
  await ui.click('radio', 'Orbit');
  await ui.click('tab', 'Triggers');
  await ui.click('switch', 'Disable Lucky Clover');
  await ui.click('switch', 'Disable Chat: !spin');
  await until('the look', () => stored(control).widgets.wheel?.style.design === 'orbit');
  // The name says Disable again, so the refused switch has gone back to on. That step back must
  // not touch the switch whose answer is still held.
  await ui.find('switch', 'Disable Chat: !spin');
  answerFirst();
  expect(await ui.isOn('Enable Lucky Clover')).toBe(false);
  await screen.sees('7/12');
});

test('the pages and their keys follow the flag without a restart', async () => {
  const { ask, screen, control } = await luckyDesk();
  await openLuckyPage(screen, 'wheel');
  control.flags({ 'lucky.widgets': false });
  await ask('retryConnection');
  await screen.sees('Stream extras');
  expect(await screen.text()).not.toContain('Verer Edive');
  control.flags({ 'lucky.widgets': true });
  await ask('retryConnection');
  await openLuckyPage(screen, 'cards');
});
