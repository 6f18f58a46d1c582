/*
 * Spoils an HTTP call in the way a Fault orders. Delay and hold come first, then one outcome: no
 * answer, a dropped connection, or a single kind of body. The checks run in order of precedence,
 * so hang wins over drop and a named body over data. When nothing matches, false tells the caller
 * to answer as usual.
 */
import type { ServerResponse } from 'node:http';
import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { statusOfCode } from './errors.ts';
import type { Fault } from './faults.ts';

export function sendJson(response: ServerResponse, status: number, body: unknown): void {
  response.writeHead(status, { 'content-type': 'application/json', 'cache-control': 'no-store' });
  response.end(JSON.stringify(body));
}

/** Carries out an ordered fault; true when the call has been answered, or never will be. */
export async function misbehave(clock: Clock, response: ServerResponse, fault: Fault): Promise<boolean> {
  if (fault.delayMs) await wait(clock, fault.delayMs);
  await fault.heldBy;
  // Nothing is written, so the call stays open; true keeps the caller from answering it.
  if (fault.hang) return true;
  if (fault.drop) {
    response.destroy();
    return true;
  }
  // This must precede writeHead, which sends the headers. It also stays on the response when false
  // is returned, so the usual answer carries it.
  if (fault.retryAfter) response.setHeader('retry-after', String(fault.retryAfter));
  if (fault.body === 'html') {
    response.writeHead(fault.status ?? 502, 'Bad Gateway', { 'content-type': 'text/html' });
    response.end('<!doctype html><title>502 Bad Gateway</title><h1>502 Bad Gateway</h1>');
  } else if (fault.body === 'text') {
    response.writeHead(fault.status ?? 200, { 'content-type': 'text/plain' });
    response.end('OK');
  } else if (fault.body === 'cut' || fault.body === 'stall') {
    response.writeHead(fault.status ?? 200, { 'content-type': 'application/json' });
    // The JSON breaks off inside a string. With 'cut' the response ends there and can't be parsed;
    // with 'stall' it never ends.
    response.write('{"ok":true,"data":{"ga');
    if (fault.body === 'cut') response.end();
  } else if (fault.body === 'no-data') {
    sendJson(response, fault.status ?? 200, { ok: true });
  } else if (fault.data !== undefined) {
    sendJson(response, fault.status ?? 200, { ok: true, data: fault.data });
  } else if (fault.code || fault.status) {
    const message = fault.retryAfter
      ? `Too many tries. Try again in ${fault.retryAfter} seconds.`
      : 'This was ordered by a test.';
    // A status alone gets INTERNAL_ERROR as its code; a code alone gets the status that
    // statusOfCode gives it.
    const error = { code: fault.code ?? 'INTERNAL_ERROR', message };
    sendJson(response, fault.status ?? statusOfCode(error.code), { ok: false, error });
  } else return false;
  return true;
}
