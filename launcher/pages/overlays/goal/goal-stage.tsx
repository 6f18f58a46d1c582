/*
 * Draws the goal bar on a stage, with a summary of how far the goal is and what happens after it.
 * useGoalPreview turns the shown overlay into the content for both, and its live count decides
 * whether the labels speak of live numbers or of a preview. A counter key sets off the
 * celebration; it goes up when the live data reports a newly reached goal and when the play button
 * is pressed. The open gallery covers the stage and edits the same style.
 */
import { useQuery } from '@tanstack/react-query';
import type { CSSProperties, ReactNode } from 'react';
import { useState } from 'react';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { platformLabel } from '#launcher/data/live.ts';
import { useStreamOverlaysLive } from '#launcher/data/stream-overlays-live.ts';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { rich, slotParams, withSlots } from '#launcher/kit/rich-text.tsx';
import { tCount, useT, useTCatalog } from '#launcher/kit/text.ts';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import { playOverlaySound } from '#scenes/overlays/sound.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LikeGoalEvent, LikeGoalState, LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import { likeGoalLeft, likeGoalPercent } from '#shared/stream-overlays/goal-ladder.ts';
import { overlayColors } from '#shared/stream-overlays/look.ts';
import { Stage, StageSummary } from '../editor/stage.tsx';
import { commandOfEvent, nextGoalAfter, OTHER_GAMES } from '../goal-editing.ts';
import { OvlIcon } from '../icons.tsx';
import { OverlayDraw } from '../preview/overlay-draw.tsx';
import type { DesignProps } from './designs.tsx';
import { Gallery } from './designs.tsx';
import styles from './goal.module.css';
import { goalWords } from './goal-words.ts';
import type { ShownGoal } from './use-goal-preview.ts';
import { useGoalPreview } from './use-goal-preview.ts';

interface Props extends DesignProps {
  /** The target, if it is a game of the library. */
  game: CatalogGame | undefined;
  platform: LivePlatform;
  isGalleryOpen: boolean;
  onCloseGallery: () => void;
}

/** Grows with each goal that the stream reaches while the editor is open, and on request. */
function useCelebrations(overlayId: string) {
  // Null means that the live data has no entry for this overlay, which is kept apart from zero
  // goals reached.
  const completions = useStreamOverlaysLive(({ overlays }) => overlays[overlayId]?.completions ?? null);
  // Starts from the present count, so goals reached before the editor opened set off nothing.
  const [seen, setSeen] = useState(completions);
  const [key, setKey] = useState(0);
  // State set during rendering makes React render again at once, now with `seen` equal to
  // `completions`, so the branch is skipped the second time. Without the update of `seen` this
  // would loop.
  if (completions !== seen) {
    setSeen(completions);
    // Celebrates a rise between two known counts. From 2 to 3 the key goes up by one, and from 2
    // to 4 also by just one; from null to 3, or from 3 back to 0, only `seen` moves.
    if (seen !== null && completions !== null && completions > seen) setKey(key + 1);
  }
  return [key, () => setKey(key + 1)] as const;
}

/** Why a like goal stays hidden on this platform, if it does. */
function useLikesNote(platform: LivePlatform): string | null {
  const t = useT();
  // False means a live stream that counts no likes, while null means that there is no live stream
  // to tell.
  const countsLikes = useStreamOverlaysLive((snapshot) => (snapshot.live ? snapshot.countsLikes : null));
  const params = { platform: platformLabel(platform) };
  if (countsLikes === false)
    return t('Like goals count TikTok LIVE likes, so this bar is hidden on {platform}.', params);
  // The platform matters only when nothing is live. During a live stream its own answer wins, so a
  // platform other than TikTok gets no note if the stream does count likes.
  if (countsLikes === null && platform !== 'tiktok')
    return t('Like goals count TikTok LIVE likes. On {platform} the bar stays hidden.', params);
  return null;
}

/**
 * `design` gathers the shown goal, the art and `onChange`, which is just what Gallery takes.
 */
export function LikeGoalStage({ game, platform, isGalleryOpen, onCloseGallery, ...design }: Props) {
  const { shown, art } = design;
  const { id, type, enabled, style } = shown.overlay;
  const t = useT();
  const format = useNumberFormat();
  const { content, liveCount } = useGoalPreview(shown);
  const [celebrateKey, celebrate] = useCelebrations(id);
  const likesNote = useLikesNote(platform);
  const { state } = content;
  const left = likeGoalLeft(state);
  // The number left is a bold element and not text, so the summary line has to be put together by
  // `withSlots`.
  const toGoal = { left: <b>{format(left)}</b>, goal: format(state.goal) };
  const words = goalWords(type);
  // Three cases: the goal for other games, a game found in the library, and a targeted game that
  // the library lacks, which reads "This game".
  const source = { game: shown.target === OTHER_GAMES ? t('Other games') : (game?.name ?? t('This game')) };
  // Either an effect or a sound is enough. With neither, the play button is disabled and its title
  // tells the user to pick an effect.
  const canPlay = style.celebrate !== 'none' || style.sound !== null;

  // "Done" only closes the gallery. Picks have already gone out through `onChange`, so there is
  // nothing left to confirm or undo.
  const gallery = {
    title: t('Pick a design'),
    content: <Gallery {...design} />,
    action: (
      <Button size="small" icon={<OvlIcon name="check" />} onClick={onCloseGallery}>
        {t('Done')}
      </Button>
    ),
  };
  const playButton = (
    <Button
      size="small"
      icon={<OvlIcon name="play" />}
      disabled={!canPlay}
      title={canPlay ? undefined : t('Pick a goal-reached effect first')}
      onClick={() => {
        // Raises the same key as a goal reached live, so both show the same celebration. The sound
        // is a separate call with the style's current volume.
        celebrate();
        playOverlaySound(style.sound, style.volume);
      }}
    >
      {t('Play goal reached')}
    </Button>
  );

  // The note about likes applies to the `like_goal` type alone. Its hook still runs for the other
  // types, since React needs the same hooks on each render.
  return (
    <Stage
      art={art}
      live={
        liveCount === null
          ? null
          : {
              what: tCount(liveCount, ...words.liveCount, { n: format(liveCount) }),
              where: t(words.liveWhere),
            }
      }
      sourceLabel={
        liveCount === null ? t('Preview · {game} goal', source) : t('Live numbers · {game} goal', source)
      }
      enabled={enabled}
      hiddenNote={type === 'like_goal' ? likesNote : null}
      cover={isGalleryOpen ? gallery : undefined}
      summary={
        <StageSummary
          badge={<Ring style={style} percent={likeGoalPercent(state)} />}
          line={
            state.reached
              ? t('Goal reached')
              : withSlots(tCount(left, ...words.more, slotParams(toGoal)), toGoal)
          }
          detail={<WhatFollows shown={shown} game={game} state={state} />}
          action={!isGalleryOpen && playButton}
        />
      }
    >
      <OverlayFrame type={type}>
        <OverlayDraw {...content} celebrateKey={celebrateKey} />
      </OverlayFrame>
    </Stage>
  );
}

/**
 * Hands the colours and the fill to the stylesheet as custom properties, so 40 arrives as
 * `--filled: 40%`. The cast is needed because CSSProperties does not list custom property names.
 */
function Ring({ style, percent }: { style: LikeGoalStyle; percent: number }) {
  const t = useT();
  const [from, to] = overlayColors(style);
  return (
    <span
      className={styles.ring}
      style={{ '--from': from, '--to': to, '--filled': `${percent}%` } as CSSProperties}
    >
      {t('{value}%', { value: percent })}
    </span>
  );
}

interface FollowsProps extends Pick<Props, 'game'> {
  shown: ShownGoal;
  state: LikeGoalState;
}

/**
 * The order of the checks matters: a reached goal ends the story whatever else is set, and without
 * an own goal there is no ladder or event to speak of.
 */
function WhatFollows({ shown: { ownConfig }, game, state }: FollowsProps): ReactNode {
  const t = useT();
  const format = useNumberFormat();
  if (state.reached) return t('The bar stays full for the rest of this stream.');
  if (!ownConfig) return t('Games without their own goal show this one, with no event.');
  // Without a further goal this is falsy, and the sentences below then say that the bar stays
  // full.
  const nextGoal = nextGoalAfter(ownConfig, state);
  const next = nextGoal && <b>{format(nextGoal)}</b>;
  // The sentence with the event needs the game's id to look up the command and its name to print,
  // so a game missing from the library gets the shorter wording.
  if (!game || !ownConfig.event)
    return next ? rich(t('Then the next goal is {next}.'), { next }) : t('Then the bar stays full.');
  return rich(
    next
      ? t('Then {event} runs in {game} and the next goal is {next}.')
      : t('Then {event} runs in {game} and the bar stays full.'),
    { event: <EventName gameId={game.id} event={ownConfig.event} />, game: game.name, next },
  );
}

/** The command's code stands in while the game's commands are missing. */
function EventName({ gameId, event }: { gameId: string; event: LikeGoalEvent }) {
  // A component of its own, so the commands are queried only when an event is named. WhatFollows
  // returns early in several cases, and a hook placed after those returns would break React's
  // fixed order of hooks.
  const tCatalog = useTCatalog();
  const command = commandOfEvent(useQuery(gameCommandOpts.list(gameId)).data ?? [], event);
  return <b>{command ? commandName(command, tCatalog) : event.commandCode}</b>;
}
