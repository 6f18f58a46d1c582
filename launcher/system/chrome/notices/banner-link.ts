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
    return new URL(url).host;
  } catch {
    return null;
  }
}

/** Takes a link from the end of an announcement, to make a button of it. */
export function splitBannerLink(message: string): BannerText {
  const raw = LINK.exec(message)?.[1]?.replace(/[).,!?]+$/, '');
  const url = raw && (SCHEME.test(raw) ? raw : `https://${raw}`);
  const host = url && hostOf(url);
  if (!raw || !host) return { text: message, url: null, label: null };
  const label = /discord/i.test(host) ? 'discord' : host;

  const at = message.indexOf(raw);
  const after = message.slice(at + raw.length).trim();
  if (/[^.!?]/.test(after)) return { text: message.replace(raw, () => raw.replace(SCHEME, '')), url, label };
  const before = message.slice(0, at).replace(/[\s:–—-]+$/, '');
  if (!before) return { text: host, url, label };
  return { text: /[.!?]$/.test(before) ? before : `${before}.`, url, label };
}
