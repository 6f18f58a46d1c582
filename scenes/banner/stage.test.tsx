// @vitest-environment happy-dom
import { act, cleanup, render, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bannerItemOf } from '#shared/banner/banner-item.ts';
import { BannerOverlayStageV2 } from './stage.tsx';
import { useFiredCards } from './use-fired-cards.ts';

// Fake time lets each test stop just before and just after a timer is due.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Unmounting comes first, so that the hooks clear their timers on the same fake clock that set
  // them.
  cleanup();
  vi.useRealTimers();
});
/**
 * The timers set state, and act applies those updates before the next expectation.
 */
const pass = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

test('a vertical page stays until it has left, also when the new one renders again', () => {
  const stage = (id: string) => (
    <BannerOverlayStageV2
      style={{ layout: 'vertical', verticalTransition: 'slide', fontFamily: 'Impact' }}
      items={[bannerItemOf({ id, trigger: 'gift' }, { override: { textOverride: id } })]}
    />
  );
  const { container, rerender } = render(stage('old'));
  rerender(stage('new'));
  pass(600);
  // This makes a new array for the same page. It must neither start the leave timer afresh nor
  // drop the old page.
  rerender(stage('new'));
  expect(container.querySelector('.bv2-obs-vertical--leave')?.textContent).toBe('old');
  pass(50);
  expect(container.textContent).toBe('new');
});

test('each card’s firings are forgotten once its own effect is over', () => {
  const { result } = renderHook(useFiredCards);
  const [, fire] = result.current;
  act(() => ['a', 'b'].forEach(fire));
  pass(1500);
  // b's timer starts again here and now ends at 3500 ms, while a's ends at 2000. At 3000 b is
  // therefore left, with both its firings counted.
  act(() => fire('b'));
  pass(1500);
  expect(result.current[0]).toEqual({ b: 2 });
});
