/*
 * Puts small pieces of markup on one spot of the running application's page, presses there three
 * times in quick succession and compares what the handlers logged. Each entry in `CASES` pairs the
 * markup with the log it should leave, so a new case needs no new code. Together the cases draw
 * the line between a control that has changed under the pointer, whose second press must be
 * dropped, and one that is meant to be pressed repeatedly.
 */
import { expect, test } from 'vitest';
import { startApp } from '../harness/app.ts';

/** Controls on the same spot, the first on top, and what three quick presses there do. */
const CASES: Record<string, [controls: string, did: string]> = {
  'a dialog closes above another button': [
    `<button onclick="did('close'); this.remove()">×</button><button onclick="did('duplicate')">Copy</button>`,
    'close, duplicate',
  ],
  'a press beside a menu closes it before there is a click': [
    `<button onmousedown="did('close'); this.remove()"></button><button onclick="did('delete')">Delete</button>`,
    'close, delete',
  ],
  'a dialog closes above a slider': [
    `<button onclick="did('close'); this.remove()">Done</button><input type="range" value="0" oninput="did(value > 0)">`,
    'close, true',
  ],
  'a button becomes another one': [
    `<button onclick="did(textContent); textContent = 'Back'">Next</button>`,
    'Next, Back',
  ],
  'a menu opens': [
    `<button aria-expanded="false" onclick="ariaExpanded = ariaExpanded !== 'true'; did(ariaExpanded)">Menu</button>`,
    'true, false',
  ],
  'a section unfolds': [
    `<details><summary onclick="did(!parentElement.open)">Advanced</summary></details>`,
    'true, false',
  ],
  'a stepper counts each press': [`<button onclick="did('+1')">More</button>`, '+1, +1, +1'],
  'a button counts what is left': [
    `<button data-repeated onclick="did(textContent); textContent = '4 more'">10 more</button>`,
    '10 more, 4 more, 4 more',
  ],
  'an editor is rendered anew for each item': [
    `<dialog open><button onclick="did('next'); const editor = this.parentElement; editor.replaceWith(editor.cloneNode(true))"
      data-repeated style="position: absolute; inset: 0">Next</button></dialog>`,
    'next, next, next',
  ],
  'a switch is named after what it does next': [
    `<input type="checkbox" aria-label="Enable" onchange="did(checked); ariaLabel = checked ? 'Disable' : 'Enable'">`,
    'true, false, true',
  ],
  'a switch is pressed by its words': [
    `<label for="sound">Sound</label><input id="sound" type="checkbox" onchange="did(checked)">`,
    'true, false, true',
  ],
  'a button that stays pressed is named the same way': [
    `<button aria-pressed="false" aria-label="Hide" onclick="did(ariaLabel); ariaLabel = 'Show'"></button>`,
    'Hide, Show, Show',
  ],
  'a tile plays what it chooses': [
    `<button aria-pressed="false" onclick="did(textContent); ariaPressed = true; textContent = 'Playing'">Bell</button>`,
    'Bell, Playing',
  ],
  'an address opens once': [
    `<a href="https://example.com" onclick="did('open'); event.preventDefault()">Shop</a>`,
    'open',
  ],
};

// Two cases show the difference. Next turns into Back: the first press logs 'Next', the second is
// dropped, the third logs 'Back'. The button marked `data-repeated` also changes its words, from
// '10 more' to '4 more', yet all three presses count.
test('the second press of a double-click never hits what the first has brought up', async () => {
  const { screen } = await startApp();
  const { page } = screen;
  // The controls are plain markup with handlers.
  await page.setBypassCSP(true);
  // The bypass applies to documents loaded after it is set, and without it the inline handlers
  // would not run.
  await page.reload();
  await screen.sees('Welcome back');

  const seen: Record<string, string> = {};
  for (const [name, [controls]] of Object.entries(CASES)) {
    await page.evaluate((html) => {
      const log: unknown[] = [];
      // Inline handlers find `did` as a global. The log is new for each case, so nothing carries
      // over from the one before.
      Object.assign(window, { log, did: (what: unknown) => log.push(what) });
      const spot = document.createElement('div');
      spot.style.cssText = 'position: fixed; inset: 0 auto auto 0; z-index: 9; display: grid';
      spot.innerHTML = html;
      // All the children share one grid cell, and the negative index stacks them: the first gets
      // 0, the second -1 and so lies beneath. Assigning `cssText` replaces a child's own inline
      // style, but elements further down, such as the button within the dialog, keep theirs.
      [...spot.children].forEach((child, index) => {
        (child as HTMLElement).style.cssText =
          `grid-area: 1 / 1; width: 90px; height: 30px; z-index: ${-index}`;
      });
      // The application's own elements leave the body, while its listeners on the document and the
      // window stay in force for the presses.
      document.body.replaceChildren(spot);
    }, controls);
    // The count arrives in the page as the event's `detail`, as it does when a person clicks
    // quickly. Without it these would be three separate single clicks.
    for (const clickCount of [1, 2, 3]) {
      // This point lies inside the 90 by 30 pixel box in the top left corner.
      await page.mouse.move(20, 10);
      await page.mouse.down({ clickCount });
      await page.mouse.up({ clickCount });
    }
    seen[name] = await page.evaluate(() => (window as unknown as { log: unknown[] }).log.join(', '));
  }
  // One comparison at the end shows every case that differs, where a check inside the loop would
  // stop at the first.
  expect(seen).toEqual(Object.fromEntries(Object.entries(CASES).map(([name, [, did]]) => [name, did])));
});
