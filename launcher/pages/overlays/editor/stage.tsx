/*
 * Frames the preview of an overlay: a header with the stream's state and a choice of background,
 * the scene with the overlay in it, and a summary below. `Stage` keeps only the chosen background;
 * the rest comes through props. `StageSummary` lays out a footer of badge, words and an optional
 * action.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import { FitStage } from '#scenes/common/fit-stage.tsx';
import { cx } from '#shared/cx.ts';
import { STREAM_OVERLAY_SOURCE_SIZE as SIZE } from '#shared/stream-overlays/limits.ts';
import { OvlIcon } from '../icons.tsx';
import { Scenery, Tag } from '../parts.tsx';
import styles from './stage.module.css';

interface StageProps {
  /**
   * Used by the scenery alone, so it makes no difference on the checkered ground.
   */
  art: string | null;
  /** The chip's words while the stage shows the stream's own state. */
  live: { what: string; where: string } | null;
  sourceLabel: string;
  enabled: boolean;
  /** Why viewers don't see it although it is on. */
  hiddenNote?: string | null;
  /** Shown in place of the scene, with a heading and a button of its own. */
  cover?: { title: string; action: ReactNode; content: ReactNode };
  summary: ReactNode;
  /** The overlay; it fills a positioned box of the source's size. */
  children: ReactNode;
}

/**
 * A `cover` replaces the title and the background choice and sets `hidden` on the scene, but the
 * children stay mounted and keep their state until it goes. The drawing is `aria-hidden`, so
 * screen readers pass over the sample content; the note stands outside that box and is still read.
 */
export function Stage({ art, live, sourceLabel, enabled, hiddenNote, cover, summary, children }: StageProps) {
  const t = useT();
  // Kept here and not in the control, so that the choice outlasts a cover that takes the control's
  // place.
  const [ground, setGround] = useState<'game' | 'checker'>('game');
  // Being off comes before any other reason: an overlay that is off and has a `hiddenNote` shows
  // only the words about being off. A note also dims the drawing; without one the drawing stays as
  // it is.
  const note = enabled ? hiddenNote : t("This overlay is off, so it's hidden on stream.");
  // `as const` keeps the values as 'game' and 'checker', so that the control's choice fits
  // `setGround`; as plain strings they would not.
  const grounds = [
    {
      value: 'game',
      label: t('On the game'),
      title: t('On the game'),
      icon: <OvlIcon name="image" size={15} />,
    },
    {
      value: 'checker',
      label: t('See-through'),
      title: t('See-through'),
      icon: <OvlIcon name="grid" size={15} />,
    },
  ] as const;

  return (
    <div className={styles.stage}>
      <header>
        <h3 className="ellipsis">{cover?.title ?? t('What viewers see')}</h3>
        {live ? (
          <Pill tone="live">
            <span>
              {live.what} <span className={styles.where}>{live.where}</span>
            </span>
          </Pill>
        ) : (
          <Pill tone="off">{t('Preview')}</Pill>
        )}
        <div className={styles.tools}>
          {cover?.action ?? (
            <Segmented
              size="small"
              label={t('Background')}
              options={grounds}
              value={ground}
              onChange={setGround}
            />
          )}
        </div>
      </header>
      {cover?.content}
      <div className={cx(styles.scene, ground === 'checker' && styles.checker)} hidden={Boolean(cover)}>
        {ground === 'game' && <Scenery art={art} />}
        <div className={styles.room}>
          <div className={styles.source}>
            <div className={cx(styles.drawing, note && styles.dimmed)} aria-hidden>
              <FitStage {...SIZE}>{children}</FitStage>
            </div>
            {note && <p className={styles.note}>{note}</p>}
          </div>
        </div>
        <div className={styles.tags}>
          <Tag icon="monitor">
            {t('{w} × {h} browser source · you place it in OBS', { w: SIZE.width, h: SIZE.height })}
          </Tag>
          <Tag title={sourceLabel}>{sourceLabel}</Tag>
        </div>
      </div>
      {summary}
    </div>
  );
}

interface SummaryProps {
  badge: ReactNode;
  line: ReactNode;
  detail: ReactNode;
  /** The button that tries the overlay out. */
  action?: ReactNode;
}

/**
 * The line about trying it out belongs to the action and is left out with it, so an overlay with
 * nothing to try has no heading over an empty space.
 */
export function StageSummary({ badge, line, detail, action }: SummaryProps) {
  const t = useT();
  return (
    <footer className={styles.summary}>
      {badge}
      <div className={styles.words}>
        <p>{line}</p>
        <small>{detail}</small>
      </div>
      {action && (
        <div className={styles.action}>
          <small>{t('Try it on the preview')}</small>
          {action}
        </div>
      )}
    </footer>
  );
}
