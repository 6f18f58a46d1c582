import { lstatSync, readFileSync } from 'node:fs';
import type { MutablePolicy } from './records.ts';

const MAX_POLICY_FILE_BYTES = 4096;

const COUNT = /-?\d+/.source;
const ENVELOPE_FIELDS = [
  /(?<sequence>\d+)/.source,
  /[a-z][a-z0-9_]*/.source,
  /(?:streamer|all)/.source,
  COUNT,
  COUNT,
];
/** One event: number, command, target, two amounts, and for some a third with the viewer. */
const BLACK_OPS3_EVENT_ENVELOPE = new RegExp(
  `^${ENVELOPE_FIELDS.join('\\|')}(?:\\|${COUNT}\\|[A-Za-z0-9 _.@-]{0,24})?$`,
);

const BATCH_SLOTS = 16;
const modvar = (name: string, value: string) => `modvar ${name} "${value}"`;
const sequenceOf = (envelope: string): string | undefined =>
  BLACK_OPS3_EVENT_ENVELOPE.exec(envelope)?.groups?.sequence;

/** The numbers may exceed the safe integers. */
const isGreater = (a: string, b: string): boolean => (a.length === b.length ? a > b : a.length > b.length);

function isSafeBatch(lines: readonly string[]): boolean {
  const id = /^modvar kvr_batch_id "([1-9]\d*)"$/.exec(lines[0] ?? '')?.[1];
  const count = Number(/^modvar kvr_batch_count "([1-9]\d?)"$/.exec(lines[1] ?? '')?.[1]);
  if (!id || !(count <= BATCH_SLOTS) || lines.length !== count + 3) return false;
  if (lines.at(-1) !== modvar('kvr_batch_commit', id)) return false;
  let last: string | null = null;
  for (const [slot, line] of lines.slice(2, -1).entries()) {
    const start = `modvar kvr_batch_${slot} "`;
    const sequence =
      line.startsWith(start) && line.endsWith('"') ? sequenceOf(line.slice(start.length, -1)) : undefined;
    if (!sequence || sequence === '0') return false;
    if (last === null ? sequence !== id : !isGreater(sequence, last)) return false;
    last = sequence;
  }
  return true;
}

/** What the application itself writes there while the game runs. */
export function isSafeBlackOps3EventInboxContent(text: string): boolean {
  const content = text.trim();
  const single = /^modvar kvr_event "([^"\r\n]+)"$/.exec(content)?.[1];
  return single === undefined ? isSafeBatch(content.split(/\r?\n/)) : sequenceOf(single) !== undefined;
}

const BLACK_OPS3_LAUNCH_INBOX_LINES: readonly string[] = [
  modvar('kvr_event', ''),
  modvar('kvr_batch_id', '0'),
  modvar('kvr_batch_count', '0'),
  ...Array.from({ length: BATCH_SLOTS }, (_, slot) => modvar(`kvr_batch_${slot}`, '')),
  modvar('kvr_batch_commit', ''),
];

export const BLACK_OPS3_RELEASE_LAUNCH_LINES: readonly string[] = [
  modvar('kvr_safe_test_mode', '0'),
  modvar('kvr_offline_ai_limit', '24'),
  ...BLACK_OPS3_LAUNCH_INBOX_LINES,
];

export function isSafeBlackOps3LaunchConfigContent(text: string): boolean {
  const [testMode = '', limit = '', ...inbox] = text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter((line) => line && !line.startsWith('//'));
  const enemies = Number(/^modvar kvr_offline_ai_limit "(\d\d)"$/.exec(limit)?.[1]);
  return (
    /^modvar kvr_safe_test_mode "[01]"$/.test(testMode) &&
    enemies >= 24 &&
    enemies <= 64 &&
    (!inbox.length || inbox.join('\n') === BLACK_OPS3_LAUNCH_INBOX_LINES.join('\n'))
  );
}

/** Whether a changed file still has the form that it takes in normal use. */
export function matchesMutablePolicy(path: string, policy: MutablePolicy | undefined): boolean {
  if (!policy) return false;
  try {
    const status = lstatSync(path);
    if (!status.isFile() || status.nlink > 1 || status.size > MAX_POLICY_FILE_BYTES) return false;
    const text = readFileSync(path, 'utf8').trim();
    return policy === 'bo3-event-envelope-v2'
      ? isSafeBlackOps3EventInboxContent(text)
      : isSafeBlackOps3LaunchConfigContent(text);
  } catch {
    return false;
  }
}
