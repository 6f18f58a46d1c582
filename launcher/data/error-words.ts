import { t } from '#launcher/kit/text.ts';
import { parseFailure } from '#shared/failures/parse-failure.ts';

/** How Node and Chromium word a request that got no answer. A sentence that goes on after it explains it already. */
const UNREACHED_RE = /(fetch failed|failed to fetch|net::ERR_\w+)$/i;
/** Requests that went to a game, not to the service. */
const GAME_CODES = ['MOD_UNREACHABLE', 'WEBHOOK_ERROR'];
/** The transport's own words for a mod that is silent, whatever the cause. */
const SILENT_MOD_RE = /^(Could not connect to game mod|Mod answered HTTP|MOD_UNREACHABLE$)/;
const DISK_FULL_RE = /\b(ENOSPC|EDQUOT)\b/;
const REFUSED_DOWNLOAD_RE = /^(Error: )?Download failed with status \d+$/;
/** How the main process begins the message of a failure that it has no words for. */
const CATCH_ALL_RE = /^Error: /;

/** A line of the main process in the streamer's language. What the service or the system words itself stays as it is. */
function inTheirLanguage(line: string): string {
  const known = parseFailure(line);
  if (!known) return line;
  // A reason may be such a line itself.
  const values = Object.entries(known.params).map(([name, value]) => [name, inTheirLanguage(value)]);
  return t(known.key, Object.fromEntries(values));
}

/**
 * Why something failed, as the streamer reads it. A runtime's own error text belongs in the log and in the technical
 * details only.
 */
export function plainWords({ code, message }: { code?: string; message: string }): string {
  if (code === 'DISK_FULL' || DISK_FULL_RE.test(message)) {
    return t('The disk is full. Free some space and try again.');
  }
  if (code === 'UNEXPECTED_ERROR') return t('Something went wrong');
  const isUnreached = UNREACHED_RE.test(message);
  if (SILENT_MOD_RE.test(message) || (isUnreached && GAME_CODES.includes(code ?? ''))) {
    return t('The game isn’t responding. Make sure it is running.');
  }
  if (code === 'NETWORK_ERROR') {
    return t('We can’t reach Kelvori. Check your internet connection, then try again.');
  }
  if (REFUSED_DOWNLOAD_RE.test(message)) {
    return t("The mod download isn't available right now — please try again in a few minutes.");
  }
  if (isUnreached) return t('Connection failed — check your internet');
  return inTheirLanguage(message.replace(CATCH_ALL_RE, ''));
}

/** The same for whatever was thrown. A `TypeError` and its like are faults of the code and explain nothing. */
export function reasonOf(error: unknown): string {
  const isWorded = error instanceof Error && (error.name === 'Error' || error.name === 'IpcError');
  return (isWorded && plainWords({ message: error.message })) || t('Something went wrong');
}
