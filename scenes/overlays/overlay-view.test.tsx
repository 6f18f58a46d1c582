// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { overlayTexts } from '#shared/stream-overlays/on-stream-text.ts';
import { STREAM_OVERLAY_REGISTRY as TYPES } from '#shared/stream-overlays/registry.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { STREAM_OVERLAY_TYPES } from '#shared/stream-overlays/types.ts';
import type { Translate } from '#shared/text-key.ts';
import { fillParams } from '#shared/text-key.ts';
import { SceneTextContext } from '../common/text.ts';
import type { OverlayContent } from './overlay-view.tsx';
import { StreamOverlayView } from './overlay-view.tsx';

// The tests query the whole document, so what one has rendered must be gone before the next. Real
// timers return even when a test with fake ones fails halfway.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const viewer = (name: string) => ({ name, avatar: null });
const texts = (selector: string) => [...document.querySelectorAll(selector)].map((part) => part.textContent);

/**
 * The state stays fixed at 250 of the 1000 between `from` and `goal`, a quarter of the way; only
 * the look and the key vary.
 */
const goal = (look: object, celebrateKey = 0) => (
  <StreamOverlayView
    type="like_goal"
    style={TYPES.like_goal.sanitizeStyle({ font: 'system', ...look })}
    state={{ current: 1250, goal: 2000, from: 1000, label: 'Boss', reached: false, visible: true }}
    celebrateKey={celebrateKey}
    locale="de"
  />
);

test('a goal shows the progress of its present step', () => {
  const { rerender } = render(goal({ design: 'card' }));
  // The figures follow the locale "de", with a point in 1.250 and a no-break space before the
  // percent sign.
  expect(texts('.kvrlg-t, .kvrlg-ft > *')).toEqual(['1.250 / 2.000 - Boss', '750 to go', '25\u00a0%']);
  rerender(goal({ design: 'arcade' }));
  // A quarter of 12 blocks.
  expect(texts('.is-on')).toHaveLength(3);
});

// The second key comes 1000 ms into the first celebration and must get its full 2600 ms: at 2599
// the pieces are still there, one more millisecond ends them. The last render changes only the
// palette, with a new style object but the same key and effect, so nothing may start.
test('each new key starts the confetti anew, and nothing else does', () => {
  vi.useFakeTimers();
  const confetti = () => document.querySelector('.kvrlg-confetti');
  const { rerender } = render(goal({ celebrate: 'confetti' }));
  expect(confetti()).toBeNull();
  rerender(goal({ celebrate: 'confetti' }, 1));
  const first = confetti();
  act(() => void vi.advanceTimersByTime(1000));
  rerender(goal({ celebrate: 'confetti' }, 2));
  act(() => void vi.advanceTimersByTime(2599));
  expect(confetti()?.children).toHaveLength(18);
  expect(confetti()).not.toBe(first);
  act(() => void vi.advanceTimersByTime(1));
  rerender(goal({ celebrate: 'confetti', palette: 'lime' }, 2));
  expect(confetti()).toBeNull();
});

// The second place stands left of the first, hence Leo before Mia. Places without a gifter show a
// dash, and those from the fourth on become rows below the podium.
test.each([
  [1, ['Mia'], []],
  [2, ['Leo', 'Mia'], []],
  [5, ['Leo', 'Mia', '—'], ['4—', '5—']],
])('a podium of %i places with two gifters', (slots, steps, rest) => {
  const entries = ['Mia', 'Leo'].map((name) => ({ viewer: viewer(name), value: 5 }));
  const style = TYPES.top_gifters.sanitizeStyle({ font: 'system', design: 'podium' });
  render(<StreamOverlayView type="top_gifters" style={style} state={{ entries, slots, visible: true }} />);
  expect([texts('.kvro-col .kvro-nm'), texts('.kvro-row')]).toEqual([steps, rest]);
});

// The top gift shows its value whatever the count, a streak shows its count even at 1, and the
// last gifter's count appears only above 1.
test.each([
  ['top_gift', 3, ['1,200']],
  ['top_streak', 1, ['x1']],
  ['last_gifter', 1, []],
  ['last_gifter', 3, ['x3']],
] as const)('the number of %s for a count of %i', (type, count, numbers) => {
  const state = {
    gift: { name: 'Star', image: null, value: 1200, count },
    viewer: viewer('Mia'),
    visible: true,
  };
  const style = TYPES[type].sanitizeStyle({ font: 'system' });
  render(<StreamOverlayView type={type} style={style} state={state} locale="en" />);
  expect(texts('.kvro-val, .kvro-x')).toEqual(numbers);
});

// The name "$&" would insert the matched placeholder if it were used as a plain replacement
// string. {NAME} counts as {name}, while the unknown {team} stays as written. The selector finds
// the whole text first, then each bold name in it.
test("an alert sets the viewer's name in bold wherever the template asks for it", () => {
  const { sanitizeStyle, initialState } = TYPES.follower_alert;
  const style = sanitizeStyle({ font: 'system', template: '{NAME} joined {team}, hi {name}' });
  render(
    <StreamOverlayView
      type="follower_alert"
      style={style}
      state={initialState({}, true)}
      sampleViewer={viewer('$&')}
    />,
  );
  expect(texts('.kvro-w, .kvro-w b')).toEqual(['$& joined {team}, hi $&', '$&', '$&']);
});

/**
 * The cast is needed because TypeScript cannot tie a generic type to its member of the union.
 */
function newOverlay<T extends StreamOverlayType>(type: T) {
  const { sanitizeStyle, sanitizeDefaultConfig, initialState } = TYPES[type];
  const state = initialState(sanitizeDefaultConfig({}), true);
  return { type, style: sanitizeStyle({ font: 'system' }), state } as OverlayContent;
}

// The translator notes each key it is asked for. Comparing sets works in both directions: a text
// that is said but not listed fails, and so does one that is listed but never said.
test.each(STREAM_OVERLAY_TYPES)('the stream page gets a translation of all that %s says', (type) => {
  const said = new Set<string>();
  const note: Translate = (key, params) => {
    said.add(key);
    return fillParams(key, params);
  };
  render(
    <SceneTextContext value={note}>
      <StreamOverlayView {...newOverlay(type)} />
    </SceneTextContext>,
  );
  expect(said).toEqual(new Set(overlayTexts(type)));
});
