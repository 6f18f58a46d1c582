/*
 * Exercises the list of gift events: switching, copying, deleting, moving and testing rows, and
 * the key timing settings. Rows are addressed by their gift's name through `events`, while
 * `events.stored()` and `ran` tell what the service kept and what the game received. The page may
 * run ahead of the service or behind it, so both sides are awaited separately. Several tests slow
 * down or refuse a request on purpose to see what the row does meanwhile.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { until } from '../harness/app.ts';
import { focusedLabel, giftEvents, giftEventsDesk } from '../harness/gift-events-page.ts';
import { pressAgain } from '../harness/press-again.ts';

const ISLES = 'game-skyward-isles';
/**
 * The store also holds mappings that the page of this game doesn't list, so its order can be
 * compared only after this filter. An entry without a platform is left out too.
 */
const ofIsles = ({ gameId, platform }: { gameId: string; platform?: string }) =>
  gameId === ISLES && platform === 'tiktok';

test('a gift event fires only while it is on, and order, copies and deletions outlive a restart', async () => {
  const desk = await giftEventsDesk('Skyward Isles');
  const { control, events, goLive, ran, screen } = desk;
  expect(await goLive(ISLES)).toMatchObject({ ok: true });
  control.relay.audience(true);
  // Gives undefined if the rule is gone, which is why the wait for "off" compares with false and
  // doesn't just negate.
  const isOn = () => events.stored().find(({ id }) => id === 'rule-skyward-isles-1')?.enabled;
  const afterARose = async () => {
    // The log keeps growing, so each round looks only at what came after this mark.
    const before = ran(ISLES).length;
    control.relay.gift('Rose');
    // Comes after the rose, so that whatever the rose sets off has been sent by then.
    control.relay.gift('Lion');
    await until('the gifts in the game', () => ran(ISLES).slice(before).includes('sink_home'));
    return ran(ISLES).slice(before);
  };

  await events.press('Rose', 'Enabled');
  await until('the switch at the service', () => isOn() === false);
  await events.says('Rose', 'Off');
  expect(await afterARose()).not.toContain('spawn_gulls');
  await events.press('Rose', 'Enabled');
  await until('the switch at the service', isOn);
  // Each try sends another rose and lion, so a gift that arrives before the switch has taken
  // effect doesn't decide the outcome.
  await until('gulls', async () => (await afterARose()).includes('spawn_gulls'));
  control.relay.audience(false);

  // A copy carries the same name as its source, so it shows as a second "Perfume" and not as a new
  // name.
  await events.press('Perfume', 'Duplicate');
  await until(
    'the copy',
    async () => (await events.names()).filter((name) => name === 'Perfume').length === 2,
  );
  await until('the copy in sight', async () =>
    (await screen.page.$('[data-mapping-id]:last-child'))?.isIntersectingViewport({ threshold: 0.9 }),
  );
  // The row's button only asks; the second press confirms the deletion.
  await events.press('TikTok', 'Delete');
  await screen.press('Delete');
  await until('one row less', async () => !(await events.names()).includes('TikTok'));
  // The move is done from the keyboard: with the focus on the row's handle, Home takes it to the
  // top.
  await events.focus('GG', 'Move');
  await screen.page.keyboard.press('Home');
  await until('the order at the service', () => events.stored().find(ofIsles)?.giftId === 'tiktok-gg');
  // A busy page may render the move after the service has stored it.
  const names = await until('the order on the page', async () => {
    // Returning null keeps the polling going, while the finished list becomes the value of
    // `names`.
    const shown = await events.names();
    return shown[0] === 'GG' ? shown : null;
  });
  expect(names.slice(0, 3)).toEqual(['GG', 'Rose', 'Ice Cream Cone']);

  await desk.quit();
  const again = await giftEvents({ control, screen: await desk.reopen() }, 'Skyward Isles');
  // The whole list is compared, so the copy, the deletion and the move must all have been stored
  // before the app quit.
  expect(await again.names()).toEqual(names);
});

test('ten quick arrows move a row ten places while the service is slow, and it never jumps back', async () => {
  const { control, events, screen } = await giftEventsDesk('Skyward Isles');
  const { page } = screen;
  const before = await events.names();
  // With 400 ms for each reorder, the later arrows come while an earlier save is still under way.
  control.fault('POST /api/user-trigger-mappings/reorder', { delayMs: 400 });
  // Notes the row's position inside the page at every change of the list, because polling from
  // outside could miss a short jump back. The row is looked up by its id each time, so a replaced
  // element is still found. The array hangs on `window` for a later `evaluate` to read.
  await page.evaluate(() => {
    const places: number[] = [];
    const rows = () => [...document.querySelectorAll('[data-mapping-id]')];
    const id = rows()[0]?.getAttribute('data-mapping-id');
    const note = () => places.push(rows().findIndex((row) => row.getAttribute('data-mapping-id') === id));
    new MutationObserver(note).observe(rows()[0]?.parentElement as Element, { childList: true });
    Object.assign(window, { places });
  });
  await events.focus('Rose', 'Move');
  for (let press = 0; press < 10; press++) await page.keyboard.press('ArrowDown');

  // Rose starts at index 0. The ten rows from index 1 to 10 move up by one, Rose lands at index
  // 10, and the rest stays where it was.
  const wanted = [...before.slice(1, 11), 'Rose', ...before.slice(11)];
  await until('ten places', async () => (await events.names()).join() === wanted.join());
  expect(await focusedLabel(screen)).toMatch(/^Move Rose/);
  const order = () =>
    page.$$eval('[data-mapping-id]', (rows) => rows.map((row) => row.getAttribute('data-mapping-id')));
  // Compares ids and not names, since two rows may share a name.
  await until('the same order at the service', async () => {
    const stored = events.stored().filter(ofIsles);
    return stored.map(({ id }) => id).join() === (await order()).join();
  });
  // Ten presses must lead to fewer than ten requests, so moves made during a slow save have to be
  // sent together.
  expect(control.requests.filter(({ path }) => path.endsWith('/reorder')).length).toBeLessThan(10);
  const places = await page.evaluate(() => Reflect.get(window, 'places') as number[]);
  // A list equals its sorted copy only if it never falls: 1, 2, 4, 10 passes, while 1, 3, 2 fails.
  // `toSorted` leaves the original untouched, so the comparison means something.
  expect(places).toEqual(places.toSorted((a, b) => a - b));
  // Checked once more after the service has the order, in case its answer put the rows back.
  expect((await events.names()).join()).toBe(wanted.join());
});

test('a test says what it did; with the game closed the row says so and one toast why', async () => {
  const { control, events, ran } = await giftEventsDesk('Skyward Isles');
  await events.press('Ice Cream Cone', 'Test');
  await events.says('Ice Cream Cone', 'Sent');
  await events.press('GG', 'Test');
  await events.says('GG', 'Sent 3×');
  await events.press('Confetti', 'Test');
  await events.says('Confetti', 'Picked ');
  // One command from Ice Cream Cone and three from GG make four. The slice ends there because what
  // Confetti picks isn't fixed.
  expect(ran(ISLES).slice(0, 4)).toEqual(['slippery_ground', 'spawn_sheep', 'spawn_sheep', 'spawn_sheep']);

  await control.mod(ISLES).stop();
  await events.press('GG', 'Test');
  await events.says('GG', 'Failed');
  const toasts = await until('a toast', async () => {
    const shown = await events.toasts();
    return shown.length ? shown : null;
  });
  // An array of one element also demands that there is no second toast.
  expect(toasts).toEqual([expect.stringContaining('Test failed: GG → Rain of sheep')]);
});

test('the lowest gift event in a small window can be switched again as soon as a toast tells the refusal', async () => {
  const { control, events, screen } = await giftEventsDesk('Skyward Isles');
  await screen.page.setViewport({ width: 1100, height: 720 });
  const isOn = () => events.stored().find(({ id }) => id === 'rule-skyward-isles-5')?.enabled;
  // Only the first PATCH is refused, so the rule can end up off only if a second press gets
  // through to the service.
  control.fault('PATCH /api/user-trigger-mappings/*', { code: 'FORBIDDEN', status: 403, times: 1 });
  await pressAgain(screen.page, '[aria-label^="Enabled: Finger Heart"]');
  await until('the switch at the service', () => isOn() === false);
});

test('a key is pressed after a countdown that can be cancelled, and its settings say when they were not saved', async () => {
  const { control, events, screen } = await giftEventsDesk('Pocket Rally');
  // Cancelled from within the page: a busy machine may look too seldom to see one particular second.
  const countdown = screen.page.evaluate(
    () =>
      new Promise<string[]>((resolve) => {
        const seen: string[] = [];
        // The observer has to be in place before the test is pressed, so the `evaluate` above
        // isn't awaited until afterwards. Its promise settles once two different numbers have been
        // seen.
        new MutationObserver((_, observer) => {
          const button = document.querySelector<HTMLElement>('[aria-label^="Cancel countdown"]');
          // Many mutations leave the number as it was; without this check "5" could be noted twice
          // and the countdown cancelled too early.
          if (!button?.textContent || seen.at(-1) === button.textContent) return;
          seen.push(button.textContent);
          if (seen.length < 2) return;
          // Stops watching before the click, so the changes that the click causes add nothing to
          // `seen`.
          observer.disconnect();
          button.click();
          resolve(seen);
        }).observe(document.body, { subtree: true, childList: true, characterData: true, attributes: true });
      }),
  );
  await events.press('Rose', 'Test');
  expect(await countdown).toEqual(['5', '4']);
  await events.says('Rose', 'Test');

  // Removing this one mapping leaves a single default to bring back, hence "Added 1 mapping" and
  // seven rows below.
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.mappings = account.mappings.filter(({ chatCommand }) => chatCommand !== '!horn');
  });
  await screen.press('Key timing');
  await screen.press('Copy Defaults');
  await screen.sees('Added 1 mapping (');
  expect(await events.names()).toHaveLength(7);
  control.fault('PATCH /api/user-games/*', { code: 'SERVICE_UNAVAILABLE' });
  await screen.press('Save');
  await until('a toast', async () => (await events.toasts()).length === 1);
  // The failed save leaves the settings open, so Escape has to close them and hand the focus back
  // to the button that opened them.
  await screen.page.keyboard.press('Escape');
  expect(await focusedLabel(screen)).toBe('Key timing');
});
