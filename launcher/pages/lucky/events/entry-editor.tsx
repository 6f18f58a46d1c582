/*
 * Shows one game's entries and turns every edit into a function that `onChange` applies to the
 * list; the list itself is held by the parent. Local state covers just which sheet is open: the
 * one for adding events, or a form for the entry in `edited`. Saving a form replaces the entry
 * with the same id, or adds it if the list has none. Candidates, odds and warnings are worked out
 * again from the list on each render. Both pieces of state start from kept drafts, so the
 * component has to be mounted anew for another kind or game.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { LuckyKindIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { LUCKY_ENTRY_BOUNDS } from '#shared/lucky/bounds.ts';
import { luckyDesignForCount, luckyMaxEntriesFor } from '#shared/lucky/designs.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { keptChallenge, keptCommand, keptFor, keptPicks } from '../kept-drafts.ts';
import { Scroller } from '../scroller.tsx';
import { Warning } from '../warning.tsx';
import { LuckyAddEventsModal } from './add-events-modal.tsx';
import { ChallengeForm } from './challenge-form.tsx';
import { CommandForm } from './command-form.tsx';
import {
  candidatesOf,
  createLuckyChallengeEntry,
  createLuckyCommandEntry,
  entryDisplayLabel,
  entryOdds,
  quickStartEntries,
  withAdded,
} from './entries.ts';
import type { ChangeEntries } from './entry-list.tsx';
import { LuckyEntryList } from './entry-list.tsx';
import styles from './events.module.css';
import type { GameCatalog } from './use-catalog.ts';
import { profileWarnings, warningText } from './warnings.ts';

interface Props {
  kind: LuckyKind;
  gameName: string;
  catalog: GameCatalog;
  /**
   * Its design sets how many entries fit, and it also feeds the warnings and the command form.
   */
  style: LuckyStyle;
  entries: readonly LuckyEntry[];
  onChange: ChangeEntries;
  saveStatus: ReactNode;
}

/** One game's events, with the sheets that add and edit them. */
export function EntryEditor({ kind, gameName, catalog, style, entries, onChange, saveStatus }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  // Kept drafts are looked up by kind and game together, so a draft begun for one game doesn't
  // open in another.
  const place = { kind, gameId: catalog.gameId };
  // Read once, on mount: picks kept for this place open the sheet again straight away. An empty
  // but present draft counts too, since the test is against null.
  const [isAdding, setAdding] = useState(() => keptFor(keptPicks, place) !== null);
  // A kept command wins over a kept challenge, as one form at most can be open. The state holds
  // the entry itself and not its id, because a new challenge is in no list until it is saved.
  const [edited, setEdited] = useState<LuckyEntry | null>(
    () => (keptFor(keptCommand, place) ?? keptFor(keptChallenge, place))?.entry ?? null,
  );
  const max = luckyMaxEntriesFor(kind, style.design);
  // Clamped because a list may be longer than the current design allows. Zero switches off both
  // buttons of the toolbar.
  const room = Math.max(0, max - entries.length);
  // Used for the command form: their number picks the design it is given, and their weights give
  // the fraction it shows. An entry that can't win gets an undefined fraction.
  const candidates = candidatesOf(entries, catalog);
  const labelOf = (entry: LuckyEntry) => entryDisplayLabel(entry, catalog, tCatalog);

  // The limit is applied inside the change function, so it counts the list as it is when the
  // change runs and not as it was at this render.
  const add = (added: readonly LuckyEntry[]) => onChange((all) => withAdded(all, added, max));
  // False for a challenge that was just created, and also when nothing is being edited, since no
  // entry has an undefined id. It decides between replacing and adding on save, and tells the
  // challenge form whether its entry is new.
  const isListed = entries.some(({ id }) => id === edited?.id);
  // Shared by both forms. Since `edited` has a single type, one of them is shown at a time and
  // they can use the same handlers.
  const form = {
    place,
    onClose: () => setEdited(null),
    onSave(saved: LuckyEntry) {
      // Matching by id keeps the entry's place in the list, and the other entries stay the same
      // objects.
      if (isListed) onChange((all) => all.map((entry) => (entry.id === saved.id ? saved : entry)));
      else add([saved]);
      setEdited(null);
    },
  };
  // Resets every weight, those of disabled entries and those set to 0 included, so an entry left
  // out by its weight gets one again.
  const equalize = () =>
    onChange((all) => all.map((entry) => ({ ...entry, weight: LUCKY_ENTRY_BOUNDS.weight.default })));

  return (
    <>
      <div className={styles.toolbar}>
        <Button size="small" icon={<PopIcon name="plus" />} disabled={!room} onClick={() => setAdding(true)}>
          {t('Add events')}
        </Button>
        <Button
          size="small"
          look="quiet"
          disabled={!room}
          onClick={() => setEdited(createLuckyChallengeEntry())}
        >
          {t('Add challenge')}
        </Button>
      </div>
      <Scroller>
        {entries.length === 0 ? (
          <NoEvents
            kind={kind}
            quickStart={quickStartEntries(kind, catalog.commands)}
            onQuickStart={(set) => onChange(() => set)}
            onAddEvents={() => setAdding(true)}
          />
        ) : (
          <LuckyEntryList {...{ kind, entries, catalog, labelOf, onChange }} onEdit={setEdited} />
        )}
      </Scroller>
      {/* Below the list, so that no slider moves away under the pointer when one appears. */}
      <div className={styles.warnings}>
        {profileWarnings({ entries, catalog, style, labelOf }).map((warning) => (
          <Warning key={warning.type} text={warningText(warning, t)} />
        ))}
      </div>
      <div className={styles.foot}>
        <Button
          look="link"
          title={t('Give every event the same chance')}
          disabled={entries.length < 2}
          onClick={equalize}
        >
          {t('Equal weights')}
        </Button>
        {saveStatus}
      </div>
      {isAdding && (
        <LuckyAddEventsModal
          place={place}
          gameName={gameName}
          commands={catalog.commands}
          existingCodes={entries.flatMap((entry) => (entry.type === 'command' ? entry.commandCode : []))}
          room={room}
          onAdd={(commands) => {
            add(commands.map(createLuckyCommandEntry));
            setAdding(false);
          }}
          onClose={() => setAdding(false)}
        />
      )}
      {edited?.type === 'challenge' && <ChallengeForm entry={edited} isNew={!isListed} {...form} />}
      {edited?.type === 'command' && (
        <CommandForm
          entry={edited}
          catalog={catalog}
          style={{ ...style, design: luckyDesignForCount(style.design, candidates.length) }}
          fraction={entryOdds(candidates).get(edited.id)}
          {...form}
        />
      )}
    </>
  );
}

interface NoEventsProps {
  kind: LuckyKind;
  /**
   * Built by the parent and passed in, so the set that decides whether the button is enabled is
   * the very set a click hands over.
   */
  quickStart: readonly LuckyEntry[];
  onQuickStart: (entries: readonly LuckyEntry[]) => void;
  onAddEvents: () => void;
}

/**
 * Shown for an empty list alone, which is why the quick start may replace the whole list instead
 * of going through `add`. The button is disabled when no command qualifies.
 */
function NoEvents({ kind, quickStart, onQuickStart, onAddEvents }: NoEventsProps) {
  const t = useT();
  const buttons = (
    <div className={styles.start}>
      <Button
        size="small"
        icon={<PopIcon name="spark" />}
        disabled={!quickStart.length}
        onClick={() => onQuickStart(quickStart)}
      >
        {t('Quick start')}
      </Button>
      <Button size="small" look="ghost" onClick={onAddEvents}>
        {t('Add events')}
      </Button>
    </div>
  );
  return (
    <EmptyState icon={<LuckyKindIcon kind={kind} />} title={t('No events yet')} action={buttons}>
      {kind === 'wheel'
        ? t('Pick the game events your wheel can land on, or start with a ready-made set.')
        : t('Pick the game events your cards can reveal, or start with a ready-made set.')}
    </EmptyState>
  );
}
