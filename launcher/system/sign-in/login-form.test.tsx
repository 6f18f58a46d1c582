// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import type { Failure } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';

const login = vi.fn();
vi.stubGlobal('api', { login });
const { LoginForm } = await import('./login-form.tsx');

afterEach(() => {
  cleanup();
  login.mockReset();
});

function show(props = {}) {
  const onAuth = vi.fn();
  render(
    <QueryClientProvider client={new QueryClient()}>
      <LoginForm onAuth={onAuth} {...props} />
    </QueryClientProvider>,
  );
  return onAuth;
}

test('sends the address without blanks and the password as typed', async () => {
  login.mockResolvedValue(ok({ user: { id: 'u1' } }));
  const onAuth = show();
  await userEvent.type(screen.getByLabelText('Email'), ' mira@example.com ');
  await userEvent.type(screen.getByLabelText('Password'), ' pass word {Enter}');
  await vi.waitFor(() => expect(onAuth).toHaveBeenCalledWith({ id: 'u1' }));
  expect(login).toHaveBeenCalledExactlyOnceWith({
    email: 'mira@example.com',
    password: ' pass word ',
    rememberMe: false,
  });
});

test.each<[Failure, string]>([
  [fail('INVALID_CREDENTIALS', ''), 'Invalid email or password.'],
  [fail('RATE_LIMITED', 'Try again in 90 seconds.'), 'wait 2 minutes before'],
  [fail('NETWORK_ERROR', 'fetch failed'), 'You’re offline.'],
  [fail('SERVER_ERROR', 'Server error: 502'), 'Something went wrong on our side.'],
  [fail('UNKNOWN', 'The network of trust'), 'The network of trust'],
])('says what is wrong and keeps what was typed: %o', async (failure, words) => {
  login.mockResolvedValue(failure);
  show({ initialEmail: 'mira@example.com' });
  await userEvent.type(screen.getByLabelText('Password'), 'secret-one{Enter}');
  expect((await screen.findByRole('alert')).textContent).toContain(words);
  expect(screen.getByLabelText<HTMLInputElement>('Password').value).toBe('secret-one');
});
