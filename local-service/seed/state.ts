/*
 * Builds the state for a first start: seeded accounts, and empty lists for everything else.
 */
import type { State } from '../store.ts';
import { seededAccounts } from './accounts.ts';

export const seedState = async (now: number): Promise<State> => ({
  firstStart: now,
  accounts: await seededAccounts(now),
  signIns: [],
  passwordResets: [],
  verifications: [],
});
