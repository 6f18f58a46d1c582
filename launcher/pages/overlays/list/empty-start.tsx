import { Button } from '#launcher/kit/button.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import { OverlayFrame } from '#scenes/overlays/overlay-frame.tsx';
import { clamp } from '#shared/limits.ts';
import { OVERLAY_CATALOG } from '#shared/stream-overlays/catalog.ts';
import type { LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import { DEFAULT_LIKE_GOAL_STYLE } from '#shared/stream-overlays/goal.ts';
import { OvlIcon } from '../icons.tsx';
import { Scenery, Tag, TypeIcon } from '../parts.tsx';
import { sampleGoalState } from '../preview/content.ts';
import { OverlayDraw } from '../preview/overlay-draw.tsx';
import { useViewportWidth } from '../preview/use-viewport-width.ts';
import type { AddProps } from './overlay-list.tsx';
import { QUICK_ADDS } from './overlay-list.tsx';
import styles from './start.module.css';

const HERO_STYLE: LikeGoalStyle = { ...DEFAULT_LIKE_GOAL_STYLE, design: 'glow', font: 'luckiest' };

/** In the editor's place while there are no overlays. */
export function EmptyStart({ art, isCreating, onCreate, onBrowse }: AddProps) {
  const t = useT();
  const fontSizePx = Math.round(clamp(useViewportWidth() * 0.013, { min: 14, max: 24 }));
  const n = OVERLAY_CATALOG.length;
  return (
    <section className={styles.start} aria-label={t('Make your first overlay')}>
      <div className={styles.hero}>
        <Scenery art={art} />
        <div className={styles.pitch}>
          <Tag icon="wand">{t('New · work in progress')}</Tag>
          <h2>{t('Make your first overlay')}</h2>
          <p>
            {t(
              "Start with a like goal: a bar that fills with your LIVE's likes and can run a game event when it's full. Every overlay gets its own link.",
            )}
          </p>
          <ol>
            <li>{t('Pick a design')}</li>
            <li>{t('Set the goal')}</li>
            <li>{t('Copy the link into OBS')}</li>
          </ol>
        </div>
        <div className={styles.sample} aria-hidden>
          <OverlayFrame type="like_goal">
            <OverlayDraw
              type="like_goal"
              style={HERO_STYLE}
              state={{ ...sampleGoalState(), label: t('Like goal') }}
              fontSizePx={fontSizePx}
            />
          </OverlayFrame>
        </div>
      </div>
      <header>
        <h3>{t('Choose a type')}</h3>
        <small>{t('{n} ready', { n })}</small>
        <Button look="ghost" size="small" onClick={onBrowse}>
          {t('See all {n} types', { n })}
          <OvlIcon name="right" />
        </Button>
      </header>
      <ul className={styles.types}>
        {QUICK_ADDS.map(({ id, meta }, index) => (
          <li key={id}>
            <div>
              <TypeIcon icon={meta.icon} />
              <Pill tone="ok">{t('Ready')}</Pill>
            </div>
            <b>{t(meta.name)}</b>
            <p>{t(meta.long)}</p>
            <Button
              look={index === 0 ? 'primary' : 'secondary'}
              size="small"
              icon={<OvlIcon name="plus" />}
              aria-label={t('Add a {type}', { type: t(meta.name) })}
              disabled={isCreating}
              onClick={() => onCreate(id)}
            >
              {t('Add')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  );
}
