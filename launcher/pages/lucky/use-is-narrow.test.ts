// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openLayer } from '#launcher/kit/layers/stack.ts';
import { useIsNarrow } from './use-is-narrow.ts';

test('the layout follows the window, but not while a sheet is open', () => {
  const { result, rerender } = renderHook(useIsNarrow, { initialProps: 0 });
  expect(result.current).toBeNull();
  rerender(1500);
  expect(result.current).toBe(false);
  let closeSheet = () => {};
  act(() => {
    closeSheet = openLayer(document.createElement('dialog'));
  });
  rerender(1100);
  expect(result.current).toBe(false);
  act(closeSheet);
  expect(result.current).toBe(true);
});
