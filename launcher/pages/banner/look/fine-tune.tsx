/*
 * Draws the foldable section with the finer settings of the look: sliders for sizes and gaps,
 * sideways nudges for the vertical layout, and a reset of the whole look. The current layout picks
 * its rows from a table, and each row becomes a slider. Every control reads from `style` and
 * reports a change as a patch through `onStyle`, so no setting is held here. Whether the section
 * is open is also the parent's to keep; the only local state is whether the reset question is
 * showing.
 */
import { useId, useState } from 'react';
import { LAYOUT_NAMES } from '#launcher/features/banner/card-framing.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Step } from '#launcher/kit/fields/step.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { BannerLayout } from '#shared/banner/banner-style.ts';
import { DEFAULT_BANNER_STYLE, effectiveBannerLayout } from '#shared/banner/banner-style.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { BneIcon } from '../parts.tsx';
import styles from './look.module.css';
import type { LookControls } from './look-controls.ts';
import { Block, TextControls } from './look-parts.tsx';

interface TuneRow {
  /**
   * These names are style fields with a number in them: a slider both reads `style[field]` and
   * writes a patch under the same key.
   */
  field:
    | `carousel${'GiftSize' | 'TextSize' | 'TextCap' | 'Gap'}`
    | `vertical${'ColumnWidth' | 'Gap'}`
    | 'textOutlineWidth';
  name: TextKey;
  min: number;
  max: number;
  /**
   * Setting a step also makes the slider show one decimal; without it, whole numbers are shown.
   */
  step?: number;
  /**
   * Changes the unit in the shown text from px to %, not the number that is stored.
   */
  isPercent?: boolean;
}

const GIFT_SIZE: TuneRow = { field: 'carouselGiftSize', name: textKey('Gift size'), min: 48, max: 160 };
const NAME_SIZE: TuneRow = { field: 'carouselTextSize', name: textKey('Name size'), min: 12, max: 36 };
const NAME_WIDTH: TuneRow = { field: 'carouselTextCap', name: textKey('Name width'), min: 96, max: 360 };
const GAP: TuneRow = { field: 'carouselGap', name: textKey('Gap'), min: 8, max: 80 };
/**
 * The only row measured in percent, so its 15 to 48 cannot be compared with the pixel ranges
 * around it.
 */
const SIDE_WIDTH: TuneRow = {
  field: 'verticalColumnWidth',
  name: textKey('Side width'),
  min: 15,
  max: 48,
  isPercent: true,
};
const ROW_GAP: TuneRow = { field: 'verticalGap', name: textKey('Gap'), min: 0, max: 40 };
const OUTLINE: TuneRow = { field: 'textOutlineWidth', name: textKey('Outline'), min: 0, max: 3, step: 0.1 };

/**
 * Rows appear in the order listed. The `Record` type makes a new layout fail to compile until it
 * has a list here. The vertical layout shares the gift and name sizes of the carousel but has its
 * own gap field.
 */
const TUNE_ROWS: Record<BannerLayout, TuneRow[]> = {
  scenes: [GIFT_SIZE, NAME_SIZE, GAP, OUTLINE],
  carousel: [GIFT_SIZE, NAME_SIZE, NAME_WIDTH, GAP, OUTLINE],
  vertical: [GIFT_SIZE, NAME_SIZE, SIDE_WIDTH, ROW_GAP, OUTLINE],
};

/**
 * Nudges run from -200 to 200 px, with 0 meaning not moved.
 */
const NUDGE_LIMIT = 200;
/**
 * `as const` keeps each `field` a literal key, which lets `style[field]` be typed as that very
 * field.
 */
const NUDGES = [
  { field: 'verticalLeftGiftX', name: textKey('Left gifts') },
  { field: 'verticalLeftTextX', name: textKey('Left text') },
  { field: 'verticalRightTextX', name: textKey('Right text') },
  { field: 'verticalRightGiftX', name: textKey('Right gifts') },
] as const;

/**
 * What is left in `range` after the named keys are taken out is `min`, `max` and `step`, handed on
 * to `Range` as they are.
 */
function Slider({
  row: { field, name, isPercent, ...range },
  style,
  onStyle,
  disabled,
}: LookControls & { row: TuneRow }) {
  const t = useT();
  const digits = range.step ? 1 : 0;
  // Formatted for the window's language and used as text only; `Range` gets the raw number. An
  // outline of 2 reads "2.0 px" in English because its row has a step, while a gift size of 96
  // reads "96 px".
  const value = style[field].toLocaleString(useLocale(), {
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
  });
  const text = isPercent ? t('{value}%', { value }) : t('{value} px', { value });
  return (
    <>
      <span className="ellipsis" title={t(name)}>
        {t(name)}
      </span>
      <Range
        {...range}
        label={t(name)}
        value={style[field]}
        valueText={text}
        disabled={disabled}
        onChange={(next) => onStyle({ [field]: next })}
      >
        {text}
      </Range>
    </>
  );
}

function Positions({ style, onStyle, disabled }: LookControls) {
  const t = useT();
  // Resetting sends all four zeros in a single patch rather than four separate changes. The button
  // is off once every nudge is 0, as there is nothing left to undo.
  const reset = (
    <Button
      look="link"
      size="small"
      disabled={disabled || NUDGES.every(({ field }) => style[field] === 0)}
      onClick={() => onStyle(Object.fromEntries(NUDGES.map(({ field }) => [field, 0])))}
    >
      {t('Reset')}
    </Button>
  );
  // A plus sign is added only above zero: 25 reads "+25 px", -25 brings its own minus and 0 has no
  // sign. The hint under the controls repeats the 25 of `largeStep` in words, so the two must be
  // changed together.
  return (
    <Block title={t('Positions')} side={reset}>
      <div className={styles.pair}>
        {NUDGES.map(({ field, name }) => (
          <div key={field} className={styles.nudge}>
            <small className="ellipsis">{t(name)}</small>
            <Step
              look="arrows"
              value={style[field]}
              min={-NUDGE_LIMIT}
              max={NUDGE_LIMIT}
              step={5}
              largeStep={25}
              fewer={t('Move {name} left', { name: t(name) })}
              more={t('Move {name} right', { name: t(name) })}
              disabled={disabled}
              onChange={(next) => onStyle({ [field]: next })}
            >
              {t('{value} px', { value: `${style[field] > 0 ? '+' : ''}${style[field]}` })}
            </Step>
          </div>
        ))}
      </div>
      <small>{t('Shift-click moves 25 px')}</small>
    </Block>
  );
}

/**
 * Asks before it acts, because the style holds for all games. Closing the question only clears
 * `isAsking`; nothing is written until it is confirmed.
 */
function ResetLook({ style, onStyle, disabled }: LookControls) {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <Button
        look="quiet"
        size="small"
        title={t('Puts the Look back to the defaults, for all your games. Asks first.')}
        disabled={disabled}
        onClick={() => setAsking(true)}
      >
        {t('Reset look…')}
      </Button>
      {isAsking && (
        <QgConfirm
          title={t('Reset the look for all your games?')}
          confirmLabel={t('Reset look')}
          onClose={() => setAsking(false)}
          onConfirm={() => {
            // The order matters: `layout` comes after the defaults and so overrides theirs. Put
            // first, it would be overwritten and the user would lose the layout the dialog
            // promises to keep.
            onStyle({ ...DEFAULT_BANNER_STYLE, layout: style.layout });
            setAsking(false);
          }}
        >
          <p>
            {t('Background, text, sizes, effects and timing go back to the defaults. Your layout stays.')}
          </p>
        </QgConfirm>
      )}
    </>
  );
}

interface Props extends LookControls {
  isOpen: boolean;
  /**
   * Gets the state that is wanted, not the present one.
   */
  onToggle: (isOpen: boolean) => void;
  /** In a short window, the font and its colours move in here. */
  hasText: boolean;
}

export function FineTune({ isOpen, onToggle, hasText, ...look }: Props) {
  const t = useT();
  const id = useId();
  // The rows, the layout's name and the nudges all go by this resolved layout rather than the
  // stored value, so they cannot disagree with one another.
  const layout = effectiveBannerLayout(look.style.layout);
  // Shown only while the section is closed, as a hint of what is inside; once open, the layout's
  // name takes its place. For the vertical layout the hint stays the same even when the font
  // controls are in here.
  const contents =
    layout === 'vertical'
      ? t('Sizes, gaps and positions')
      : hasText
        ? t('Font, sizes and gaps')
        : t('Sizes and gaps');
  return (
    <div className={styles.tune}>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={id}
        title={isOpen ? t('Close fine-tune') : undefined}
        onClick={() => onToggle(!isOpen)}
      >
        <BneIcon name="sliders" />
        <b>{t('Fine-tune')}</b>
        <small className="two-lines">
          {isOpen ? t('{layout} layout', { layout: t(LAYOUT_NAMES[layout]) }) : contents}
        </small>
        <BneIcon name={isOpen ? 'up' : 'down'} size={16} />
      </button>
      {isOpen && (
        <div id={id} ref={bringIntoView}>
          {hasText && <TextControls {...look} />}
          <div className={styles.sliders}>
            {TUNE_ROWS[layout].map((row) => (
              <Slider key={row.field} row={row} {...look} />
            ))}
          </div>
          {layout === 'vertical' && <Positions {...look} />}
          <ResetLook {...look} />
        </div>
      )}
    </div>
  );
}

/** The box opens at the panel's lower end, mostly below the fold. */
function bringIntoView(body: HTMLElement | null): void {
  // React calls this ref with the element when the box mounts and with null when it goes, hence
  // the `?.`. It scrolls the parent, so the toggle button is brought along with the box, and
  // `nearest` moves no further than needed. It has to stay a module-level function: an inline one
  // would be new on each render, and React would call it again and scroll every time a slider
  // moved.
  body?.parentElement?.scrollIntoView({ block: 'nearest' });
}
