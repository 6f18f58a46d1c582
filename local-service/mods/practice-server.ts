import { connect } from 'node:net';
import { text } from 'node:stream/consumers';

const GREETING_LIMIT_MS = 300;

/**
 * The message of the day of a practice server whose plugin takes commands over HTTP. Empty for anything else on that
 * port: a real server never speaks first, and its own plugin needs the mod's port.
 */
export function practiceServerGreeting(port: number): Promise<string> {
  const socket = connect({ port, host: '127.0.0.1', signal: AbortSignal.timeout(GREETING_LIMIT_MS) });
  return text(socket).catch(() => '');
}
