/*
 * Pins the masked form of ordinary addresses and of ones with two @ signs, no dot or no name.
 */
import { expect, test } from 'vitest';
import { maskEmail } from './mask-email.ts';

test.each([
  ['mira@mail.example.org', 'm•••••@m•••••.org'],
  ['a@b@host.net', 'a•••••@h•••••.net'],
  ['mira@localhost', 'm•••••@•••••'],
  ['mira@.org', 'm•••••@•••••'],
  ['@example.org', '•••••'],
  ['mira', '•••••'],
])('%s reads %s', (email, masked) => expect(maskEmail(email)).toBe(masked));
