/*
 * Reads the state of Smart App Control from the registry through reg.exe and keeps the answer for
 * a minute, unless the caller wants a fresh one.
 */
import { cachedFor } from '#shared/async.ts';
import type { SmartAppControlState } from '#shared/games/mod-diagnostics.ts';
import type { Machine } from '../machine.ts';

const POLICY_KEY = 'HKLM\\SYSTEM\\CurrentControlSet\\Control\\CI\\Policy';
const POLICY_VALUE = 'VerifiedAndReputablePolicyState';
const STATE_TTL_MS = 60_000;
/**
 * The order matters: the registry number is the index into this list.
 */
const STATES: readonly SmartAppControlState[] = ['off', 'on', 'evaluation'];

/** The state of Smart App Control, with which Windows runs only programs that it knows. Null when it can't be read. */
export function createSmartAppControl(machine: Machine) {
  const read = cachedFor(
    STATE_TTL_MS,
    async (): Promise<SmartAppControlState> => {
      if (machine.platform !== 'win32') return null;
      const args = ['query', POLICY_KEY, '/v', POLICY_VALUE];
      const output = await machine.run('reg.exe', args, { timeoutMs: 3000 }).catch(() => '');
      const value = new RegExp(`${POLICY_VALUE}\\s+REG_DWORD\\s+0x([0-9a-f]+)`, 'i').exec(output)?.[1];
      // "0x1" gives "on". Without a match the index is NaN, and like a number above 2 it finds
      // nothing and gives null.
      return STATES[Number.parseInt(value ?? '', 16)] ?? null;
    },
    { clock: machine.clock },
  );
  return async ({ fresh = false } = {}): Promise<SmartAppControlState> => {
    // Forgetting the kept answer first makes the read below ask Windows again.
    if (fresh) read.forget();
    return read();
  };
}

export const isSmartAppControlBlocking = (
  state: SmartAppControlState,
  blockedFiles: readonly string[],
): boolean => state === 'on' && blockedFiles.length > 0;
