// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest';
import { keepFocusOffBody } from './keep-focus.ts';

test.each([
  ['the next row', 'b', 'c'],
  ['the row before the last', 'c', 'b'],
])('a removed row hands the focus to %s', async (_, removed, heir) => {
  const rows = ['a', 'b', 'c'].map((id) => `<li><button id="${id}"></button></li>`).join('');
  document.body.innerHTML = `<ul>${rows}</ul><button id="far"></button>`;
  onTestFinished(keepFocusOffBody());
  const button = document.getElementById(removed);
  button?.focus();
  button?.parentElement?.remove();
  await vi.waitFor(() => expect(document.activeElement?.id).toBe(heir));
});
