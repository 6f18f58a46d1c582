// @vitest-environment happy-dom

import { act, fireEvent, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { Failure } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { LoginForm } from './login-form.tsx';

/**
 * Shared by all tests here, so a test may change an answer midway; beforeEach puts the successful
 * ones back and forgets earlier calls.
 */
const login = vi.fn();
const getMe = vi.fn();
const api = { login, getMe } satisfies ApiStubs;

beforeEach(() => {
  login.mockReset().mockResolvedValue(ok({ user: { id: 'u1' } }));
  getMe.mockReset().mockResolvedValue(ok({ user: { id: 'u1' }, liveIdentities: [] }));
});

const typeIn = (label: string, text: string) => userEvent.type(screen.getByLabelText(label), text);
/**
 * Polls, because the words appear after a request has settled. It reads the text of the whole
 * page, where neighbouring elements join without a blank.
 */
const seen = (words: string) => vi.waitFor(() => expect(document.body.textContent).toContain(words));

function show(props = {}) {
  const on = { onAuth: vi.fn(), onForgot: vi.fn() };
  renderPage(<LoginForm {...on} {...props} />, { api });
  return on;
}

test('sends the address without blanks and the password as typed, once', async () => {
  const { onAuth, onForgot } = show();
  await typeIn('Email', ' mira@example.com ');
  await userEvent.click(screen.getByText('Forgot password?'));
  expect(onForgot).toHaveBeenCalledWith('mira@example.com');
  // The second Enter must not start another log-in. The blanks around the password have to
  // survive, unlike those around the address.
  await typeIn('Password', ' pass word {Enter}{Enter}');
  await vi.waitFor(() => expect(onAuth).toHaveBeenCalledExactlyOnceWith({ id: 'u1' }));
  expect(login).toHaveBeenCalledExactlyOnceWith({
    email: 'mira@example.com',
    password: ' pass word ',
    rememberMe: false,
  });
});

// "90 seconds" is rounded up to 2 minutes, and a message without a number gives "a few minutes".
// The last row has the word "network" in its message but carries a code, so it must not be taken
// for being offline.
test.each<[Failure, string]>([
  [fail('INVALID_CREDENTIALS', ''), 'Invalid email or password.'],
  [fail('RATE_LIMITED', 'Try again in 90 seconds.'), 'wait 2 minutes before'],
  [fail('RATE_LIMITED', 'Slow down.'), 'wait a few minutes before'],
  [fail('NETWORK_ERROR', 'fetch failed'), 'You’re offline.'],
  [fail('SERVER_ERROR', 'Server error: 502'), 'Something went wrong on our side.'],
  [fail('UNKNOWN', 'The network of trust'), 'The network of trust'],
])('says what is wrong and keeps what was typed: %o', async (failure, words) => {
  login.mockResolvedValue(failure);
  show({ initialEmail: 'mira@example.com' });
  expect(document.activeElement).toBe(screen.getByLabelText('Password'));
  await typeIn('Password', 'secret-one{Enter}');
  await seen(words);
  expect(screen.getByRole('alert').textContent).toContain(words);
  expect(screen.getByLabelText<HTMLInputElement>('Password').value).toBe('secret-one');
});

test.each<[Failure, string]>([
  [fail('NETWORK_ERROR', 'fetch failed'), 'You’re offline.'],
  [fail('UNAUTHORIZED', 'Sign in first.'), 'Couldn’t log you inSomething went wrong'],
])('an account check that fails after the log-in frees the form: %o', async (failure, words) => {
  // The log-in itself still succeeds here; only the account check after it fails, so onAuth must
  // wait.
  getMe.mockResolvedValue(failure);
  const { onAuth } = show({ initialEmail: 'mira@example.com' });
  await typeIn('Password', 'secret-one{Enter}');
  await seen(words);
  expect(onAuth).not.toHaveBeenCalled();
  getMe.mockResolvedValue(ok({ user: { id: 'u1' }, liveIdentities: [] }));
  // Enter alone is enough, since the password must still be in the field.
  await typeIn('Password', '{Enter}');
  await vi.waitFor(() => expect(onAuth).toHaveBeenCalledOnce());
});

test('the rest of a word that was meant for the page before never lands in the password', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // Moves the fake clock by half a second inside act, so that React applies what the timers set
  // off.
  const pass = () => act(() => vi.advanceTimersByTimeAsync(500));
  show({ lockedEmail: { email: 'mira@example.com', hasUnsaved: true, onNotYou() {} } });
  const password = screen.getByLabelText('Password');
  // Keys come 500 ms apart, two seconds in all, and each has to hold the focus back anew. A single
  // delay counted from the first render would run out in the middle of the word.
  for (const key of 'word') {
    await pass();
    fireEvent.keyDown(document.body, { key });
    expect(document.activeElement).not.toBe(password);
  }
  // One second without a key is enough for the password to get the focus.
  await pass();
  await pass();
  expect(document.activeElement).toBe(password);
});
