// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { useRef } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useScrollToNewRows } from './use-scroll-to-row.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Each character of `ids` is one row, with the character as its id and text.
 */
function List({ ids, takesFocus }: { ids: string; takesFocus?: boolean }) {
  const list = useRef<HTMLUListElement>(null);
  const rows = [...ids].map((id) => ({ id }));
  useScrollToNewRows(list, rows, { takesFocus });
  return (
    <ul ref={list}>
      {rows.map(({ id }) => (
        <li key={id}>
          <button type="button">{id}</button>
        </li>
      ))}
    </ul>
  );
}

// Each case gives the lists in turn, then the expected scrolls as row text and `block`. From "abc"
// to "xyabc" two rows join, so the first is aligned to the start; from "abc" to "de" all rows are
// new, which counts as another list.
test.each([
  ['a new row comes into sight', ['abc', 'abcd'], ['d nearest']],
  ['of several as many as fit', ['abc', 'xyabc'], ['x start']],
  ['another list stays at its top, and then shows what joins it', ['abc', 'de', 'dfe'], ['f nearest']],
  ['a shorter or sorted list stays', ['abc', 'ac', 'ca'], []],
])('%s', (_, lists, scrolled) => {
  const seen: string[] = [];
  // A plain function, because an arrow function would not get the scrolled element as `this`.
  vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(function (this: Element, options) {
    seen.push(`${this.textContent} ${typeof options === 'object' && options.block}`);
  });
  // Starts empty, so the first list is wholly new and must not scroll either.
  const { rerender } = render(<List ids="" />);
  for (const ids of lists) {
    rerender(<List ids={ids} />);
    // Runs the delayed scroll before the next list comes, as a rerender could cancel it.
    act(() => void vi.runAllTimers());
  }
  expect(seen).toEqual(scrolled);
});

test.each([
  ['the button that added it', <button key="from" type="button" data-testid="from" />, 'd'],
  ['nobody who types', <input key="from" data-testid="from" />, ''],
])('a new row takes the focus from %s', (_, from, focused) => {
  // `from` stays outside the list under the same key, so it is still the focused element when the
  // row joins.
  const page = (ids: string) => (
    <>
      {from}
      <List ids={ids} takesFocus />
    </>
  );
  const { rerender } = render(page('abc'));
  screen.getByTestId('from').focus();
  rerender(page('abcd'));
  act(() => void vi.runAllTimers());
  // The new row's button reads "d"; an input that keeps the focus has no text content.
  expect(document.activeElement?.textContent).toBe(focused);
});
