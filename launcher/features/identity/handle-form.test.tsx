// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { waitingToasts } from '#launcher/kit/toast/notify.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { HandleForm } from './handle-form.tsx';

/**
 * Renders the form with a stored TikTok name and mocked callbacks. Props given by a test win over
 * the mocks, but the returned actions are still the defaults, so a test that passes its own onSave
 * has to check that one and not the returned one.
 */
function open(props: Partial<Parameters<typeof HandleForm>[0]> = {}) {
  const actions = {
    onSave: vi.fn(async () => {}),
    onDone: vi.fn(),
    onCancel: vi.fn(),
    onOpenSettings: vi.fn(),
  };
  const { unmount } = renderPage(
    <HandleForm platform="tiktok" handle="Mira.Plays" locked={false} {...actions} {...props} />,
  );
  const field = screen.getByLabelText<HTMLInputElement>('Username');
  // Clears first, because the field starts with the stored name and typing would only add to it.
  const type = async (text: string) => {
    await userEvent.clear(field);
    await userEvent.type(field, text);
  };
  return { ...actions, unmount, field, type, save: screen.getByText<HTMLButtonElement>('Save') };
}

// The third row differs from the stored Mira.Plays in case alone, and still counts as the current
// name.
test.each([
  ['tiktok', 'a', '2–24 letters'],
  ['tiktok', 'late-night', '2–24 letters'],
  ['tiktok', 'mira.plays', 'Current'],
  ['youtube', 'late night', 'No spaces in the username'],
] as const)('on %s "%s" can’t be saved', async (platform, text, reason) => {
  const { save, type, onSave } = open({ platform });
  // Enter tries the keyboard's way to submit, which the disabled button alone wouldn't prove to be
  // blocked.
  await type(`${text}{Enter}`);
  // With exact off a part of the text is enough, so the table can hold just the start of a
  // message.
  expect(screen.getByText(reason, { exact: false })).toBeTruthy();
  expect(save.disabled).toBe(true);
  expect(onSave).not.toHaveBeenCalled();
});

test('what the service refuses stays typed, with its reason, and can be sent again', async () => {
  const onSave = vi.fn().mockRejectedValueOnce(new Error('This name is taken')).mockResolvedValueOnce({});
  const { field, type, onDone } = open({ onSave });
  // The at sign is dropped from the field, while the trailing space stays in it and is only left
  // out of what is saved: "late.night " is shown, "late.night" is sent.
  await type('@late.night {Enter}');
  expect((await screen.findByRole('alert')).textContent).toBe('This name is taken');
  expect(field.value).toBe('late.night ');
  // Adds no text, so the second call must carry the same identity as the first.
  await userEvent.type(field, '{Enter}');
  expect(onSave.mock.calls).toEqual(Array(2).fill([{ platform: 'tiktok', handle: 'late.night' }]));
  // Once for two tries: the refused one must not count as done.
  expect(onDone).toHaveBeenCalledOnce();
});

test('a name that turns out to be stored is current, and asks for no other try', async () => {
  const form = (handle: string) => (
    <HandleForm
      platform="tiktok"
      handle={handle}
      locked={false}
      onSave={() => Promise.reject(new Error('No answer'))}
      onCancel={() => {}}
    />
  );
  const { rerender } = renderPage(form('mira'));
  // Typed without clearing, so "mira" becomes "mira2".
  await userEvent.type(screen.getByLabelText('Username'), '2{Enter}');
  await screen.findByText('No answer');
  // The form keeps its place in the tree and so its typed text, while the stored name catches up
  // with it. The save had reported a failure, so the old error has to go when the names agree.
  rerender(form('mira2'));
  expect(screen.getByText('Current')).toBeTruthy();
  expect(screen.queryByText('No answer')).toBeNull();
});

test('a refusal is told even if the form has closed meanwhile', async () => {
  // A placeholder until the form calls onSave; the promise then puts its own reject here, which
  // lets the test refuse after the form is gone.
  let refuse = (_reason: Error) => {};
  const { type, unmount } = open({
    onSave: () =>
      new Promise((_resolve, reject) => {
        refuse = reject;
      }),
  });
  await type('late.night{Enter}');
  unmount();
  refuse(new Error('This name is taken'));
  // The rejection is handled only after refuse has returned, so the toast is polled for and not
  // read at once.
  await expect
    .poll(() => waitingToasts.get())
    .toMatchObject([{ title: 'Failed to update username', description: 'This name is taken' }]);
});

test('during a stream the name is only shown', () => {
  // The initial text differs from the stored name and would be fit to save, so it is the lock that
  // disables the button here.
  const { field, save } = open({ locked: true, initialText: 'somebody.else' });
  expect([field.disabled, save.disabled]).toEqual([true, true]);
  expect(screen.getByText("Locked while you're LIVE. End LIVE to change it.")).toBeTruthy();
});
