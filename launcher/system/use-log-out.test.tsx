// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { heldWrites, pass } from '#launcher/data/saving/testing/held-writes.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { useLogOut } from './use-log-out.tsx';

// The save delay and the patience before the question both run on timers, so the tests move the
// clock themselves.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const press = (name: string) => act(() => void fireEvent.click(screen.getByRole('button', { name })));
/**
 * Looks without throwing, so that a test can also expect that no dialog is there.
 */
const question = () => screen.queryByRole('alertdialog');

/**
 * The smallest user of the hook: a button that starts the log-out, and the one place where its
 * question is drawn.
 */
function Menu({ onLogout, isStreaming = false }: { onLogout: () => void; isStreaming?: boolean }) {
  const { logOut, question } = useLogOut(onLogout, isStreaming);
  return (
    <>
      <button type="button" onClick={logOut}>
        Leave
      </button>
      {question}
    </>
  );
}

/**
 * Leaves while an edit still waits for its 450 ms delay. The log-out has to send it at once, and
 * the service then holds the answer until the test accepts or refuses it.
 */
async function leaveWithEdit() {
  const queue = createSaveQueue();
  const service = heldWrites<string>();
  const onLogout = vi.fn();
  renderPage(<Menu onLogout={onLogout} />);
  queue.schedule('title', 450, () => service.send('edit'));
  press('Leave');
  await pass();
  return { service, onLogout };
}

test('a log-out waits for the last edit, and asks nothing when it arrives soon', async () => {
  const { service, onLogout } = await leaveWithEdit();
  expect(onLogout).not.toHaveBeenCalled();
  // The accepted write empties the unsaved edits, which lets the log-out go on without another
  // press.
  await service.accept('edit');
  expect(onLogout).toHaveBeenCalledOnce();
  expect(question()).toBeNull();
});

test('a late answer brings the question, and then answers it', async () => {
  const { service, onLogout } = await leaveWithEdit();
  // As long as the hook's patience, so the question is due exactly now.
  await pass(1000);
  expect(question()).toBeTruthy();
  expect(onLogout).not.toHaveBeenCalled();
  await service.accept('edit');
  expect(onLogout).toHaveBeenCalledOnce();
});

// The refused edit stays unsaved, so the log-out can't finish by itself.
test('whoever keeps editing after a refusal stays, and can try again or give the edit up', async () => {
  const { service, onLogout } = await leaveWithEdit();
  await service.refuse('edit');
  await pass(1000);
  press('Keep editing');
  expect(question()).toBeNull();
  press('Leave');
  await pass(1000);
  // The second "edit" is the retry that pressing Leave again set off. It has no answer yet, so
  // nobody is logged out.
  expect([service.sent, onLogout.mock.calls]).toEqual([['edit', 'edit'], []]);
  // Confirming this question logs out directly, without waiting for the retry.
  press('Log Out');
  expect(onLogout).toHaveBeenCalledOnce();
});

test('during a stream it asks first', async () => {
  const onLogout = vi.fn();
  renderPage(<Menu onLogout={onLogout} isStreaming />);
  press('Leave');
  expect(question()?.textContent).toContain('Quitting ends your LIVE connection');
  press('Cancel');
  await pass();
  expect([question(), onLogout.mock.calls]).toEqual([null, []]);
  press('Leave');
  // This confirmation only moves on to the wait for saves. Nothing is unsaved here, so that step
  // logs out as soon as it is drawn.
  press('Log Out');
  expect(onLogout).toHaveBeenCalledOnce();
});
