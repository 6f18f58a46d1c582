/*
 * Renders the entries as sortable rows and works out for each what it can't know alone: its name,
 * its odds and how long it rests. Odds depend on all candidates together, so they are computed
 * here once per render and handed down by id. Rows report back with an id, and the list turns that
 * into a change function for `onChange`. Sorting goes the same way, by ids and not by positions.
 */
import { useMemo, useRef } from 'react';
import { useLuckyQueueState } from '#launcher/data/lucky-queue.ts';
import { useScrollToNewRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { useSortable } from '#launcher/kit/lists/use-sortable.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import { isLuckyCommandSensitive } from '#shared/lucky/eligibility.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { luckyOddsLabels } from '#shared/lucky/odds.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import styles from '../lucky.module.css';
import { candidatesOf, entryOdds, isUnavailable, resolveEntryCommand } from './entries.ts';
import type { EntryPatch } from './entry-row.tsx';
import { EntryRow } from './entry-row.tsx';

/**
 * Takes a function of the current list and not a finished list, so two edits in quick succession
 * build on each other.
 */
export type ChangeEntries = (change: (entries: readonly LuckyEntry[]) => readonly LuckyEntry[]) => void;

interface Props {
  kind: LuckyKind;
  entries: readonly LuckyEntry[];
  catalog: LuckyCatalog;
  labelOf: (entry: LuckyEntry) => string;
  onChange: ChangeEntries;
  onEdit: (entry: LuckyEntry) => void;
}

export function LuckyEntryList({ kind, entries, catalog, labelOf, onChange, onEdit }: Props) {
  // The default covers a queue state without a resting list; then no row shows a rest.
  const { resting = [] } = useLuckyQueueState(kind);
  const list = useRef<HTMLUListElement>(null);
  useScrollToNewRows(list, entries);
  const candidates = candidatesOf(entries, catalog);
  const oddsLabels = luckyOddsLabels(candidates);
  const odds = entryOdds(candidates);
  // Kept by id because both the rows and the sorting hook need the names.
  const names = new Map(entries.map((entry) => [entry.id, labelOf(entry)]));

  // Stable identities let the memoized rows skip a render. Entries with another id are returned as
  // the same objects, which that comparison relies on as well.
  const update = useStableCallback((id: string, patch: EntryPatch) =>
    onChange((all) => all.map((entry) => (entry.id === id ? { ...entry, ...patch } : entry))),
  );
  const remove = useStableCallback((id: string) => onChange((all) => all.filter((entry) => entry.id !== id)));
  const { handlers, announcement } = useSortable({
    ids: useMemo(() => entries.map(({ id }) => id), [entries]),
    nameOf: (id) => names.get(id) ?? '',
    drop: 'halves',
    // `ids` is the new order: with c, a, b the list a, b, c becomes c, a, b. `toSorted` returns a
    // copy, so the previous list stays untouched. An entry missing from `ids` would get -1 and
    // move to the front.
    onMove: ({ ids }) => onChange((all) => all.toSorted((a, b) => ids.indexOf(a.id) - ids.indexOf(b.id))),
  });

  return (
    <>
      <ul ref={list} className={styles.rows}>
        {entries.map((entry) => {
          const { id } = entry;
          // Null for a challenge as well as for a missing command, so it can't tell whether the
          // entry is unavailable; `isUnavailable` does that separately.
          const command = resolveEntryCommand(entry, catalog);
          return (
            <EntryRow
              key={id}
              entry={entry}
              name={names.get(id) ?? ''}
              isUnavailable={isUnavailable(entry, catalog)}
              isHarsh={command !== null && isLuckyCommandSensitive(command)}
              restingUntil={
                resting.find((rest) => rest.gameId === catalog.gameId && rest.entryId === id)?.until
              }
              oddsLabel={oddsLabels.get(id)}
              fraction={odds.get(id)}
              grip={handlers}
              onUpdate={update}
              onRemove={remove}
              onEdit={onEdit}
            />
          );
        })}
      </ul>
      <span className="visually-hidden" aria-live="polite">
        {announcement}
      </span>
    </>
  );
}
