/*
 * Opens stream pages, switches the language with a heartbeat, and expects the same pages to speak
 * German without a reload. The follower goal is read as page text, while the king's words are
 * drawn on a canvas and have to be caught by `writtenOn`. The two lucky plays are posted after the
 * switch with English labels, so their German has to come from translation.
 */
import { join } from 'node:path';
import { assert, expect, test } from 'vitest';
import { startForTest } from '#local-service/testing/start.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { luckyText } from '#shared/lucky/on-stream-text.ts';
import type { Screen } from '../harness/app.ts';
import { until } from '../harness/app.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const streamPageDir = join(process.env.KELVORI_BUILD ?? '', 'stream-page');
/**
 * Two entries share a label on purpose. `low_gravity` is listed in `catalogItemIds` and gets
 * translated, whereas `own` is not listed and keeps the name it was given.
 */
const NAMES = { lightning: 'Strike with lightning', low_gravity: 'Low gravity', own: 'Low gravity' };

function playOf(kind: LuckyKind) {
  const composed = composeLuckyPlay({
    playId: kind,
    kind,
    profileGameId: 'game-skyward-isles',
    style: { holdMs: 8000 },
    entries: Object.entries(NAMES).map(([id, label]) => ({ id, label, weight: 10 })),
    winnerId: 'lightning',
    // Together with the fixed seed this composes the same play on each run.
    randomInt: () => 0,
    seed: 7,
    strings: {
      attribution: luckyText.attribution(kind, 'Noor'),
      plateTitle: luckyText.plateTitle(kind),
      upNext: luckyText.upNext('Mia'),
    },
    attribution: { nickname: 'Noor', avatarUrl: null, source: 'gift' },
    localize: { upNextNames: ['Mia'], upNextMore: 0, catalogItemIds: ['lightning', 'low_gravity'] },
  });
  assert(composed);
  return composed.message;
}

/** What a canvas writes from now on. */
const writtenOn = ({ page }: Screen) =>
  page.evaluate(() => {
    const written = new Set<string>();
    const { fillText } = CanvasRenderingContext2D.prototype;
    // A plain `function` is needed here, since `this` must be the drawing context. The saved
    // original is called as well, so the page still draws its text.
    CanvasRenderingContext2D.prototype.fillText = function (text, ...place) {
      written.add(text);
      fillText.call(this, text, ...place);
    };
    // Later `evaluate` calls cannot reach this closure, so the set is left on `window` for them.
    Object.assign(window, { written });
  });

test('pages that are open change to the window’s language, down to events without a name of their own', async () => {
  const { call } = await startForTest({ streamPageDir });
  const { open } = await startBroadcaster();
  const overlay = async (type: string) =>
    open((await call(`GET /stream-overlays/overlay-${type}/obs-url`)).data.obsUrl);
  const { widgets } = (await call('GET /lucky-widgets')).data;
  const [goal, king] = [await overlay('follower_goal'), await overlay('king_of_the_hill')];
  const [wheel, cards] = [await open(widgets.wheel.obsUrl), await open(widgets.cards.obsUrl)];
  await call('PATCH /stream-overlays/overlay-follower_goal', { defaultConfig: { goal: 1500 } });
  // Seeing the English wording and number format first proves that the German below is a change,
  // not the starting state.
  await goal.sees('1,500 to go');
  // Installed before the heartbeat, or the words drawn right after the switch would be missed.
  await writtenOn(king);

  const heartbeat = { activity: 'app_open', tiktokState: 'disconnected', language: 'de' };
  await call('POST /presence/heartbeat', heartbeat);
  await goal.sees('noch 1.500');
  await until('the king’s invitation', () =>
    king.page.evaluate(() => (window as never as { written: Set<string> }).written.has('Sende ein Geschenk')),
  );

  for (const kind of ['wheel', 'cards'] as const)
    await call(`POST /lucky-widgets/${kind}/play`, playOf(kind));
  await wheel.sees('Gedreht von Noor');
  await wheel.sees('Blitz einschlagen lassen');
  await cards.sees('Karte gezogen!');
  // The pages may put no-break spaces between words or before the percent sign; plain ones let the
  // literals below match.
  const text = (await cards.text()).replaceAll('\u00a0', ' ');
  // Both "Geringe Schwerkraft" and "Low gravity" must appear, one for each of the entries that
  // share a label. Three weights of 10 give 10 / 30, shown as 33 %.
  for (const words of ['Gezogen von Noor', 'Als Nächstes: Mia', 'Geringe Schwerkraft', 'Low gravity', '33 %'])
    expect(text).toContain(words);
});
