// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { Picture } from './picture.tsx';

// Unmounting comes first, so that a picture still waiting for a retry clears its interval on the
// fake timers that made it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const avatar = (name: string) => <Picture src={`https://pictures.example/${name}.png`} fallback="M" />;

test('a failure belongs to one address, and ends only when a retry has loaded', () => {
  vi.useFakeTimers();
  const probe = new Image();
  // Every `new Image()` now yields the one probe, so the test can read its address and fire its
  // load by hand.
  vi.stubGlobal('Image', new Proxy(Image, { construct: () => probe }));
  const { container, rerender } = render(avatar('old'));
  fireEvent.error(screen.getByRole('presentation'));
  expect(container.innerHTML).toBe('M');

  // The remembered failure names the old address, so the new one is tried at once.
  rerender(avatar('new'));
  fireEvent.error(screen.getByRole('presentation'));
  // Exactly one retry interval: the probe gets its address, but nothing has loaded yet.
  act(() => void vi.advanceTimersByTime(60_000));
  expect(probe.src).toContain('new.png');
  expect(container.innerHTML).toBe('M');

  fireEvent.load(probe);
  expect(screen.getByRole('presentation').getAttribute('src')).toContain('new.png');
});
