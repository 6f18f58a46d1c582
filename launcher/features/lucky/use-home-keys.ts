/*
 * Builds one home page key for each lucky kind from three sources: the widgets' settings, the
 * triggers of that kind and the active platform. Until the settings are there, a key has only a
 * status text and can be opened but not toggled. Afterwards it counts the enabled triggers and
 * gets a toggle that writes the opposite of the state shown.
 */
import { useQueries, useQuery } from '@tanstack/react-query';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useActivePlatform } from '#launcher/data/live.ts';
import { enabledTriggers, luckyOpts, useUpdateLuckyWidget } from '#launcher/data/lucky.ts';
import { cards, wheel } from '#launcher/kit/icons/shapes.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';

const RETRY_MS = 10_000;
const ICONS = { wheel, cards };

/** The pickers' keys among the home page's stream extras; none while their flag is off. */
export function useLuckyHomeKeys(onOpen: (kind: LuckyKind) => void) {
  const t = useT();
  const platform = useActivePlatform();
  const enabled = useFeatureFlag('lucky.widgets');
  const { data, errorUpdateCount } = useQuery({
    ...luckyOpts.widgets,
    enabled,
    // Polls only while the last read has failed; false stops the timer after a success.
    refetchInterval: ({ state }) => state.status === 'error' && RETRY_MS,
  });
  // The queries keep the order of LUCKY_KINDS, so the index in the map below finds the right
  // kind's triggers.
  const triggerReads = useQueries({
    queries: LUCKY_KINDS.map((kind) => ({ ...luckyOpts.triggers(kind), enabled })),
  });
  // One mutation per kind, so that a pending write marks only its own toggle as busy.
  const updates = { wheel: useUpdateLuckyWidget(), cards: useUpdateLuckyWidget() };
  // Stands below the hooks, which must run in the same order on each render.
  if (!enabled) return [];

  return LUCKY_KINDS.map((kind, at) => {
    const key = {
      id: `lucky-${kind}`,
      name: t(KIND_NAMES[kind]),
      icon: ICONS[kind],
      open: () => onOpen(kind),
    };
    // The count outlasts a retry, so the text stays "Unavailable" instead of falling back to
    // "Loading…" every ten seconds.
    if (!data) return { ...key, detail: errorUpdateCount ? t('Unavailable') : t('Loading…') };
    const triggers = triggerReads[at]?.data;
    const on = data.widgets[kind]?.enabled ?? false;
    const { isPending, mutate } = updates[kind];
    return {
      ...key,
      detail: triggers
        ? tCount(enabledTriggers(triggers, platform).length, '{count} trigger', '{count} triggers')
        : '',
      toggle: { on, busy: isPending, flip: () => mutate({ kind, enabled: !on }) },
    };
  });
}
