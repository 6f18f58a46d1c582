import { useEffect, useRef } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { MappingTestState } from './use-mapping-tests.ts';

/** Toasts the reason of each failed test once; the row only has room for "Failed". */
export function useTestToasts(
  mappings: readonly TriggerMapping[],
  states: ReadonlyMap<string, MappingTestState>,
  describe: (mapping: TriggerMapping) => string,
): void {
  const t = useT();
  const told = useRef(new Map<string, string>());
  useEffect(() => {
    for (const mapping of mappings) {
      const result = states.get(mapping.id)?.result;
      if (!result?.startsWith('✗')) {
        told.current.delete(mapping.id);
      } else if (told.current.get(mapping.id) !== result) {
        told.current.set(mapping.id, result);
        notify.error(t('Test failed: {name}', { name: describe(mapping) }), {
          id: `qg-test-${mapping.id}`,
          description: result.slice(1).trim(),
        });
      }
    }
  }, [mappings, states, describe, t]);
}
