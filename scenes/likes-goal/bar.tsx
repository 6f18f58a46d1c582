/*
 * Draws a progress bar with an optional label and a celebration from a config, a progress and a
 * counter, and holds no state of its own. The label text and the fill width both come from
 * goals.ts, the font stack from fonts.ts. The celebration is announced to the style sheet through
 * a data attribute, and only the confetti style adds elements.
 */
import { cx } from '#shared/cx.ts';
import type { LikesGoalConfig } from '#shared/rules/likes-goal.ts';
import styles from './bar.module.css';
import { CelebrateConfetti } from './confetti.tsx';
import { getFontCss } from './fonts.ts';
import type { BarProgress } from './goals.ts';
import { fillPercent, formatGoalLabel } from './goals.ts';

interface Props {
  config: LikesGoalConfig;
  progress: BarProgress;
  /** Each new value but 0 plays one celebration. */
  celebrateKey: number;
}

/** The like-goal bar of the older overlays. */
export function LikesGoalBar({ config, progress, celebrateKey }: Props) {
  const { background, barHeight, borderWidth, labelPosition } = config;
  // Undefined leaves the data attribute out altogether. A key of 0 means that no goal has been
  // celebrated yet.
  const celebration = config.celebrateOnGoal && celebrateKey > 0 ? config.celebrateStyle : undefined;
  const text = formatGoalLabel(config, progress);
  // False when there is no text, so none of the three label positions below draws anything, not
  // even an empty box.
  const label = text !== null && (
    <div className={styles.label} data-align={config.labelAlign}>
      {text}
    </div>
  );
  // The key makes React build the whole block anew when the counter changes, which lets its CSS
  // animations start from the beginning. The corner radius is capped at half the bar's height: a
  // height of 30 turns a radius of 20 into 15.
  return (
    <div
      key={celebrateKey}
      className={cx(
        styles.block,
        background.kind !== 'transparent' && styles.backed,
        background.kind === 'gradient' && styles.gradient,
      )}
      data-celebration={celebration}
      style={{
        backgroundColor: background.kind === 'solid' ? background.color : undefined,
        color: config.textColor,
        fontFamily: getFontCss(config.fontFamily),
        fontSize: config.fontSize,
        fontWeight: config.bold ? 700 : 400,
      }}
    >
      {labelPosition === 'above' && label}
      <div
        className={styles.track}
        style={{
          width: config.barWidth,
          height: barHeight,
          border: borderWidth > 0 ? `${borderWidth}px solid ${config.borderColor}` : undefined,
          borderRadius: Math.min(config.cornerRadius, Math.round(barHeight / 2)),
          backgroundColor: config.trackColor,
        }}
      >
        <div
          className={styles.fill}
          style={{ width: `${fillPercent(progress)}%`, backgroundColor: config.fillColor }}
        />
        {labelPosition === 'on' && label}
      </div>
      {labelPosition === 'below' && label}
      {celebration === 'confetti' && <CelebrateConfetti />}
    </div>
  );
}
