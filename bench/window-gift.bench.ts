import { test } from 'vitest';
import { realClock, wait } from '#shared/clock.ts';
import { viewer } from './audience.ts';
import { report } from './figure.ts';
import { fullShow, gaugesOf } from './full-show.ts';

const GIFTS = 60;
/** Slower than the window paces its lists, so that each gift shows by itself. */
const APART_MS = 300;
/** For what the window loads ahead: every page's styles count for each gift. */
const LOADING_MS = 15_000;

test("a gift's share of the processor", async (context) => {
  const { screen, control, start } = await fullShow();
  const { page } = screen;
  const gauges = await gaugesOf(page);
  await start();
  await wait(realClock, LOADING_MS);

  async function gifts(): Promise<void> {
    for (let n = 0; n < GIFTS; n++) {
      control.relay.gift('Hand Hearts', { user: viewer(n % 20) });
      await wait(realClock, APART_MS);
    }
  }
  async function measure(where: string): Promise<void> {
    await gifts();
    const resting = await gauges.busyMs('TaskDuration', () => wait(realClock, GIFTS * APART_MS));
    const busy = await gauges.busyMs('TaskDuration', gifts);
    await report(context, {
      what: `The window's time for a gift ${where}`,
      value: (busy - resting) / GIFTS,
      unit: 'ms',
      floor: { what: 'a second of the resting page', value: resting / ((GIFTS * APART_MS) / 1000) },
    });
  }
  const setFocus = (hasFocus: boolean) =>
    page.evaluate((focused) => {
      document.hasFocus = () => focused;
      dispatchEvent(new Event(focused ? 'focus' : 'blur'));
    }, hasFocus);

  for (const place of ['on the home page', "on a game's page"]) {
    if (place !== 'on the home page') {
      await setFocus(true);
      await screen.press('Edit gift events');
      await screen.sees('Add gift event');
    }
    await setFocus(true);
    await measure(place);
    await setFocus(false);
    await measure(`${place}, beside a game`);
  }
});
