import { homedir } from 'node:os';
import { basename } from 'node:path';

const USER_FOLDER = /(?<!\w)(Users|home)([\\/]+)(?:[^\\/\r\n]+(?=[\\/])|[^\\/\s"']+)/gi;
// Only tried where a word begins: a long text without an end would be read again from each of its letters.
const EMAIL = /(?<![a-z0-9._%+-])[a-z0-9._%+-]+@[a-z0-9.-]+\.[a-z]{2,}/gi;
const SIGNED_TOKEN = /eyJ[\w-]+\.[\w.-]+/g;
const TOKEN_LIKE = /[A-Za-z0-9_=-]{30,}/g;
const PLACEHOLDERS = ['user', 'email', 'redacted'];

const scrubFolders = (text: string) => text.replace(USER_FOLDER, '$1$2<user>');

function scrubName(text: string, home: string): string {
  const name = basename(home);
  if (name.length < 2 || PLACEHOLDERS.includes(name.toLowerCase())) return text;
  const literal = name.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  return text.replace(new RegExp(`(?<![A-Za-z0-9])${literal}(?![A-Za-z0-9])`, 'gi'), '<user>');
}

/** Removes the user's folder and name, e-mail addresses and tokens from a text that leaves this machine. */
export function redactLogMessage(text: string, home = homedir()): string {
  // E-mail addresses before the name, and the name before the folders, or half of one would be left.
  const named = scrubFolders(scrubName(text.replace(EMAIL, '<email>'), home));
  return named.replace(SIGNED_TOKEN, '<redacted>').replace(TOKEN_LIKE, '<redacted>');
}

/** The same for a path, which may hold long names. */
export const redactPath = <T extends string | null | undefined>(path: T, home = homedir()): T =>
  (path ? scrubFolders(scrubName(path, home)) : path) as T;
