/*
 * Shows the designs as tiles to pick from, each with a preview drawn from the overlay's current
 * content, so the tiles can be compared on the same numbers. GoalDesigns serves both the settings
 * column and, through Gallery with `isGallery`, the large view. A pick leaves as a `{ design }`
 * patch, and the marked tile follows the style that comes back in. The window width decides the
 * columns, the font size and how much text a tile carries.
 */
import { DesignTiles } from '#launcher/kit/fields/design-tiles.tsx';
import { useT } from '#launcher/kit/text.ts';
import { clamp } from '#shared/limits.ts';
import type { LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import { GOAL_DESIGNS } from '../designs.ts';
import { OvlIcon } from '../icons.tsx';
import { Scenery } from '../parts.tsx';
import { withDesign } from '../preview/content.ts';
import { MiniBar } from '../preview/still.tsx';
import { useViewportWidth } from '../preview/use-viewport-width.ts';
import styles from './goal.module.css';
import type { ShownGoal } from './use-goal-preview.ts';
import { useGoalPreview } from './use-goal-preview.ts';

/**
 * LikeGoalEditor supplies these to both the design tab and the stage, so a new member has to be
 * passed in both places.
 */
export interface DesignProps {
  shown: ShownGoal;
  art: string | null;
  onChange: (patch: Partial<LikeGoalStyle>) => void;
}

/**
 * Replaces the streamer's own words where the tiles are small: in the gallery below 1700 px, and
 * in the settings column from 1300 px up.
 */
const BOTH_NUMBERS = '{current} / {goal}';

/** Small and still in the settings column; large and moving in the gallery. */
export function GoalDesigns({ shown, art, onChange, isGallery }: DesignProps & { isGallery?: boolean }) {
  const t = useT();
  const width = useViewportWidth();
  const { content } = useGoalPreview(shown);
  const { design: chosen, template: ownWords } = content.style;
  // Gallery text is 0.74% of the window width, rounded, within 11 to 14 px: 1600 px gives 11.84,
  // so 12, while 2000 px would give 14.8 and stops at 14. The settings column has two fixed sizes
  // instead.
  const bar = isGallery
    ? {
        fontSizePx: Math.round(clamp(width * 0.0074, { min: 11, max: 14 })),
        template: width < 1700 ? BOTH_NUMBERS : ownWords,
      }
    : { fontSizePx: width < 1700 ? 10 : 13, template: width < 1300 ? '{current}' : BOTH_NUMBERS };

  // Descriptions need the three-column gallery. Below 1300 px it drops to two columns and leaves
  // them out. In the gallery the chosen tile shows "Chosen" in place of its level.
  return (
    <DesignTiles
      label={isGallery ? t('Pick a design') : t('Design')}
      className={isGallery ? styles.galleryTiles : undefined}
      columns={isGallery && width < 1300 ? 2 : 3}
      value={chosen}
      onChange={(design) => onChange({ design })}
      tiles={GOAL_DESIGNS.map(({ id, name, level, description }) => ({
        value: id,
        name: t(name),
        tag: isGallery && id === chosen ? t('Chosen') : t(level),
        detail: isGallery && width >= 1300 ? t(description) : undefined,
        preview: (
          <>
            <Scenery art={art} />
            <MiniBar
              {...withDesign(content, id)}
              still={!isGallery}
              fontSizePx={bar.fontSizePx}
              likeGoal={{ variant: 'mini', template: bar.template }}
            />
          </>
        ),
      }))}
    />
  );
}

/**
 * The heading names the number of designs as fixed text, while the tiles come from GOAL_DESIGNS,
 * so the two have to be changed together.
 */
export function Gallery(props: DesignProps) {
  const t = useT();
  return (
    <div className={styles.gallery}>
      <p>
        <b>{t('Six designs')}</b>
        <span className="ellipsis">{t('All use your words, font and colours. Live numbers.')}</span>
        <span className={styles.scale}>
          {t('Basic')}
          <OvlIcon name="arrow" size={14} />
          {t('Beautiful')}
        </span>
      </p>
      <GoalDesigns {...props} isGallery />
    </div>
  );
}
