// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { QuietConfirm } from './confirm.tsx';
import { QuietSheet } from './sheet.tsx';

// A sheet left open by one test would make `dialog()` in the next find two, and throw.
afterEach(cleanup);

/**
 * Looked up anew on each call. A `QuietConfirm` has the role "alertdialog" unless told otherwise,
 * so this doesn't find it.
 */
const dialog = () => screen.getByRole<HTMLDialogElement>('dialog');

/**
 * An owner as sheets expect it: it mounts the sheet to open it, and unmounts it when asked to
 * close.
 */
function Page() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <button type="button" onClick={() => setOpen(true)}>
        Open
      </button>
      {open && (
        <QuietSheet size="s" label="Sheet" onEscape={() => setOpen(false)}>
          …
        </QuietSheet>
      )}
    </>
  );
}

test('the focus goes back to the button that opened it', async () => {
  render(<Page />);
  await userEvent.click(screen.getByText('Open'));
  // No `initialFocus` was given, so the dialog element itself takes the focus.
  expect(document.activeElement).toBe(dialog());
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(document.activeElement).toBe(screen.getByText('Open'));
});

test('a sheet that opened by itself leaves the focus to the page', async () => {
  const page = (open: boolean) => (
    <>
      <main tabIndex={-1}>Page</main>
      {open && (
        <QuietSheet size="s" label="Sheet">
          …
        </QuietSheet>
      )}
    </>
  );
  // The sheet is there from the first render, so no button had the focus before it and there is
  // none to return to.
  const { rerender } = render(page(true));
  rerender(page(false));
  // Tried repeatedly, so the focus may also move a little after the sheet is gone.
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByRole('main')));
});

test('the second press of a double-click that opened it neither closes it nor answers its question', () => {
  const onBackdrop = vi.fn();
  const onConfirm = vi.fn();
  const { rerender } = render(
    <QuietSheet size="s" label="Sheet" onBackdrop={onBackdrop}>
      …
    </QuietSheet>,
  );
  // `detail` is the browser's click count, 2 for the second press of a double-click. happy-dom
  // lays nothing out, so the dialog's box is empty and a press at x = 5 counts as beside it.
  const press = (detail: number) => fireEvent.mouseDown(dialog(), { clientX: 5, detail });
  // The sheet sees just the second press, as the first one landed on whatever opened it.
  press(2);
  expect(onBackdrop).not.toHaveBeenCalled();
  press(1);
  expect(onBackdrop).toHaveBeenCalledOnce();

  // Another component in the same place, so the first sheet is unmounted and the question starts
  // fresh.
  rerender(
    <QuietConfirm
      icon="trash"
      title="Sure?"
      confirmLabel="Delete"
      onConfirm={onConfirm}
      onCancel={vi.fn()}
    />,
  );
  // Here `singlePress` around `onConfirm` drops the press; a click with a count of 1 goes through
  // below.
  fireEvent.click(screen.getByText('Delete'), { detail: 2 });
  expect(onConfirm).not.toHaveBeenCalled();
  fireEvent.click(screen.getByText('Delete'), { detail: 1 });
  expect(onConfirm).toHaveBeenCalledOnce();
});

test('focus that its owner has moved on stays where it is', async () => {
  const page = (open: boolean) => (
    <>
      <button type="button">Opener</button>
      <button type="button">Next</button>
      {open && (
        <QuietSheet size="s" label="Sheet">
          …
        </QuietSheet>
      )}
    </>
  );
  const { rerender } = render(page(false));
  // The button has the focus when the sheet mounts, so it is the one that would get it back.
  screen.getByText('Opener').focus();
  rerender(page(true));
  // Stands for an owner that sends the focus elsewhere before it closes the sheet. Giving it back
  // to the opener would then undo that choice.
  screen.getByText('Next').focus();
  rerender(page(false));
  expect(document.activeElement).toBe(screen.getByText('Next'));
});

test('a closing that its owner did not ask for is reported, and undone', async () => {
  const dismissed = vi.fn();
  render(
    <QuietSheet size="s" label="Sheet" onEscape={dismissed}>
      …
    </QuietSheet>,
  );
  // Closes the element directly, as a browser may do by itself, without going through the owner.
  await act(async () => dialog().close());
  expect(dismissed).toHaveBeenCalledOnce();
  // The mock doesn't unmount the sheet, so for its owner it is still open, and the element has to
  // match that.
  expect(dialog().open).toBe(true);
});

test('a file field inside that was left without a file is no wish to leave', () => {
  const dismissed = vi.fn();
  render(
    <QuietSheet size="s" label="Sheet" onEscape={dismissed}>
      <input type="file" title="Picture" />
    </QuietSheet>,
  );
  // A file field fires "cancel" when its chooser is closed without a choice. The event has the
  // same name as the one a dialog fires for Escape, and it bubbles up to the dialog.
  screen.getByTitle('Picture').dispatchEvent(new Event('cancel', { bubbles: true }));
  expect(dismissed).not.toHaveBeenCalled();
});

test('Tab goes round inside the newest sheet', async () => {
  render(
    <>
      <QuietSheet size="s" label="Below">
        <button type="button">Below</button>
      </QuietSheet>
      <QuietSheet size="s" label="Above">
        <button type="button">First</button>
        <button type="button" disabled>
          Off
        </button>
        <button type="button">Last</button>
      </QuietSheet>
    </>,
  );
  // The upper sheet has the focus from opening, so the first Tab enters it at its first button.
  await userEvent.tab();
  expect(document.activeElement?.textContent).toBe('First');
  // Going back from the first button wraps round to the last. It skips the disabled one, and
  // doesn't reach the sheet below.
  await userEvent.tab({ shift: true });
  expect(document.activeElement?.textContent).toBe('Last');
  await userEvent.tab();
  expect(document.activeElement?.textContent).toBe('First');
});

test('a question can’t be left while its answer is being carried out', async () => {
  const onCancel = vi.fn();
  // The same question in both states, so the rerender changes `pending` on a mounted dialog, as a
  // failed action would.
  const ask = (pending: boolean) => (
    <QuietConfirm
      icon="trash"
      title="Delete?"
      confirmLabel="Delete"
      pendingLabel="Deleting…"
      pending={pending}
      onConfirm={() => {}}
      onCancel={onCancel}
    />
  );
  const { rerender } = render(ask(true));
  // The buttons are Cancel and Delete, in that order.
  expect(screen.getAllByRole<HTMLButtonElement>('button').map((button) => button.disabled)).toEqual([
    true,
    true,
  ]);
  expect(screen.getByText('Deleting…')).toBeTruthy();
  // While pending, the sheet is given no `onEscape`, so the key has nobody to report to and the
  // question stays.
  await userEvent.keyboard('{Escape}');
  expect(onCancel).not.toHaveBeenCalled();
  // Once the action has ended, the handler is back, and the same key cancels.
  rerender(ask(false));
  await userEvent.keyboard('{Escape}');
  expect(onCancel).toHaveBeenCalledOnce();
});
