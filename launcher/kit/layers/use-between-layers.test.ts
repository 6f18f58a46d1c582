// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openLayer } from './stack.ts';
import { useBetweenLayers } from './use-between-layers.ts';

test('a value is followed, but not while a menu, or the dialog that it has opened, is open', () => {
  let close = () => {};
  // Closes the earlier layer before opening the next, so the stack is empty for a moment.
  const open = () => {
    close();
    close = openLayer(document.createElement('dialog'));
  };
  const { result, rerender } = renderHook<string | null, string | null>(useBetweenLayers, {
    initialProps: null,
  });
  expect(result.current).toBeNull();
  rerender('wide');
  expect(result.current).toBe('wide');
  act(open);
  rerender('narrow');
  // `narrow` is already waiting here, and that empty moment must not let it through.
  act(open);
  expect(result.current).toBe('wide');
  // Closing the last layer is enough to apply the waiting value, without another `rerender`.
  act(close);
  expect(result.current).toBe('narrow');
});
