/*
 * Keeps passwords and sign-ins for the local service. Passwords are stored as salted scrypt
 * hashes. A sign-in hands its random token to the caller and stores just the token's hash with an
 * account id and an end time, so each later lookup hashes the given token first. Functions that
 * alter the sign-ins report it through `store.changed()`.
 */
import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { Account } from '#shared/account/account.ts';
import { DAY_MS } from '#shared/clock.ts';
import type { AccountRecords } from './records.ts';
import type { Store } from './store.ts';

/** One streamer's account with everything that belongs to it. */
export interface StoredAccount extends Account, AccountRecords {
  password: string;
}

const derive = promisify(scrypt) as (password: string, salt: string, length: number) => Promise<Buffer>;

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16).toString('hex');
  // The stored form is salt, colon, hash: 32 and 64 hex characters. The salt goes into scrypt as
  // its hex text, so checking must pass that same text and not the decoded bytes.
  return `${salt}:${(await derive(password, salt, 32)).toString('hex')}`;
}

export async function passwordMatches(password: string, stored: string): Promise<boolean> {
  const [salt = '', hash = ''] = stored.split(':');
  // `timingSafeEqual` throws when lengths differ, so `stored` must hold a 32-byte hash as written
  // by `hashPassword`. Anything shorter rejects instead of answering false.
  return timingSafeEqual(await derive(password, salt, 32), Buffer.from(hash, 'hex'));
}

/** Tokens are as good as passwords: only their hashes are kept. */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');

/**
 * Returns a test to pass to `find` or `filter`. Case doesn't count, and spaces around the given
 * address are ignored.
 */
export const sameEmail = (email: string) => (account: StoredAccount) =>
  account.user.email.toLowerCase() === email.trim().toLowerCase();

/** Opens a sign-in and returns the cookie's value. */
export function openSignIn(store: Store, account: StoredAccount, now: number, rememberMe = false): string {
  const token = randomBytes(32).toString('base64url');
  // Ended sign-ins are cleared out here, whoever they belong to. One that ends exactly now counts
  // as ended, as it does in `accountOfToken`.
  const signIns = store.state.signIns.filter((signIn) => signIn.expiresAt > now);
  signIns.push({
    hash: hashToken(token),
    accountId: account.user.id,
    expiresAt: now + (rememberMe ? 30 * DAY_MS : DAY_MS),
  });
  store.state.signIns = signIns;
  store.changed();
  return token;
}

/** Gives a sign-in at least another day. Returns the milliseconds that it has left: none once it has ended. */
export function prolongSignIn(store: Store, token: string, now: number): number {
  const hash = hashToken(token);
  const signIn = store.state.signIns.find((entry) => entry.hash === hash);
  if (!signIn) return 0;
  // The later end wins, so a remembered sign-in with 29 days left keeps them, while one with three
  // hours left gets a full day.
  signIn.expiresAt = Math.max(signIn.expiresAt, now + DAY_MS);
  store.changed();
  return signIn.expiresAt - now;
}

export function endSignIn(store: Store, token: string): void {
  const hash = hashToken(token);
  // An unknown token removes nothing and is no error.
  store.state.signIns = store.state.signIns.filter((signIn) => signIn.hash !== hash);
  store.changed();
}

/**
 * Undefined covers an unknown token, an ended sign-in and an account that is no longer stored.
 */
export function accountOfToken(store: Store, token: string, now: number): StoredAccount | undefined {
  const hash = hashToken(token);
  const signIn = store.state.signIns.find((entry) => entry.hash === hash && entry.expiresAt > now);
  return signIn && store.state.accounts.find((account) => account.user.id === signIn.accountId);
}

export function endAllSignIns(store: Store, { user }: StoredAccount): void {
  // Matches by account and not by token, so the sign-in of whoever asks for this ends too.
  store.state.signIns = store.state.signIns.filter((signIn) => signIn.accountId !== user.id);
  store.changed();
}
