// @vitest-environment happy-dom

import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import type { SignupDraft } from './signup-form.tsx';
import { SignupForm } from './signup-form.tsx';

const signUp = vi.fn();
const getMe = vi.fn();
const api = { signUp, getMe } satisfies ApiStubs;

/**
 * Passed to the form as its callbacks. They are mocks too, so the reset before each test clears
 * them along with the API.
 */
const on = { onAuth: vi.fn(), onExists: vi.fn(), onOpenLegal: vi.fn() };
/**
 * Plays the owner that keeps the draft; with a fixed draft, nothing typed would ever appear in the
 * fields.
 */
function Host() {
  const [draft, onDraft] = useState<SignupDraft>({
    email: '',
    password: '',
    confirmation: '',
    agreed: false,
  });
  return <SignupForm {...{ draft, onDraft }} {...on} />;
}
// Prepares the successful path: the sign-up works and the account can be read afterwards. A test
// may still change the answers after rendering, because they are given when the mocks are called.
beforeEach(() => {
  vi.resetAllMocks();
  signUp.mockResolvedValue(ok({ user: { id: 'u1' } }));
  getMe.mockResolvedValue(ok({ user: { id: 'u1' }, liveIdentities: [] }));
  renderPage(<Host />, { api });
});

const submit = () => userEvent.click(screen.getByText('Create my account'));
const terms = () => screen.getByLabelText('I agree to the');
/**
 * Clearing a field also focuses it, and the paste then goes to the focused field. The password is
 * repeated by default, so a mismatch needs the third argument.
 */
async function fill(email: string, password = 'long enough', again = password) {
  for (const [label, text] of Object.entries({ Email: email, Password: password, 'Password again': again })) {
    await userEvent.clear(screen.getByLabelText(label));
    await userEvent.paste(text);
  }
}

test('holds an address back that was probably mistyped, then asks for the terms', async () => {
  await fill('Mira@hotmaik.com');
  await submit();
  expect(screen.getByText('Did you mean Mira@hotmail.com?')).toBeTruthy();
  expect(document.activeElement).toBe(screen.getByLabelText('Email'));
  await userEvent.click(screen.getByText('Keep mine'));
  // The kept address no longer holds the form back, so this second submit gets as far as the
  // missing tick.
  await submit();
  expect(document.activeElement).toBe(terms());
  expect(screen.getByRole('alert').textContent).toBe('Tick this box to create your account');
  expect(signUp).not.toHaveBeenCalled();
  await userEvent.click(terms());
  await submit();
  await vi.waitFor(() => expect(on.onAuth).toHaveBeenCalledWith({ id: 'u1' }));
  // What the user insisted on is sent as it stands, spelling and capitals included, and once in
  // spite of three submits.
  expect(signUp).toHaveBeenCalledExactlyOnceWith({ email: 'Mira@hotmaik.com', password: 'long enough' });
});

test('a known typo is never sent, an unknown ending when the streamer insists', async () => {
  await userEvent.click(terms());
  await fill('mira@gmial.com');
  // Here the hint offers only the correction, unlike for the address in the test before, which
  // could be kept.
  expect(screen.queryByText('Keep mine')).toBeNull();
  await userEvent.click(screen.getByText('Use that'));
  expect(screen.getByLabelText<HTMLInputElement>('Email').value).toBe('mira@gmail.com');
  await fill('mira@example.nosuchending');
  await submit();
  expect(screen.getByText('“.nosuchending” isn’t a real email ending.')).toBeTruthy();
  // The first submit after an unknown ending only raises the question; it takes "Keep mine" and
  // another submit to send it.
  expect(signUp).not.toHaveBeenCalled();
  await userEvent.click(screen.getByText('Keep mine'));
  await submit();
  expect(signUp).toHaveBeenCalledOnce();
});

test('two different passwords are no account, and a known address leads to the log-in', async () => {
  // The sign-up itself still succeeds, but no account can be read after it, which is how the form
  // recognises this case.
  getMe.mockResolvedValue(fail('UNAUTHORIZED', ''));
  await userEvent.click(terms());
  // The two differ in one capital letter, so the comparison has to be exact.
  await fill(' mira@example.com ', 'long enough', 'Long enough');
  await submit();
  expect(screen.getByText('Passwords do not match.')).toBeTruthy();
  await fill(' mira@example.com ');
  await submit();
  await vi.waitFor(() => expect(on.onExists).toHaveBeenCalledWith('mira@example.com'));
  expect(on.onAuth).not.toHaveBeenCalled();
});

test('a password that was shortened after a failure isn’t sent by "Try again"', async () => {
  signUp.mockResolvedValue(fail('NETWORK_ERROR', 'fetch failed'));
  await userEvent.click(terms());
  await fill('mira@example.com');
  await submit();
  await screen.findByText('You’re offline.');
  await fill('mira@example.com', 'short');
  // Retrying runs the whole submit again on the present draft instead of repeating the old
  // request, so the 5 characters of "short" are caught.
  await userEvent.click(screen.getByText('Try again'));
  expect(screen.getByText('Password must be at least 8 characters.')).toBeTruthy();
  // The one call is the attempt that failed offline.
  expect(signUp).toHaveBeenCalledOnce();
});
