// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import type { LiveStatus } from '#shared/live/session.ts';
import { connectionLostLine, LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { mayBeOnAir } from './live.ts';

test.each<[Pick<LiveStatus, 'state' | 'message'> | undefined, boolean]>([
  [undefined, true],
  [{ state: 'reconnecting' }, true],
  [{ state: 'disconnected' }, false],
  [{ state: 'disconnected', message: LIVE_FAILURES.ended }, false],
  [{ state: 'disconnected', message: LIVE_FAILURES.tiktokNotLive }, false],
  [{ state: 'disconnected', message: connectionLostLine(12) }, true],
  [{ state: 'disconnected', message: "In the service's own words" }, true],
])('viewers may see the screen at %j: %s', (status, expected) => {
  expect(mayBeOnAir(status)).toBe(expected);
});
