// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { useRef } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useScrollToNewRows } from './use-scroll-to-row.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function List({ ids }: { ids: string }) {
  const list = useRef<HTMLUListElement>(null);
  const rows = [...ids].map((id) => ({ id }));
  useScrollToNewRows(list, rows);
  return (
    <ul ref={list}>
      {rows.map(({ id }) => (
        <li key={id}>{id}</li>
      ))}
    </ul>
  );
}

test.each([
  ['a new row comes into sight', ['abc', 'abcd'], ['d nearest']],
  ['of several as many as fit', ['abc', 'xyabc'], ['x start']],
  ['another list stays at its top, and then shows what joins it', ['abc', 'de', 'dfe'], ['f nearest']],
  ['a shorter or sorted list stays', ['abc', 'ac', 'ca'], []],
])('%s', (_, lists, scrolled) => {
  const seen: string[] = [];
  vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(function (this: Element, options) {
    seen.push(`${this.textContent} ${typeof options === 'object' && options.block}`);
  });
  const { rerender } = render(<List ids="" />);
  for (const ids of lists) {
    rerender(<List ids={ids} />);
    act(() => void vi.runAllTimers());
  }
  expect(seen).toEqual(scrolled);
});
