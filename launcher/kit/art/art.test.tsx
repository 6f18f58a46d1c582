// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { Art } from './art.tsx';
import { cacheBust } from './cache-bust.ts';

// Unmounts what a test rendered, so the next one starts with an empty document.
afterEach(cleanup);

test('a picture is tried twice before the initial stands there, and a new address again', () => {
  const { container, rerender } = render(<Art src="https://art.example/a.png" name=" zelkova" />);
  const picture = () => container.querySelector('img');
  // The first error only changes the address on the same element; the second makes `Art` give up
  // on it.
  fireEvent.error(picture() as HTMLImageElement);
  expect(picture()?.src).toMatch(/a\.png\?cb=\d+$/);
  fireEvent.error(picture() as HTMLImageElement);
  expect(container.textContent).toBe('Z');
  // The failure is remembered by address, so b.png gets an image and its own two tries.
  rerender(<Art src="https://art.example/b.png" name="zelkova" />);
  expect(picture()?.src).toBe('https://art.example/b.png');
});

test('a fresh address keeps its query and its fragment', () => {
  expect(cacheBust('https://a.example/a.mp3?v=2#t')).toMatch(/a\.mp3\?v=2&cb=\d+#t$/);
});
