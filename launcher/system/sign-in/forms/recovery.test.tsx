// @vitest-environment happy-dom

import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { ForgotForm } from './forgot-form.tsx';
import { ResetForm } from './reset-form.tsx';
import { VerifyCard } from './verify-card.tsx';

/**
 * Shared by all tests in the file, so their answers and recorded calls have to be cleared in
 * between.
 */
const [forgotPassword, resetPassword, getMe] = [vi.fn(), vi.fn(), vi.fn()];
const api = { forgotPassword, resetPassword, getMe } satisfies ApiStubs;

afterEach(() => {
  // Resetting also drops queued one-time answers, not just the calls. An answer left over from one
  // test would otherwise be the first one served in the next.
  vi.resetAllMocks();
});
const press = (name: string) => userEvent.click(screen.getByText(name));

test('a link is asked for as often as the service allows', async () => {
  renderPage(<ForgotForm initialEmail="" onBack={() => {}} />, { api });
  await userEvent.type(screen.getByLabelText('Email'), ' mira@example.com ');
  // A wait of 0 seconds is expected to read as 1 second, so the note never tells the user to wait
  // for no time at all.
  forgotPassword.mockResolvedValueOnce(fail('RATE_LIMITED', 'Try again in 0 seconds.'));
  await press('Send reset link');
  await screen.findByText('Try again in 1 second.');
  forgotPassword.mockResolvedValue(ok({ success: true }));
  await press('Send reset link');
  // The form is replaced by the outcome, so focus has to move to its heading; it would otherwise
  // be lost with the removed button.
  expect(document.activeElement).toBe(await screen.findByText('Check your email'));
  // The address was typed with a space on either side and must go out without them.
  expect(forgotPassword).toHaveBeenCalledWith({ email: 'mira@example.com' });
  await press('Use a different email');
  expect(document.activeElement).toBe(screen.getByLabelText('Email'));
});

test('the address of an expired account is masked, and its mail arrives all the same', async () => {
  renderPage(<ForgotForm initialEmail="mira@example.com" isMasked onBack={() => {}} />, { api });
  forgotPassword.mockResolvedValue(ok({ success: true }));
  expect(screen.getByLabelText<HTMLInputElement>('Email').value).toBe('m•••••@e•••••.com');
  await press('Send reset link');
  await screen.findByText('m•••••@e•••••.com');
  expect(forgotPassword).toHaveBeenCalledWith({ email: 'mira@example.com' });
  // Asking for a different address has to end the masking and empty the field. With the old text
  // still there, or the mask still on, the typed address wouldn't read back exactly.
  await press('Use a different email');
  await userEvent.type(screen.getByLabelText('Email'), 'mira@example.com');
  expect(screen.getByLabelText<HTMLInputElement>('Email').value).toBe('mira@example.com');
});

test('a used link offers a new one, and the newest link is the one that is sent', async () => {
  const onRequestNewLink = vi.fn();
  // Builds the same form with another token, so that a rerender can stand for the arrival of a
  // newer link.
  const form = (token: string) => (
    <ResetForm accessToken={token} refreshToken="r" onDone={() => {}} onRequestNewLink={onRequestNewLink} />
  );
  const { rerender } = renderPage(form('old'), { api });
  await userEvent.type(screen.getByLabelText('New password'), 'long enough');
  await userEvent.type(screen.getByLabelText('New password again'), 'long enough');
  // Neither has to do with the link.
  resetPassword.mockResolvedValueOnce(fail('VALIDATION_ERROR', 'This password is too common.'));
  await press('Set new password');
  await screen.findByText('This password is too common.');
  // Minutes are rounded up: 90 seconds are a minute and a half and read as 2 minutes, so nobody is
  // told to come back too early.
  resetPassword.mockResolvedValueOnce(fail('RATE_LIMITED', 'Try again in 90 seconds.'));
  await press('Set new password');
  await screen.findByText('Try again in 2 minutes.');
  // A weak password and a rate limit can both be overcome with the present link, so neither may
  // suggest asking for another.
  expect(screen.queryByText('Send a new link')).toBeNull();

  resetPassword.mockResolvedValueOnce(fail('RESET_FAILED', ''));
  await press('Set new password');
  await userEvent.click(await screen.findByText('Send a new link'));
  expect(onRequestNewLink).toHaveBeenCalledOnce();

  // The form stays mounted and keeps both typed passwords, which is why the next submit works
  // without filling them in again.
  rerender(form('new'));
  resetPassword.mockResolvedValue(ok({ success: true }));
  await press('Set new password');
  await screen.findByText('Password updated');
  // Looks at the last call only, because the three failed attempts before it were sent with the
  // old token.
  expect(resetPassword).toHaveBeenLastCalledWith({
    accessToken: 'new',
    refreshToken: 'r',
    newPassword: 'long enough',
  });
});

test('an address counts as verified as soon as the service says so', async () => {
  const onVerified = vi.fn();
  const user = { id: 'u1', email: 'mira@example.com', role: 'user', roles: [] };
  // Differs from the plain user in emailVerifiedAt alone, so that field must be what decides.
  const verified = { ...user, emailVerifiedAt: '2026-01-01T00:00:00.000Z' };
  renderPage(<VerifyCard user={user} onVerified={onVerified} onLogout={() => {}} />, { api });
  // Held back, so that the second click comes during the check however slow the machine is.
  const answer = deferred<Awaited<ReturnType<typeof getMe>>>();
  getMe.mockReturnValueOnce(answer.promise);
  await userEvent.dblClick(screen.getByText('I’ve verified — check again'));
  answer.resolve(ok({ user, liveIdentities: [] }));
  await screen.findByText('Not verified yet.');
  // The double click fell into the pending check, so a second request would show up in this count.
  expect(getMe).toHaveBeenCalledOnce();
  getMe.mockResolvedValue(ok({ user: verified, liveIdentities: [] }));
  await press('I’ve verified — check again');
  // The click resolves without waiting for the answer to be handled, so the callback has to be
  // polled for.
  await vi.waitFor(() => expect(onVerified).toHaveBeenCalledWith(verified));
});
