/*
 * Works the bar by keyboard around a live stream: going live, mending the username, switching the
 * game and ending. Since Enter goes to whatever has the focus, the tests wait with `focusIs` or
 * `tabTo` before they press, which also checks that the focus lands where a user needs it. The
 * last test watches the bar for changes while a stream simply runs.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { wideDesk } from '../harness/signed-in-app.ts';

type Desk = Awaited<ReturnType<typeof wideDesk>>;

/** What the keyboard would press now. */
const focused = ({ screen }: Desk) =>
  screen.page.evaluate(() => {
    // Without an `aria-label` the visible text serves as the name, so a control is found by
    // either.
    const element = document.activeElement as HTMLElement;
    return element.ariaLabel ?? element.innerText;
  });
const focusIs = (desk: Desk, name: string) =>
  until(`the focus on "${name}"`, async () => (await focused(desk)) === name);

/** Moves on with the Tab key until it stands on a control. */
async function tabTo(desk: Desk, name: string): Promise<void> {
  // The focus is read before each press, so a control that already has it needs none. After 41
  // presses in vain the search ends with an error instead of going round for good.
  for (let step = 0; (await focused(desk)) !== name; step++) {
    if (step > 40) throw new Error(`The Tab key doesn't reach "${name}"`);
    await desk.screen.page.keyboard.press('Tab');
  }
}

test('whoever goes live by keyboard mends a wrong username on the way', async () => {
  const desk = await wideDesk();
  const { control, screen } = desk;
  const { keyboard } = screen.page;
  // Going forward would reach the home page's button of the same name.
  async function backToGoLive() {
    await keyboard.down('Shift');
    await keyboard.press('Tab');
    await keyboard.up('Shift');
    await focusIs(desk, 'Go LIVE');
  }
  // Called before an attempt to go live, which then fails with this message.
  const refuse = (message: string) => control.relay.fatal({ message, retryable: false });

  // The name was right, the platform only didn't know it for a moment.
  refuse('User not found');
  await tabTo(desk, 'Go LIVE');
  await keyboard.press('Enter');
  await screen.sees('Fix username');
  await focusIs(desk, 'Fix username');
  await keyboard.press('Enter');
  await screen.sees('Your TikTok username');
  // Leaves the name as it was, and the focus has to move to the username in the bar, from where
  // `backToGoLive` starts.
  await keyboard.press('Escape');
  await screen.sees('Go LIVE');
  await focusIs(desk, 'TikTok username @mira.plays. Click to edit');

  refuse('User not found');
  await backToGoLive();
  await keyboard.press('Enter');
  await screen.sees('Fix username');
  await keyboard.press('Enter');
  await screen.sees('Your TikTok username');
  // Selects the old name, so that the typing replaces it instead of adding to it.
  await keyboard.down('Control');
  await keyboard.press('a');
  await keyboard.up('Control');
  await keyboard.type('@mira.late');
  await keyboard.press('Enter');
  await screen.sees('Username updated.');

  // Holds the start back for 1.5 seconds, so that the text shown on the way can be seen before the
  // stream is up.
  const lift = control.fault('POST /api/sessions/start', { delayMs: 1500 });
  await focusIs(desk, 'TikTok username @mira.late. Click to edit');
  await backToGoLive();
  await keyboard.press('Enter');
  await screen.sees('On TikTok as @mira.late');
  lift();
  await focusIs(desk, 'End LIVE');
  await keyboard.press('Enter');
  await screen.sees("You're not live yet");
  await focusIs(desk, 'Go LIVE');
});

test('a game chosen while live gets the next gift, and of two quick choices the second', async () => {
  const desk = await wideDesk();
  const { control, ran, screen } = desk;
  const { keyboard } = screen.page;
  await desk.goLive('game-skyward-isles');
  await screen.sees('End LIVE');
  // Counts the tickets asked for to connect to the relay. The same number at the end shows that
  // the switches kept the running connection.
  const connections = () => control.requests.filter(({ path }) => path.endsWith('/live-relay-ticket')).length;
  const before = connections();

  async function choose(name: string) {
    await tabTo(desk, 'Switch the game gifts go to');
    await keyboard.press('Enter');
    await focusIs(desk, 'Find a game in your library');
    await keyboard.type(name);
    await keyboard.press('Tab');
    await keyboard.press('Enter');
    // The focus returns to the control it started from, so a second choice can follow at once.
    await focusIs(desk, 'Switch the game gifts go to');
  }
  // Keeps the first switch unanswered while the second is chosen, so that a late answer to the
  // first could wrongly win.
  const slow = control.fault('POST /api/sessions/*/game', { delayMs: 800 });
  await choose('moss');
  await choose('coral');
  slow();
  await until('the second game', async () => {
    const status = await desk.ask('getLiveStatus');
    return status.ok && status.data.gameId === 'game-coral-drift';
  });
  await screen.sees('Switched');
  control.relay.gift('Rose');
  await until('the gift in the reef', () => ran('game-coral-drift').length > 0);
  // Neither the game before nor the one chosen in passing may have run the gift.
  expect([...ran('game-skyward-isles'), ...ran('game-moss-and-mire')]).toEqual([]);
  expect(connections()).toBe(before);
});

test('while the time runs, nothing else in the bar changes', async () => {
  const desk = await wideDesk();
  await desk.goLive('game-skyward-isles');
  // A busy machine may look too seldom to see one particular second.
  const timeReaches = (wanted: number) =>
    until(`second ${wanted} of the stream`, async () => {
      const bar = await desk.screen.page.$eval('[data-capsule]', ({ textContent }) => textContent);
      const [, minutes, seconds] = /(\d+):(\d\d)/.exec(bar ?? '') ?? [];
      // "1:05" gives 65. While no time is shown both parts are missing, the sum is NaN, and the
      // comparison fails, so the wait goes on.
      const shown = Number(minutes) * 60 + Number(seconds);
      return shown >= wanted ? shown : null;
    });
  // Awaited before the observer starts, so that this event can't count as a change of the bar.
  await desk.screen.modConnected();
  const began = await timeReaches(2);
  await desk.screen.page.evaluate(() => {
    const changes: string[] = [];
    // Kept on the window, because the list is read later by a separate call into the page.
    Object.assign(window, { changes });
    new MutationObserver((records) => {
      for (const { type, target } of records) {
        const text = type === 'characterData' ? target.nodeValue : (target as Element).getAttribute('title');
        changes.push(`${type} ${text}`);
      }
    }).observe(document.querySelector('header') as Element, {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    });
  });
  await timeReaches(began + 10);
  const changes = await desk.screen.page.evaluate(() => Reflect.get(window, 'changes') as string[]);
  // Shows that the observer saw the time run; an empty list would pass the next check without
  // having tested anything.
  expect(changes.length).toBeGreaterThan(0);
  // "characterData 0:05" and "attributes LIVE for 0:05" are the time itself and pass. An added
  // element or any other text stays in the list and fails the test.
  expect(changes.filter((change) => !/^(characterData|attributes LIVE for) \d:\d\d$/.test(change))).toEqual(
    [],
  );
});
