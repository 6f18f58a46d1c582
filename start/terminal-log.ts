import { inspect } from 'node:util';
import type { Log } from '#shared/log.ts';
import { DOMAIN_EVENT } from '#shared/log.ts';

/** Most entries fit on one line; a stack keeps its own. */
const LINE_LENGTH = 240;
const IDS = /[\da-f]{8}-[\da-f-]{27}/g;

/**
 * Shows warnings and errors to whoever started the application, each once: a stream may repeat one with every gift.
 * The session log has every entry, and with `showsAll` the terminal too.
 */
export function createTerminalLog(write: (line: string) => void, showsAll: boolean): Log {
  const shown = new Set<string>();
  const isNews = (line: string) => {
    const kind = line.replace(IDS, '');
    return !shown.has(kind) && shown.add(kind);
  };
  return (level, message, meta) => {
    // Domain events are statistics: a failure among them also has an entry of its own.
    if (!showsAll && (level === 'info' || message === DOMAIN_EVENT)) return;
    const details = meta ? ` ${inspect(meta, { breakLength: LINE_LENGTH })}` : '';
    const line = `[${level}] ${message}${details}`;
    if (showsAll || isNews(line)) write(line);
  };
}
