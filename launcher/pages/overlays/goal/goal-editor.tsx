/*
 * Builds the editor of a goal overlay from a header, a stage and a settings column with two tabs.
 * Two sources of edits meet here: the overlay draft, and the goal of the targeted game, which is
 * worked out from that draft. They are joined into `shown`, which the stage and both tabs read, so
 * they agree on what is being edited. The gallery is opened from the design tab but covers the
 * stage, so its flag lives here above both.
 */
import { useState } from 'react';
import type { Locale, Translate } from '#launcher/kit/text.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EditorProps } from '../editor/contract.ts';
import { EditorHeader } from '../editor/editor-header.tsx';
import type { EditorTab } from '../editor/settings-column.tsx';
import { SettingsColumn } from '../editor/settings-column.tsx';
import { useOverlayDraft } from '../editor/use-overlay-draft.ts';
import type { GoalOverlay } from '../families.ts';
import { OvlIcon } from '../icons.tsx';
import { Tag } from '../parts.tsx';
import { LikeGoalDesignTab } from './design-tab.tsx';
import { LikeGoalStage } from './goal-stage.tsx';
import { LikeGoalGoalTab } from './goal-tab.tsx';
import { useGameGoal } from './use-game-goal.ts';

interface Props extends EditorProps<GoalOverlay> {
  libraryGames: readonly CatalogGame[];
  liveGameId: string | null;
}

/**
 * Words the header line on which games have their own goal. Games not found in the library drop
 * out of both the names and the count: with five entries of which two are unknown, the line speaks
 * of 3 games.
 */
function goalMeta(
  { games }: GoalOverlay,
  library: readonly CatalogGame[],
  locale: Locale,
  t: Translate,
): string {
  // `flatMap` adds a name string whole and an empty array as nothing, so unknown games are
  // filtered out in the same pass.
  const names = games.flatMap(({ gameId }) => library.find(({ id }) => id === gameId)?.name ?? []);
  if (names.length === 0) return t('One goal for every game');
  if (names.length > 2) return t('Its own goal for {n} games', { n: names.length });
  // One or two names are left at this point. ListFormat joins them by the rules of the locale, in
  // English as "A and B".
  return t('Its own goal for {games}', { games: new Intl.ListFormat(locale).format(names) });
}

/** The editor of the four goal bars. */
export function LikeGoalEditor(props: Props) {
  const { overlay, libraryGames, liveGameId, platform, linkBase, art, onSelect } = props;
  const t = useT();
  const locale = useLocale();
  const draft = useOverlayDraft(overlay);
  // Gets the edited overlay rather than the `overlay` prop, so the target and its goal follow
  // changes still held in the draft.
  const gameGoal = useGameGoal(draft.edited, liveGameId);
  const [tab, setTab] = useState<EditorTab>('design');
  const [isGalleryOpen, setGalleryOpen] = useState(false);
  // The header gets one promise for both sources. The two flushes start together, and the promise
  // rejects as soon as either fails.
  const flush = () => Promise.all([draft.flush(), gameGoal.flush()]);

  const shown = { overlay: draft.edited, target: gameGoal.target, ownConfig: gameGoal.ownConfig };
  // Undefined while the goal for other games is the target, or when the targeted game is not in
  // the library.
  const game = libraryGames.find(({ id }) => id === shown.target);

  // The gallery belongs to the design tab, so going to the settings closes it; otherwise it would
  // keep covering the bar while the goal is edited. Going back to the design tab does not open it
  // again.
  function showTab(next: EditorTab): void {
    setTab(next);
    if (next === 'settings') setGalleryOpen(false);
  }

  // The gallery on the stage and the design tab share `draft.changeStyle`, so a design picked in
  // either place lands in the same draft.
  return (
    <EditorHeader
      overlay={draft.edited}
      meta={goalMeta(overlay, libraryGames, locale, t)}
      linkBase={linkBase}
      flush={flush}
      onChange={draft.change}
      onSelect={onSelect}
    >
      <LikeGoalStage
        shown={shown}
        game={game}
        platform={platform}
        art={art}
        isGalleryOpen={isGalleryOpen}
        onCloseGallery={() => setGalleryOpen(false)}
        onChange={draft.changeStyle}
      />
      <SettingsColumn
        tab={tab}
        onTab={showTab}
        settingsLabel={
          <>
            <OvlIcon name="flag" size={16} />
            {t('Goal & event')} <Tag>{t('per game')}</Tag>
          </>
        }
      >
        {tab === 'design' ? (
          <LikeGoalDesignTab
            shown={shown}
            art={art}
            onChange={draft.changeStyle}
            onSeeBig={() => setGalleryOpen(true)}
          />
        ) : (
          <LikeGoalGoalTab
            shown={shown}
            game={game}
            gameGoal={gameGoal}
            libraryGames={libraryGames}
            liveGameId={liveGameId}
            onOtherGames={draft.changeConfig}
          />
        )}
      </SettingsColumn>
    </EditorHeader>
  );
}
