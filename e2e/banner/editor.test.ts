/*
 * Drives the banner editor and follows its edits to the places where they must show: the preview,
 * the page behind the copied link, the game page and the stored account. `editorDesk` gives a
 * signed-in desk with the editor open, and one test builds its own on a line that can hold answers
 * back. Edits are saved in the background, so the tests wait for the saved notice or poll before
 * they compare stored or remote state.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { bannerEditor, card, ISLES, STAGE } from '../harness/banner-editor.ts';
import { clipboard } from '../harness/clipboard.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const BANNER = '/api/banner-overlays/banner-mira';

type Desk = Awaited<ReturnType<typeof liveDesk>>;

const withoutNotices = ({ control }: Pick<Desk, 'control'>) =>
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.giftNotices = [];
  });

async function editorDesk() {
  const desk = await liveDesk();
  withoutNotices(desk);
  return { ...desk, page: desk.screen.page, editor: await bannerEditor(desk) };
}

/**
 * Gives the ids in document order. The same function reads the preview, when narrowed to the
 * stage, and the broadcaster's page, so both can be held against one expected list.
 */
const cardsOn = ({ page }: Screen, box = 'body') =>
  page.$$eval(`${box} [data-card-id]`, (cards) => cards.map((shown) => shown.getAttribute('data-card-id')));
/**
 * Names a row by its card id and any other element by its text.
 */
const focused = ({ page }: Screen) =>
  page.evaluate(
    () => document.activeElement?.getAttribute('data-pick') ?? document.activeElement?.textContent,
  );

test('edits show in the preview, behind the copied link and after a restart; a new link ends the old one', async () => {
  const [desk, broadcaster] = await Promise.all([editorDesk(), startBroadcaster()]);
  const { screen, page, editor, control } = desk;
  // The stage's colours are the viewers'.
  expect((await axeFindings(page)).filter((finding) => !finding.includes('bv2-obs'))).toEqual([]);

  await editor.pick(card(1));
  await editor.rename('Boom');
  await page.waitForSelector(`${STAGE} ::-p-text(Boom)`);
  // Moves the open panel from card 1 to card 2, so the switch below hides card 2.
  await screen.press('Next card');
  await editor.toggle('Show this card');
  await page.keyboard.press('Escape');
  // Focus returns to the card shown last, not to the one that first opened the panel.
  expect(await focused(screen)).toBe(card(2));
  await page.focus('[aria-label="Move Boom"]');
  for (let step = 0; step < 3; step++) await page.keyboard.press('ArrowDown');
  await editor.choose('Fire');
  await editor.choose('Vertical');
  // Three steps down turn 1, 2, 3, 4, 5 into 2, 3, 4, 1, 5. Card 2 is hidden, so the stage shows
  // 3, 4, 1, 5.
  const firstCards = [3, 4, 1, 5].map(card);
  expect((await cardsOn(screen, STAGE)).slice(0, 4)).toEqual(firstCards);
  await screen.sees('Saved automatically');
  // Three key presses end in a single request for the new order.
  expect(control.requests.filter(({ path }) => path.endsWith('/reorder'))).toHaveLength(1);

  await screen.press('Add to stream');
  await page.keyboard.press('Enter');
  await screen.sees('Copied');
  const oldLink = await clipboard(screen);
  const source = await broadcaster.open(oldLink);
  await source.sees('BOOM');
  expect((await cardsOn(source)).slice(0, 4)).toEqual(firstCards);

  await screen.press('Make a new link…');
  expect(await axeFindings(page)).toEqual([]);
  await page.keyboard.press('Escape');
  // The Enter below goes to whatever has the focus, so the test waits until it is back on this
  // button.
  await expect.poll(() => focused(screen)).toBe('Make a new link…');
  await page.keyboard.press('Enter');
  await screen.press('Make new link');
  await screen.sees('New link ready.');
  await screen.press('Copy link');
  await screen.sees('Copied');
  const link = await clipboard(screen);
  // The replaced link must fail at the same time as the new one works.
  expect([(await fetch(oldLink)).ok, (await fetch(link)).ok]).toEqual([false, true]);
  // The last part of the address is what opens the banner, so it must not stand anywhere in the
  // page.
  expect(await page.content()).not.toContain(link.split('/').at(-1));

  // A crash leaves no time for a last save, so what shows afterwards had been stored before.
  await desk.crash();
  const again = await desk.reopen();
  const reopened = await bannerEditor({ screen: again, control });
  await again.page.waitForSelector(`${STAGE} .bv2-obs-vcard ::-p-text(Boom)`);
  // The hidden card 2 is still first in the editor's list, although the stage left it out.
  expect((await reopened.order()).slice(0, 4)).toEqual([2, 3, 4, 1].map(card));
  expect(reopened.stored().style).toMatchObject({ backgroundPreset: 'fire' });
  // The crashed run's log arrives after the restart. It has to be among the requests before the
  // bodies are searched for the link.
  await until('the log of the first run', () =>
    control.requests.some(({ path }) => path === '/api/desktop/logs'),
  );
  expect(JSON.stringify(control.requests.map(({ body }) => body))).not.toContain(link.split('/').at(-1));
});

test('a dragged card stays in its platform’s block, and takes its gift event along', async () => {
  const { screen, page, editor } = await editorDesk();
  const row = await page.$(`[data-sort-id="${card(1)}"]`);
  const { x = 0, y = 0 } = (await row?.boundingBox()) ?? {};
  await page.mouse.move(x + 100, y + 20);
  await page.mouse.down();
  // Holds the card near the lower edge, where the list scrolls by itself. The pointer then rests
  // until the last row has come up above it, since an earlier drop would land in the middle.
  await page.mouse.move(x + 100, 940, { steps: 4 });
  await until('the end of the list', () =>
    page
      .$eval(
        '[data-sorting]',
        (list) => list.querySelector(':scope > :last-child')?.getBoundingClientRect().bottom ?? 0,
      )
      .then((bottom) => bottom < 940),
  );
  await page.mouse.up();
  // Although dropped at the end of the list, card 1 comes to rest fifth from the end, behind 18
  // and before 24.
  expect((await editor.order()).slice(-6, -3)).toEqual([18, 1, 24].map(card));

  await screen.sees('Saved automatically');
  await editor.back();
  const rows = () =>
    page.$$eval('[data-mapping-id]', (all) => all.map((shown) => shown.getAttribute('data-mapping-id')));
  // The switched-off 14, the share 17 and the chat commands have no card, and keep their places.
  await expect.poll(async () => (await rows()).slice(12)).toEqual([15, 14, 16, 18, 17, 1, 19, 20].map(card));
});

test('with answers held back, edits from the editor and the game page all arrive', async () => {
  const desk = await startAppOnLine();
  const { screen, hold } = desk;
  withoutNotices(desk);
  await screen.logIn();
  const editor = await bannerEditor(desk);
  // Holds the answer to the first edit, so the later ones are made while it is still unanswered.
  const release = hold(`PATCH ${BANNER}/games/${ISLES}/mappings/${card(1)}`);

  await editor.pick(card(1));
  await editor.rename('Boom');
  await screen.press('Done');
  await editor.choose('Fire');
  await editor.back();
  await screen.sees('BOOM');
  await editor.choose('Carousel');
  await editor.open();
  await editor.toggle('Show the banner for Skyward Isles');
  await screen.sees('Saving…');
  // The preview shows the new layout and the new text together before anything is confirmed.
  await screen.page.waitForSelector(`${STAGE} .bv2-obs-marquee ::-p-text(Boom)`);

  release();
  await screen.sees('Saved automatically');
  // One edit from each step has to survive: the text, the background, the layout chosen on the
  // game page and the switch. A late answer that overwrote newer edits would show here.
  expect(editor.stored()).toMatchObject({
    style: { layout: 'carousel', backgroundPreset: 'fire' },
    settings: { enabled: false, mappingOverrides: { [card(1)]: { textOverride: 'Boom' } } },
  });
});

test('in the middle of a page change, a click opens the card under the pointer', async () => {
  const { screen, page, editor } = await editorDesk();
  // A slow fade keeps the leaving and the entering page on the stage together for longer.
  for (const choice of ['Vertical', 'Fade', 'Slow']) await editor.choose(choice);
  // Keeps the preview from turning the page on its own before the click does.
  await screen.press('Pause preview');
  // Runs as one piece inside the page, because separate calls from the test could miss the
  // transition.
  const opened = await page.$eval(STAGE, async (canvas) => {
    canvas.querySelector<HTMLElement>('[aria-label="Next page"]')?.click();
    await new Promise(requestAnimationFrame);
    const entering = canvas.querySelector('.bv2-obs-vertical--enter [data-card-id]');
    const { x = 0, y = 0 } = entering?.getBoundingClientRect() ?? {};
    // Clicks whatever lies on top at that point instead of the entering card itself, so a leaving
    // page that covered it would take the click and fail the test.
    document.elementFromPoint(x + 10, y + 10)?.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    return entering?.getAttribute('data-card-id');
  });
  await page.waitForSelector(`[data-pick="${opened}"][aria-pressed="true"]`);
});
