// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { QgConfirm } from './dialog.tsx';

afterEach(cleanup);

/**
 * Two buttons share one question, so a late `onClose` from the first would also close the second.
 */
function Page({ remove, onDone }: { remove: () => Promise<void>; onDone?: () => void }) {
  const [asked, setAsked] = useState<string | null>(null);
  return (
    <>
      {['Rose', 'Crown'].map((name) => (
        <button key={name} type="button" onClick={() => setAsked(name)}>
          {name}
        </button>
      ))}
      {asked && (
        <QgConfirm
          title={asked}
          confirmLabel="Delete"
          onConfirm={remove}
          onClose={() => setAsked(null)}
          {...{ onDone }}
        >
          …
        </QgConfirm>
      )}
    </>
  );
}

// Escape dismisses the dialog itself; Tab and Enter reach Cancel, the one button still enabled
// while the work runs.
test.each(['{Escape}', '{Tab}{Enter}'])(
  'a question is left by %s while its work goes on, whose end closes no other',
  async (keys) => {
    // Stays pending until the test resolves it, which keeps the dialog busy while the keys are
    // pressed.
    const work = deferred<void>();
    const onDone = vi.fn();
    render(<Page remove={() => work.promise} onDone={onDone} />);
    await userEvent.click(screen.getByText('Rose'));
    await userEvent.click(screen.getByText('Delete'));
    await userEvent.keyboard(keys);
    expect(screen.queryByRole('alertdialog')).toBeNull();
    // Leaving the dialog returns the focus to the button that opened it.
    expect(document.activeElement).toBe(screen.getByText('Rose'));

    await userEvent.click(screen.getByText('Crown'));
    // The first question's work ends while the second is open. The first is unmounted by then, so
    // neither its `onDone` nor its `onClose` may run.
    await act(async () => work.resolve());
    expect(screen.getByRole('alertdialog', { name: 'Crown' })).toBeTruthy();
    expect(onDone).not.toHaveBeenCalled();
  },
);

test('a question closes when its work is done, and stays when that fails', async () => {
  // Rejects the first call only; the second uses the resolving implementation.
  const remove = vi.fn(async () => {}).mockRejectedValueOnce(new Error('Refused'));
  render(<Page remove={remove} />);
  await userEvent.click(screen.getByText('Rose'));
  await userEvent.click(screen.getByText('Delete'));
  // After the failure the dialog is still there, no longer busy, with the focus back on Cancel.
  expect(document.activeElement?.textContent).toBe('Cancel');
  await userEvent.click(screen.getByText('Delete'));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});
