/*
 * Compares each row's test state with what was last told about it, and raises a toast when a
 * failure is new.
 */
import { useEffect, useRef } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { MappingTestState } from './use-mapping-tests.ts';

/** Toasts the reason of each failed test; the row only has room for "Failed". Rows that fail alike share one. */
export function useTestToasts(
  mappings: readonly TriggerMapping[],
  states: ReadonlyMap<string, MappingTestState>,
  describe: (mapping: TriggerMapping) => string,
): void {
  const t = useT();
  // The failure already told, by mapping id. Without it, each run of the effect would repeat the
  // toast.
  const told = useRef(new Map<string, string>());
  const last = useRef({ id: '', result: '' });
  useEffect(() => {
    for (const mapping of mappings) {
      const result = states.get(mapping.id)?.result;
      if (!result?.startsWith('✗')) {
        // Any state but a failure clears the memory, a new run's empty result included, so the
        // same failure after a retry is told again.
        told.current.delete(mapping.id);
      } else if (told.current.get(mapping.id) !== result) {
        told.current.set(mapping.id, result);
        // A new reason takes its toast id from the first row that has it. If A and then B fail
        // alike, both use A's id.
        if (last.current.result !== result) last.current = { id: mapping.id, result };
        notify.error(t('Test failed: {name}', { name: describe(mapping) }), {
          id: `qg-test-${last.current.id}`,
          description: result.slice(1).trim(),
        });
      }
    }
  }, [mappings, states, describe, t]);
}
