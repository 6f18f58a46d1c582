export interface BannerText {
  text: string;
  url: string | null;
  /** "discord", or the site's name. */
  label: string | null;
}

// A bare domain ends where its name does: "example.community" isn't example.com.
const LINK =
  /(?:^|\s)(https?:\/\/\S+|(?:[a-z0-9-]+\.)+(?:com|gg|net|org|io|app|tv|co)(?![a-z0-9-]|\.[a-z0-9])(?:\/\S*)?)/i;
const SCHEME = /^https?:\/\//i;

function hostOf(url: string): string | null {
  try {
    return new URL(url).hostname;
  } catch {
    return null;
  }
}

/** Takes a link from the end of an announcement, to make a button of it. */
export function splitBannerLink(message: string): BannerText {
  const match = LINK.exec(message);
  const found = match?.[1] ?? '';
  const raw = found.replace(/[).,!?]+$/, '');
  const url = SCHEME.test(raw) ? raw : `https://${raw}`;
  const host = raw && hostOf(url);
  if (!match || !host) return { text: message, url: null, label: null };
  const label = /discord/i.test(host) ? 'discord' : host;

  const start = match.index + match[0].length - found.length;
  const before = message.slice(0, start);
  const after = message.slice(start + raw.length);
  if (/[^.!?]/.test(after.trim())) return { text: before + raw.replace(SCHEME, '') + after, url, label };
  const sentence = before.replace(/[\s:–—-]+$/, '');
  if (!sentence) return { text: host, url, label };
  return { text: /[.!?]$/.test(sentence) ? sentence : `${sentence}.`, url, label };
}
