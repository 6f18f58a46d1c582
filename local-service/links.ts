import { randomBytes } from 'node:crypto';
import type { StoredAccount } from './accounts.ts';
import type { Service } from './service.ts';
import type { StreamState } from './streams.ts';

/** Pages that a broadcasting program shows. */
export type StreamPage = 'overlay' | 'classic' | 'wheel' | 'cards' | 'mute-wheel' | 'banner';

export interface StreamLink {
  page: StreamPage;
  /** The record that the page shows; empty where an account has only one. */
  target: string;
  secret: string;
}

export const linkBase = ({ origin }: Service, page: StreamPage): string => `${origin}/stream/${page}/`;

/** The link of a page, made when somebody first asks for it. */
export function linkOf(service: Service, account: StoredAccount, page: StreamPage, target = ''): string {
  const present = account.links.find((link) => link.page === page && link.target === target);
  const link = present ?? { page, target, secret: randomBytes(18).toString('base64url') };
  if (!present) {
    account.links.push(link);
    service.store.changed();
  }
  return `${linkBase(service, page)}${link.secret}`;
}

/** Pages that still have the old link lose their connection at once. */
export function dropLink(service: Service, account: StoredAccount, page: StreamPage, target = ''): void {
  const fits = (link: StreamLink) => link.page === page && link.target === target;
  for (const { secret } of account.links.filter(fits)) service.streams.end(secret);
  account.links = account.links.filter((link) => !fits(link));
  service.store.changed();
}

export function renewLink(service: Service, account: StoredAccount, page: StreamPage, target = ''): string {
  dropLink(service, account, page, target);
  return linkOf(service, account, page, target);
}

export function findLink({ store }: Service, page: string, secret: string) {
  for (const account of store.state.accounts) {
    const link = account.links.find((candidate) => candidate.page === page && candidate.secret === secret);
    if (link) return { account, link };
  }
  return null;
}

const secretOf = ({ links }: StoredAccount, page: StreamPage, target: string): string =>
  links.find((link) => link.page === page && link.target === target)?.secret ?? '';

/** What `sendTo` has kept for a page. */
export const postedTo = ({ streams }: Service, account: StoredAccount, page: StreamPage, target = '') =>
  streams.posted(secretOf(account, page, target));

export const sourceOf = ({ streams }: Service, account: StoredAccount, page: StreamPage, target = '') =>
  streams.source(secretOf(account, page, target));

/** Changes what a page shows. `once` is for what must not play again, in a later event or on a page opened later. */
export function sendTo(
  service: Service,
  account: StoredAccount,
  page: StreamPage,
  target: string,
  change: StreamState,
  once?: StreamState,
): void {
  const secret = secretOf(account, page, target);
  if (secret) service.streams.update(secret, change, once);
}
