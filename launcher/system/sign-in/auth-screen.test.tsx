// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import type { AuthView } from '#launcher/data/app-view.ts';
import { account } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { QuietAuthScreen } from './auth-screen.tsx';

const api = {
  getNews: async () => ok([]),
  getChangelogs: async () => fail('NETWORK_ERROR', ''),
  // Sign-up succeeds while getMe below is refused. That pair leads the first test to the notice on
  // the log-in form.
  signUp: async () => ok({ user: account('u1').user }),
  getMe: async () => fail('UNAUTHORIZED', ''),
  setAppLanguage: vi.fn<Api['setAppLanguage']>(async () => ({
    ok: false,
    error: { code: 'INVALID_LANGUAGE', message: '' },
  })),
} satisfies ApiStubs;

/**
 * getByText throws when the text is missing or found twice, so each press also checks that there
 * is exactly one such element.
 */
const press = (name: string) => userEvent.click(screen.getByText(name));
const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
const NOTICE = 'We couldn’t sign you in yet.';

/**
 * Plays the parent that owns the view, and holds nothing else. As initialEmail is empty, an
 * address seen in a later form must have been carried over by the card.
 */
function Host() {
  const [view, setView] = useState<AuthView['kind']>('login');
  return (
    <QuietAuthScreen
      view={view}
      onNavigate={setView}
      onAuth={() => {}}
      resetTokens={null}
      verifyUser={null}
      onLogout={() => {}}
      initialEmail=""
      version="v1.0.0"
      updateDismissed={false}
      onDismissUpdate={() => {}}
    />
  );
}

test('a look at the log-in loses nothing; an address goes from form to form, and the notice stays with the log-in', async () => {
  renderPage(<Host />, { api });
  // Its form comes with the first use.
  await act(async () => screen.getByText('Create account').click());
  // Waits for the field, since the form is loaded lazily; the later lookups can be immediate.
  await userEvent.type(await screen.findByLabelText('Email'), 'mira@example.com');
  await userEvent.type(field('Password'), 'long enough');
  await press('Log in');
  await press('Create account');
  // The log-in tab has unmounted the sign-up form in between, so these values come from the draft
  // that the card keeps.
  expect(field('Email').value).toBe('mira@example.com');
  expect(field('Password').value).toBe('long enough');
  await userEvent.type(field('Password again'), 'long enough');
  await userEvent.click(field('I agree to the'));
  await press('Create my account');
  await screen.findByText(NOTICE);
  // This is now the log-in form's field, filled with the address typed for the sign-up. With that
  // in place, the focus goes to the password.
  expect(field('Email').value).toBe('mira@example.com');
  expect(document.activeElement).toBe(field('Password'));

  await press('Forgot password?');
  expect(field('Email').value).toBe('mira@example.com');
  await press('Back to log in');
  expect(field('Email').value).toBe('mira@example.com');
  // Leaving for the forgotten password cleared the notice, while the address made the whole round
  // trip.
  expect(screen.queryByText(NOTICE)).toBeNull();
});

test('the language is chosen with the arrow keys, and holds whatever becomes of storing it', async () => {
  renderPage(<Host />, { api });
  const trigger = screen.getByLabelText(/^Language: /);
  await userEvent.click(trigger);
  // The open list puts the focus on the language in use.
  expect(document.activeElement?.textContent).toBe('English');
  await userEvent.keyboard('{ArrowUp}{ArrowUp}{Enter}');
  // The label changes some time after the key press, so the check is repeated until it holds.
  await expect.poll(() => trigger.textContent).toBe('日本語');
  expect(document.activeElement).toBe(trigger);
  // The stub answers with a failure, and the choice holds all the same. One call in total shows
  // that moving through the list stores nothing. The mock is shared by both tests and not reset
  // between them, so the first must not change the language.
  expect(api.setAppLanguage).toHaveBeenCalledExactlyOnceWith('ja');
});
