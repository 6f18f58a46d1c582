/*
 * Puts together the whole page for one widget kind: header, events, settings, preview and queue.
 * Stored data is read first, then wrapped in two autosaving drafts, one for the widget's settings
 * and one for the chosen game's profile. The panels edit those drafts and the preview draws from
 * them, so edits show before they are saved, while the readiness chips use the stored data. The
 * measured width decides between the narrow and wide layouts.
 */
import { useSuspenseQueries } from '@tanstack/react-query';
import { useState } from 'react';
import { luckyOpts } from '#launcher/data/lucky.ts';
import { useLuckyProfileDraft, useLuckyWidgetSettings } from '#launcher/data/lucky-editing.ts';
import { keptFresh } from '#launcher/data/query.ts';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { useBetweenLayers } from '#launcher/kit/layers/use-between-layers.ts';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { luckyMaxEntriesFor } from '#shared/lucky/designs.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { EventsPanel } from './events/events-panel.tsx';
import { LuckyGamePicker } from './events/game-picker.tsx';
import { LuckyHeader } from './header/header.tsx';
import { LuckyReadiness } from './header/readiness-chips.tsx';
import { WidgetTools } from './header/widget-tools.tsx';
import styles from './lucky.module.css';
import { LuckyPreview } from './preview/preview.tsx';
import { LuckyQueuePanel } from './preview/queue-panel.tsx';
import { SaveIndicator } from './save-indicator.tsx';
import { SettingsPanel } from './settings/settings-panel.tsx';
import { useLuckyGames } from './use-games.ts';
import { Workspace } from './workspace.tsx';

/** Up to this width the events are behind a tab. */
const NARROW_PX = 1280;

export interface LuckyWidgetViewProps {
  widgetKind: LuckyKind;
  /**
   * Only handed to `useLuckyGames`; after that, the page follows the `game` which that hook
   * returns.
   */
  initialGameId?: string;
  onBack: () => void;
  onOpenKind: (kind: LuckyKind) => void;
}

/** Prizes that viewers' gifts draw: the wheel, or the cards. */
export function LuckyWidgetView({
  widgetKind: kind,
  initialGameId,
  onBack,
  onOpenKind,
}: LuckyWidgetViewProps) {
  const t = useT();
  // One call starts the three reads together; separate suspending queries would run one after
  // another. The component suspends until all have data, so the code below needs no loading case.
  const [widgetRead, profileRead, { data: triggers }] = useSuspenseQueries({
    queries: [
      { ...luckyOpts.widgets, ...keptFresh },
      { ...luckyOpts.profiles(kind), ...keptFresh },
      { ...luckyOpts.triggers(kind), ...keptFresh },
    ],
  });
  const widget = widgetRead.data.widgets[kind];
  const { profiles } = profileRead.data;
  // `game` is the one being edited and `live` the one on stream. They can differ, so the picker
  // and the chips are given both.
  const { games, game, live, choose } = useLuckyGames(initialGameId);
  const settings = useLuckyWidgetSettings(kind, widget);
  // Hooks can't be skipped, so this also runs when there is no game; the events panel that edits
  // the draft is then not rendered.
  const profile = useLuckyProfileDraft(kind, game?.id ?? '', profiles);
  // State rather than a ref: attaching the element renders the page again, so its size can be
  // measured.
  const [page, setPage] = useState<HTMLElement | null>(null);
  const { width } = useBoxSize(page);
  // Null until there is a width, which keeps the workspace unmounted instead of guessing a layout.
  // At exactly 1280 px the layout is narrow.
  const isNarrow = useBetweenLayers(width > 0 ? width <= NARROW_PX : null);

  // Read from the draft, so a newly chosen design changes the entry limit in the count straight
  // away.
  const { style } = settings.draft;
  const { entries } = profile.draft;
  // The events' own status may be behind another tab.
  const headerSave = isNarrow && profile.status === 'error' ? profile : settings;
  const art = wideArt(game);
  // Both flushes start together and both are waited for. The result is true only if each one
  // reports success, so the preview can tell when an edit wasn't saved.
  const flushAll = async () => (await Promise.all([profile.flush(), settings.flush()])).every(Boolean);

  // Built here but placed by `EventsPanel`, and absent without a game. Only profiles with at least
  // one entry mark their game as having events; an empty stored profile doesn't.
  const gamePicker = game && (
    <LuckyGamePicker
      games={games}
      value={game}
      liveGameId={live?.gameId}
      profileGameIds={profiles.flatMap((stored) => (stored.entries.length ? stored.gameId : []))}
      onChange={choose}
    />
  );

  // `WidgetTools` is keyed by kind, so an open guide or an old error doesn't carry over to the
  // other widget. The preview is keyed by kind and game for the same reason, and starts anew when
  // either changes.
  return (
    <div ref={setPage} className={styles.page} data-fills-window>
      {art && <Backdrop src={art} />}
      <LuckyHeader kind={kind} onBack={onBack} onOpenKind={onOpenKind}>
        <WidgetTools
          key={kind}
          kind={kind}
          widget={widget}
          saveStatus={<SaveIndicator autosave={headerSave} idle={t('Saved automatically')} />}
          readiness={<LuckyReadiness {...{ kind, live, profiles, triggers, widget }} pageGame={game} />}
        />
      </LuckyHeader>
      {/* In the wrong layout, a sheet would take what was kept for it, and close with that layout. */}
      {isNarrow !== null && (
        <Workspace
          isNarrow={isNarrow}
          count={game && `${entries.length}/${luckyMaxEntriesFor(kind, style.design)}`}
          renderEvents={(title) =>
            game ? (
              <EventsPanel {...{ kind, game, style, profile, title, gamePicker }} />
            ) : (
              <>
                {title}
                <p className={styles.noGame}>
                  {t('Add a supported game to your library to build a profile.')}
                </p>
              </>
            )
          }
          renderSettings={(tab) => <SettingsPanel {...{ kind, tab, game, settings }} />}
        >
          <LuckyPreview
            key={`${kind} ${game?.id}`}
            {...{ kind, game, entries, live }}
            settings={settings.draft}
            flush={flushAll}
          />
          <LuckyQueuePanel kind={kind} />
        </Workspace>
      )}
    </div>
  );
}
