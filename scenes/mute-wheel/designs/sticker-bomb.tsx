/*
 * Runs a horizontal strip of stickers past an arrow and puts a stamp over it with the outcome; the
 * timer is one more sticker. Strip gets the spinner's props and draws each cell through Sticker,
 * which picks colour and text size from the segment. Above it, title and viewer share one line, so
 * the title's fit depends on the viewer's name.
 */
import { cx } from '#shared/cx.ts';
import { FONT_WIDTHS } from '#shared/font-widths/mute-wheel.ts';
import { FALLBACK_SEGMENT_COLOR } from '#shared/mute-wheel/spin.ts';
import { formatClock } from '#shared/text.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import { LETTER_EM, textEm } from '#shared/text-width.ts';
import { joinLines } from '#shared/text-wrap.ts';
import type { TextFit } from '../labels.ts';
import { fitSegment, labelAt, segmentAt, spinResult, spinTitle } from '../labels.ts';
import { inkOn, useLettering } from '../look.ts';
import { Line, MicIcon, TimeBar } from '../parts/basics.tsx';
import type { CellProps } from '../parts/strip.tsx';
import { Strip } from '../parts/strip.tsx';
import type { DesignDef, SpinnerProps, TimerProps } from './design.ts';
import { WIN_AT } from './draws.ts';
import styles from './sticker-bomb.module.css';

/** The room in a sticker. */
const LABEL_BOX = { basePx: 38, widthPx: 94, heightPx: 84 };

function Sticker({ style, spin, segment, outcome }: CellProps) {
  const label = labelAt(spin, style, segment);
  // The ink is chosen from this same fill, so a segment without a colour of its own still gets
  // text to match the fallback.
  const fill = segmentAt(spin, segment)?.color ?? FALLBACK_SEGMENT_COLOR;
  const { px, lines } = fitSegment(label, LABEL_BOX, useLettering());
  return (
    <div
      className={cx(styles.sticker, styles.cell)}
      style={{ backgroundColor: fill, color: inkOn(fill), fontSize: px }}
      data-outcome={outcome}
    >
      {joinLines(lines)}
    </div>
  );
}

/** What the head's two stickers may take, without the title's frame. */
const HEAD_PX = 478;
/**
 * The title has its full 315 as long as the viewer's sticker takes no more than 163 of the 478,
 * which is a name of about 8.5 em.
 */
const TITLE = { fontPx: 34, widthPx: 315 };
/** The other one at its widest, and what its frame takes of that. */
const VIEWER = { fontPx: 15, widthPx: 240, framePx: 36 };

function titleFit(viewer: string | null): TextFit {
  const nameEm = textEm(viewer ?? '', { font: FONT_WIDTHS.Inter });
  // Measured with Inter's widths, not with the lettering the stickers use. A name of 6 em takes 36
  // + 90 = 126 and leaves the title at 315; one of 14 em is held at 240 and leaves 238.
  const viewerPx = Math.min(VIEWER.widthPx, VIEWER.framePx + VIEWER.fontPx * nameEm);
  // The second value is a number of letters, not a width: the room divided by what one letter
  // takes at full size.
  return [TITLE.fontPx, Math.min(TITLE.widthPx, HEAD_PX - viewerPx) / (TITLE.fontPx * LETTER_EM)];
}

function StickerBombSpinner(props: SpinnerProps) {
  const { style, spin, landed } = props;
  const title = spinTitle(spin, style);
  const { kind, big, small } = spinResult(spin, style);
  // A mute is stamped with the small text and an exclamation mark, other results with the big
  // text. If a mute has no small text the value is falsy, and no stamp is drawn rather than a lone
  // "!".
  const stamp = kind === 'mute' ? small && `${small}!` : big;
  // The stamp is in the tree from the start of the spin, and data-landed is what tells the
  // stylesheet that the strip has stopped. data-result appears only then.
  return (
    <div className={styles.design} data-landed={landed} data-result={landed ? withoutMarks(big) : undefined}>
      <div className={styles.head} data-action={spin.action}>
        {title && (
          <Line className={cx(styles.sticker, styles.title)} fit={titleFit(spin.viewer)}>
            {title}
          </Line>
        )}
        {spin.viewer && <Line className={cx(styles.sticker, styles.viewer)}>{spin.viewer}</Line>}
      </div>
      <div className={styles.rail}>
        <div className={styles.window}>
          <Strip {...props} Cell={Sticker} axis="X" pitch={122} className={styles.strip} />
        </div>
        <svg className={styles.arrow} viewBox="0 0 40 36" aria-hidden="true">
          <path d="M3 3h34L20 33z" />
        </svg>
        {stamp && (
          <div className={styles.stamp} data-kind={kind}>
            <Line fit={[56, 7]}>{stamp}</Line>
          </div>
        )}
      </div>
    </div>
  );
}

/**
 * A null countdown turns the microphone on, shows the unmuted text in the clock's place and drops
 * the bar.
 */
const StickerBombTimer = ({ style, countdown }: TimerProps) => (
  <div className={styles.timerRoom}>
    <div className={cx(styles.sticker, styles.timer)} data-unmuted={!countdown}>
      <MicIcon on={!countdown} />
      <Line className={styles.clock} fit={[36, 14]}>
        {countdown ? formatClock(countdown.remainingMs) : style.text.unmutedLabel}
      </Line>
      {countdown && <TimeBar countdown={countdown} className={styles.bar} />}
    </div>
  </div>
);

export const stickerBomb: DesignDef = {
  Spinner: StickerBombSpinner,
  Timer: StickerBombTimer,
  // The winner's place in the strip, cell 35 of 40, serves as the number of cells passed.
  ticks: () => WIN_AT,
};
