/*
 * Issues a random token for an account, keeps its hash in the store, and mails the token inside a
 * link. When that link is opened, the token from the path is hashed again, matched with the stored
 * entry, and the entry's account is marked as verified.
 */
import { randomBytes } from 'node:crypto';
import type { StoredAccount } from '../accounts.ts';
import { hashToken } from '../accounts.ts';
import type { Page } from '../pages.ts';
import type { Service } from '../service.ts';
import { textPage } from './legal-pages.ts';

export async function sendVerification(service: Service, { user }: StoredAccount): Promise<void> {
  const token = randomBytes(24).toString('base64url');
  // Stored before the mail goes out, so the link can be matched by the time it arrives.
  service.store.state.verifications.push({ hash: hashToken(token), accountId: user.id });
  service.store.changed();
  await service.mails.send(
    user.email,
    'Verify your email',
    `Open this link in your browser, then go back to Kelvori:\n\n${service.origin}/verify/${token}`,
  );
}

/** Where the link in the mail leads. */
export const verificationPages: readonly Page[] = [
  {
    at: 'GET /verify/:token',
    answer({ service, params }) {
      const { state } = service.store;
      const hash = hashToken(params.token ?? '');
      const found = state.verifications.find((entry) => entry.hash === hash);
      // An unknown token leaves found undefined, which matches no user id, so the answer is null.
      const account = state.accounts.find(({ user }) => user.id === found?.accountId);
      if (!account) return null;
      account.user.emailVerifiedAt ??= new Date(service.clock.now()).toISOString();
      service.store.changed();
      const body = textPage('Your email is verified', ['Go back to Kelvori and check again.']);
      return { type: 'text/html; charset=utf-8', body, shared: true };
    },
  },
];
