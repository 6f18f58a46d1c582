/*
 * Reads the seeded account through the control's `edit`, with a callback that changes nothing.
 */
import type { StoredAccount } from '#local-service/accounts.ts';
import type { LocalService } from '#local-service/index.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';

/** What the service holds of the seeded streamer. */
export function storedAccount(control: LocalService['control']): StoredAccount {
  let found: StoredAccount | undefined;
  control.edit(SEEDED_LOGIN.email, (account) => {
    found = account;
  });
  // Still undefined here if `edit` hasn't run the callback by the time it returns.
  if (!found) throw new Error('The seeded account is missing');
  return found;
}
