/*
 * Frames the entry editor for one game with a title, a game picker and the switch for the whole
 * profile. The draft comes from the parent, and each edit goes through `setDraft` as a function of
 * the previous draft, so the switch and the entries don't overwrite each other. The editor appears
 * once the catalogue is there; until then a loading or error panel takes its place. Its key joins
 * kind and game, so changing either mounts it afresh and drops any open sheet's state.
 */
import type { ReactNode } from 'react';
import type { useLuckyProfileDraft } from '#launcher/data/lucky-editing.ts';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { SaveIndicator } from '../save-indicator.tsx';
import { Scroller } from '../scroller.tsx';
import { Warning } from '../warning.tsx';
import { EntryEditor } from './entry-editor.tsx';
import styles from './events.module.css';
import { useCatalog } from './use-catalog.ts';

interface Props {
  kind: LuckyKind;
  game: CatalogGame;
  style: LuckyStyle;
  /**
   * Serves twice: its draft feeds the editor, and the whole object goes to the save indicator.
   */
  profile: ReturnType<typeof useLuckyProfileDraft>;
  /** None where a tab names the panel. */
  title: ReactNode;
  gamePicker: ReactNode;
}

export function EventsPanel({ kind, game, style, profile, title, gamePicker }: Props) {
  const t = useT();
  // `catalog` decides whether the editor can be shown; `read` is consulted only without it, to
  // tell loading from failure.
  const { catalog, read } = useCatalog(game);
  const { draft, setDraft } = profile;
  // Built once and placed in one of two spots: in the head beside the title, or next to the game
  // picker when there is no title.
  const toggle = (
    <Toggle
      label={t('Use these events for {game}', { game: game.name })}
      on={draft.enabled}
      onChange={(enabled) => setDraft((before) => ({ ...before, enabled }))}
    />
  );
  // The editor stays usable while the profile is switched off; that only adds a warning. The error
  // panel depends on the count of failed reads and not on `read.error`, so it can stay up, with
  // its retry state, when that error is empty.
  return (
    <>
      {title && (
        <div className={styles.head}>
          {title}
          <span className={styles.state}>{draft.enabled ? t('Enabled') : t('Disabled')}</span>
          {toggle}
        </div>
      )}
      <div className={styles.game}>
        {gamePicker}
        {!title && toggle}
      </div>
      {!draft.enabled && (
        <Warning
          text={t("These events are switched off: plays wait while you're live on {game}.", {
            game: game.name,
          })}
        />
      )}
      {catalog ? (
        <EntryEditor
          key={`${kind} ${game.id}`}
          {...{ kind, catalog, style }}
          gameName={game.name}
          entries={draft.entries}
          onChange={(change) => setDraft((before) => ({ ...before, entries: change(before.entries) }))}
          saveStatus={<SaveIndicator autosave={profile} />}
        />
      ) : (
        <Scroller>
          {read.errorUpdateCount ? (
            <QsPanelError
              title={t("Couldn't load the events")}
              error={read.error ?? undefined}
              onRetry={read.refetch}
              retrying={read.isFetching}
            />
          ) : (
            <QsPanelLoading rows={5} />
          )}
        </Scroller>
      )}
    </>
  );
}
