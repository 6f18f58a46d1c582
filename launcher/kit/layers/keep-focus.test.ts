// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest';
import { keepFocusOffBody } from './keep-focus.ts';

// With `b` gone, `a` lies in the row before and is passed over, so `c` is the first stop after it.
// With `c` gone nothing follows, and the last remaining stop, `b`, is taken.
test.each([
  ['the next row', 'b', 'c'],
  ['the row before the last', 'c', 'b'],
])('a removed row hands the focus to %s', async (_, removed, heir) => {
  const rows = ['a', 'b', 'c'].map((id) => `<li><button id="${id}"></button></li>`).join('');
  // `far` would win only if the list had no tab stop left.
  document.body.innerHTML = `<ul>${rows}</ul><button id="far"></button>`;
  onTestFinished(keepFocusOffBody());
  const button = document.getElementById(removed);
  button?.focus();
  button?.parentElement?.remove();
  // The focus moves in a timer after the mutation is observed, hence the wait.
  await vi.waitFor(() => expect(document.activeElement?.id).toBe(heir));
});

test('a screen that replaces another takes the focus at its page, not at its last button', async () => {
  document.body.innerHTML = '<div><form><button>Agree</button></form></div>';
  onTestFinished(keepFocusOffBody());
  document.querySelector('button')?.focus();
  const screen = document.querySelector('div') as HTMLElement;
  // With a `tabindex` of -1, `main` isn't a tab stop; it is found by its own selector.
  screen.innerHTML = '<main tabindex="-1"><button>Play</button></main><button>Report a bug</button>';
  await vi.waitFor(() => expect(document.activeElement?.tagName).toBe('MAIN'));
});

test('what takes the place of a pressed button gets the focus at its first control', async () => {
  document.body.innerHTML =
    '<button>Tab</button><p><button id="offer">Set a goal</button></p><small></small>';
  onTestFinished(keepFocusOffBody());
  const offer = document.getElementById('offer');
  offer?.focus();
  // `small` stays as the next sibling, so the search looks between it and the first button.
  offer?.parentElement?.replaceWith(
    ...['goal', 'label'].map((id) => Object.assign(document.createElement('input'), { id })),
  );
  await vi.waitFor(() => expect(document.activeElement?.id).toBe('goal'));
});
