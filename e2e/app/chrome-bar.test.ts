/*
 * Measures the bar at the top of the window while its width, its state and the length of its texts
 * change. `look` examines the bar once inside the page, and `lookAtEveryWidth` repeats that over
 * `WIDTHS` and returns how many steps the bar has given up at each. The list from the first state
 * is the yardstick for the later ones.
 */
import { expect, test } from 'vitest';
import type { Screen } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

/**
 * From 1100 to 1920 pixels, since 20 steps of 41 make 820.
 */
const WIDTHS = Array.from({ length: 21 }, (_, step) => 1100 + step * 41);
/**
 * Pixels at the right end of the window that the last part of the bar must leave free.
 */
const CAPTION_BUTTONS = 138;

/** What is wrong with the bar, and how much it has given up. */
const look = ({ page }: Screen, captionButtons: number) =>
  page.evaluate(async (room) => {
    // Gives the bar a few frames to settle after a resize before it is measured.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
    const bar = document.querySelector('header') as HTMLElement;
    const cluster = bar.querySelector('[data-bar-cluster]') as HTMLElement;
    // The cluster is replaced by its own parts, which follow the other children of the bar. Each
    // box is compared with the next in this list, so the list has to run from left to right.
    const boxes = [...bar.children, ...cluster.children]
      .filter((element) => element !== cluster && element.checkVisibility())
      .map((element) => element.getBoundingClientRect());
    const problems: string[] = [];
    boxes.forEach((box, index) => {
      // The last part has no neighbour and is held to the reserved room: in a window of 1100
      // pixels with 138 reserved it may end at 962, plus half a pixel of tolerance.
      const next = boxes[index + 1]?.left ?? innerWidth - room;
      if (box.right > next + 0.5) problems.push(`part ${index} ends at ${box.right}, but ${next} is taken`);
      if (box.height > 64) problems.push(`part ${index} is ${box.height} high`);
    });
    for (const text of cluster.querySelectorAll<HTMLElement>('button, small, strong, b')) {
      if (text.checkVisibility() && text.offsetHeight > 48) problems.push(`"${text.innerText}" wraps`);
    }
    // Each class of this pattern counts as one step, except those ending in c20 or c21: "qlc-c3
    // qlc-c20" counts as one.
    const steps = (bar.className.match(/\bqlc-c\d+/g) ?? []).filter((name) => !/c2[01]$/.test(name));
    return { problems, steps: steps.length };
  }, captionButtons);

async function lookAtEveryWidth(screen: Screen, captionButtons = CAPTION_BUTTONS): Promise<number[]> {
  const steps: number[] = [];
  for (const width of WIDTHS) {
    await screen.page.setViewport({ width, height: 720 });
    // The new size reaches the page with a delay, and measuring earlier would judge the old width.
    await screen.page.waitForFunction((wanted) => innerWidth === wanted, {}, width);
    const seen = await look(screen, captionButtons);
    expect(seen.problems, `${width} px`).toEqual([]);
    steps.push(seen.steps);
  }
  return steps;
}

/** As a language would that needs a third more room. */
const lengthenTexts = ({ page }: Screen) =>
  page.evaluate(() => {
    const header = document.querySelector('header') as HTMLElement;
    const texts = document.createTreeWalker(header, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const { currentNode: node } = texts;
      const text = node.nodeValue ?? '';
      // Skips texts without two letters in a row, such as a running time, and usernames with their
      // "@". "Go LIVE" has 7 characters and gets 3 more.
      if (/[a-z]{2}/i.test(text) && !text.startsWith('@'))
        node.nodeValue = text + 'n'.repeat(Math.ceil(text.length / 3));
    }
  });

test('the bar keeps to its room at every width, and gives up the same in every state', async () => {
  const { control, goLive, screen } = await liveDesk({ env: { KVR_DEV_UPDATER: 'installs' } });
  const off = await lookAtEveryWidth(screen);
  // A wider window may never give up more than a narrower one. The copy is needed because `sort`
  // changes the array it is called on.
  expect(off).toEqual([...off].sort((a, b) => b - a));

  // Its chip stands in the bar from now on.
  await screen.press('Later');
  expect(await lookAtEveryWidth(screen)).toEqual(off);
  // Set before going live, so that the attempt fails and the bar has to cope with the long reason.
  control.relay.fatal({ message: 'A reason that is far too long for the bar', retryable: false });
  await goLive();
  expect(await lookAtEveryWidth(screen)).toEqual(off);
  await goLive('game-skyward-isles');
  await screen.page.waitForFunction(() =>
    /\d:\d\d/.test(document.querySelector('[data-capsule]')?.textContent ?? ''),
  );
  expect(await lookAtEveryWidth(screen)).toEqual(off);

  await lengthenTexts(screen);
  // Longer texts may cost more steps, so only the problems are checked here and the list isn't
  // compared.
  await lookAtEveryWidth(screen);
});

test('the bar holds the window, also when all is loaded, but leaves every press to an open menu', async () => {
  const { goLive, screen } = await liveDesk({ idleWork: true, locale: 'de-DE' });
  const { page } = screen;
  const region = () =>
    page.$eval('header', (bar) => getComputedStyle(bar).getPropertyValue('-webkit-app-region'));
  // The toasts' container, which is there for good.
  await page.waitForSelector('[popover]:popover-open');
  expect(await region()).toBe('drag');
  // In a drag region a press moves the window and doesn't reach the page. With a menu open the bar
  // must give that up, so that a press on it can close the menu.
  await page.click('header [aria-haspopup=menu]');
  await page.waitForSelector('[role=menu]');
  expect(await region()).toBe('no-drag');
  await page.keyboard.press('Escape');
  await expect.poll(region).toBe('drag');

  for (const isLive of [false, true]) {
    if (isLive) await goLive('game-skyward-isles');
    for (const width of [960, 1093, 1280]) {
      await page.setViewport({ width, height: 672 });
      await expect
        .poll(() =>
          page.evaluate(() => {
            const edge = (part: string) => document.querySelector(`header ${part}`)?.getBoundingClientRect();
            // The free space between the navigation and the cluster: if one ends at 500, the other
            // may begin at 547.5 at the earliest.
            return (edge('[data-bar-cluster]')?.left ?? 0) - (edge('nav')?.right ?? 0);
          }),
        )
        .toBeGreaterThanOrEqual(47.5);
    }
    const cluster = await page.$eval('[data-bar-cluster]', (part) => (part as HTMLElement).innerText);
    expect(cluster).toContain('Skyward Isles');
  }
});
