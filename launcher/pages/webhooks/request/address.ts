/**
 * Reads an address, finished or not, into host, port, place and destination. describeAddress cuts
 * off the scheme and splits the remainder where the host ends. Then hostOf settles the host,
 * whereOf judges the place from it, and destinationOf comes last because it needs all of these.
 * The place is judged by the form of the host alone, without a network request.
 */
export type Place = 'pc' | 'network' | 'online';

export interface AddressInfo {
  /** Parses as an http or https URL. The other members are a best guess when it doesn't. */
  valid: boolean;
  hostname: string;
  /** Empty for none, and for the scheme's default. */
  port: string;
  /** Path, query and fragment as typed. */
  rest: string;
  where: Place;
  /** The kind of destination: Discord, Home Assistant, an automation service, or a tool on this PC. */
  helper: 'discord' | 'ha' | 'zap' | 'tool' | null;
  tool: string | null;
}

const PC_TOOLS = new Map([
  ['7474', 'Streamer.bot'],
  ['9450', 'SAMMI'],
  ['8911', 'Mix It Up'],
]);

export const HTTP_SCHEME = /^https?:\/\//i;
const IPV4 = /^(\d{1,3})\.(\d{1,3})\.\d{1,3}\.\d{1,3}$/;
/** fc00::/7 and fe80::/10. */
const PRIVATE_IPV6 = /^\[(f[cd][\da-f]{2}|fe[89ab][\da-f]):/;
const LOCAL_SUFFIX = /\.(local|lan|home|internal|home\.arpa)$/;

function isPrivateIPv4(hostname: string): boolean {
  // For a host that isn't an IPv4 address both numbers become NaN, which makes the comparisons
  // below false.
  const [, first, second] = IPV4.exec(hostname) ?? [];
  const [a, b] = [Number(first), Number(second)];
  return (
    a === 10 || (a === 172 && b >= 16 && b <= 31) || (a === 192 && b === 168) || (a === 169 && b === 254)
  );
}

/**
 * The added dots make whole labels match: ".hook.eu1.make.com" ends with ".make.com" but
 * ".remake.com" does not, and a domain counts as under itself.
 */
const isUnder = (hostname: string, domain: string): boolean => `.${hostname}`.endsWith(`.${domain}`);

function whereOf(hostname: string): Place {
  // The whole 127 range is loopback, not just 127.0.0.1.
  const isLoopback = ['::1', '[::1]'].includes(hostname) || IPV4.exec(hostname)?.[1] === '127';
  if (isLoopback || isUnder(hostname, 'localhost')) return 'pc';
  // IPv6 has to be settled before the next test, where an address without a dot would pass for a
  // machine name.
  if (hostname.startsWith('[')) return PRIVATE_IPV6.test(hostname) ? 'network' : 'online';
  const isLocal = isPrivateIPv4(hostname) || LOCAL_SUFFIX.test(hostname) || !hostname.includes('.');
  return isLocal ? 'network' : 'online';
}

function hostOf(address: string, authority: string): Pick<AddressInfo, 'valid' | 'hostname' | 'port'> {
  // Skips a user name and password. Without an @, indexOf gives -1 and the slice starts at 0.
  const guess = authority.slice(authority.indexOf('@') + 1).toLowerCase();
  const url = URL.parse(address);
  if (!url) {
    const [, hostname = guess, port = ''] = /^(.*):(\d+)$/.exec(guess) ?? [];
    return { valid: false, hostname, port };
  }
  return url.protocol === 'http:' || url.protocol === 'https:'
    ? { valid: true, hostname: url.hostname, port: url.port }
    : { valid: false, hostname: guess, port: '' };
}

type Destination = Pick<AddressInfo, 'helper' | 'tool'>;

function destinationOf({ hostname, port, rest, where }: Omit<AddressInfo, keyof Destination>): Destination {
  const isDiscord = isUnder(hostname, 'discord.com') || isUnder(hostname, 'discordapp.com');
  // The path counts too, since other Discord pages aren't webhooks. It is lowercased because rest
  // stays as typed.
  if (isDiscord && rest.toLowerCase().startsWith('/api/webhooks'))
    return { helper: 'discord', tool: 'Discord' };
  if (port === '8123' || /home-?assistant/.test(hostname)) return { helper: 'ha', tool: 'Home Assistant' };
  if (hostname === 'hooks.zapier.com') return { helper: 'zap', tool: 'Zapier' };
  if (isUnder(hostname, 'make.com') || hostname.endsWith('integromat.com'))
    return { helper: 'zap', tool: 'Make' };
  if (hostname.includes('n8n')) return { helper: 'zap', tool: 'n8n' };
  if (hostname === 'maker.ifttt.com') return { helper: 'zap', tool: 'IFTTT' };
  // A port hints at a tool only on this PC: 7474 means Streamer.bot on localhost and nothing on
  // 192.168.1.20. An unknown port still gives the 'tool' helper, without a name.
  return where === 'pc' ? { helper: 'tool', tool: PC_TOOLS.get(port) ?? null } : { helper: null, tool: null };
}

/** Where an address points, however unfinished it is. */
export function describeAddress(typed: string): AddressInfo {
  const address = typed.trim();
  const remainder = address.replace(HTTP_SCHEME, '');
  // The $ alternative matches at the end, so cut is never -1: "a.lan?who=x" is cut at 5, and so is
  // "a.lan".
  const cut = remainder.search(/[/?#]|$/);
  const host = hostOf(address, remainder.slice(0, cut));
  // The rest is sliced from the typed text because a parsed URL would percent-encode the braces of
  // a token in the path.
  const place = { ...host, rest: remainder.slice(cut) || '/', where: whereOf(host.hostname) };
  return { ...place, ...destinationOf(place) };
}

export const hostLabel = ({ hostname, port }: AddressInfo): string =>
  port ? `${hostname}:${port}` : hostname;
