import topLevelDomains from 'tlds';
import { editDistance } from './edit-distance.ts';
import { COMMON_EMAIL_DOMAINS, KNOWN_TYPO_DOMAINS } from './mail-domains.ts';

const afterLastDot = (domain: string): string => domain.slice(domain.lastIndexOf('.') + 1);

/** The ending as name servers know it; null where the text is no domain. */
function asciiTld(domain: string): string | null {
  // Anything but a host would change what the address means.
  const address = `http://${domain}`;
  if (/[\s/\\?#:[\]%@]/.test(domain) || !URL.canParse(address)) return null;
  return afterLastDot(new URL(address).hostname);
}

const TLDS = new Set(topLevelDomains.map(asciiTld));
const COMMON: ReadonlySet<string> = new Set(COMMON_EMAIL_DOMAINS);
const COMMON_TLDS = [...new Set([...COMMON_EMAIL_DOMAINS.map(afterLastDot), 'org'])];

function splitEmail(email: string): { local: string; domain: string } | null {
  const address = email.trim();
  const at = address.lastIndexOf('@');
  const domain = address.slice(at + 1).toLowerCase();
  return at > 0 && domain ? { local: address.slice(0, at), domain } : null;
}

/** The address's ending as typed, where no such ending exists. It may be empty. */
export function unknownEmailTld(email: string): string | null {
  const parts = splitEmail(email);
  if (!parts || TLDS.has(asciiTld(parts.domain) ?? '')) return null;
  return afterLastDot(parts.domain);
}

/** The one entry that a single slip turns into the text. */
function onlyNeighbour(text: string, entries: readonly string[]): string | null {
  const [found, ...others] = entries.filter((entry) => editDistance(text, entry) === 1);
  return found && !others.length ? found : null;
}

export interface EmailSuggestion {
  email: string;
  domain: string;
  /** The typed address can't be meant. */
  certain: boolean;
}

/** The address that was probably meant. */
export function suggestEmailDomain(email: string): EmailSuggestion | null {
  const parts = splitEmail(email);
  if (!parts) return null;
  const { local, domain } = parts;
  const suggest = (meant: string, certain: boolean) => ({
    email: `${local}@${meant}`,
    domain: meant,
    certain,
  });

  const known = KNOWN_TYPO_DOMAINS.get(domain);
  if (known) return suggest(known, true);

  const hasDot = domain.includes('.');
  const unknown = unknownEmailTld(email);
  if (unknown !== null) {
    const ending = onlyNeighbour(unknown, COMMON_TLDS);
    return ending && hasDot ? suggest(domain.slice(0, domain.lastIndexOf('.') + 1) + ending, true) : null;
  }
  if (!hasDot || domain.length < 7 || COMMON.has(domain)) return null;
  const meant = onlyNeighbour(domain, COMMON_EMAIL_DOMAINS);
  return meant ? suggest(meant, false) : null;
}
