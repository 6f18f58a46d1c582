import { expect, test } from 'vitest';
import { emitDomainEvent } from '#main/live/telemetry.ts';
import { createTerminalLog } from './terminal-log.ts';

function runStream(showsAll: boolean): string[] {
  const lines: string[] = [];
  const log = createTerminalLog((line) => lines.push(line), showsAll);
  log('info', 'Live: Gift raw', { gift: 'Rose' });
  emitDomainEvent(
    { log, telemetry: {}, now: 0 },
    { kind: 'mapping.unresolved', platform: 'tiktok', reason: 'no_mapping' },
  );
  for (const playId of ['fa642ff3-763d-4f9a-8148-89e85d8c97aa', '8703e656-aca8-4ebc-a19e-b04efa2867e5'])
    log('warn', 'Vizar: fire failed', { playId, kind: 'wheel', command: 'give_coins', code: 'MOD_ERROR' });
  log('warn', 'Vizar: fire failed', { kind: 'wheel', command: 'release_goats', code: 'MOD_ERROR' });
  return lines;
}

test('the terminal shows each trouble of a stream once, on one line, and everything when asked', () => {
  expect(runStream(false)).toEqual([
    expect.stringMatching(/^\[warn\] Vizar: fire failed \{.*give_coins.*\}$/),
    expect.stringMatching(/^\[warn\] Vizar: fire failed \{.*release_goats.*\}$/),
  ]);
  expect(runStream(true)).toHaveLength(5);
});
