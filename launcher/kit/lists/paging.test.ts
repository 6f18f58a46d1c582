// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useInfiniteCount } from './paging.ts';

test('the count grows by pages, reaches the chosen item, and starts over with a new filter', () => {
  const rendered: number[] = [];
  const { result, rerender } = renderHook(
    (options) => {
      const paging = useInfiniteCount(300, { pageSize: 60, ...options });
      rendered.push(paging.shown);
      return paging;
    },
    { initialProps: { resetKey: '', mustInclude: 60 } },
  );
  // Index 60 is the 61st item, so it needs a second page: ceil(61 / 60) * 60 = 120.
  expect(result.current.shown).toBe(120);

  act(() => {
    result.current.loadMore();
    result.current.loadMore();
  });
  // Both calls count, 120 + 60 + 60, and dropping the required item doesn't shrink the list.
  rerender({ resetKey: '', mustInclude: 0 });
  expect(result.current).toMatchObject({ shown: 240, hasMore: true });

  // Emptied so that the maximum covers each render from here on, even one that React replaces at
  // once.
  rendered.length = 0;
  rerender({ resetKey: 'rose', mustInclude: -1 });
  expect(Math.max(...rendered)).toBe(60);

  rerender({ resetKey: 'rose', mustInclude: 299 });
  expect(result.current).toMatchObject({ shown: 300, hasMore: false });
});
