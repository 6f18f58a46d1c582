import { cx } from '#shared/cx.ts';
import type { MuteCountdown } from '#shared/mute-wheel/spin.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import type { TextFit } from '../labels.ts';
import { fitFont, share } from '../labels.ts';
import { useLettering } from '../look.ts';
import styles from './basics.module.css';

interface LineProps {
  children: string;
  className?: string;
  fit?: TextFit;
}

/** One line of text, cut with an ellipsis where it ends in its own direction. */
export function Line({ children, className, fit }: LineProps) {
  const lettering = useLettering();
  return (
    <span
      dir="auto"
      className={cx(styles.line, className)}
      style={fit && { fontSize: fitFont(children, fit, lettering) }}
    >
      {withoutMarks(children)}
    </span>
  );
}

const MIC_BODY = 'M9 5.5a3 3 0 0 1 6 0v5.5a3 3 0 0 1-6 0z';
const MIC_STAND = 'M5.5 11a6.5 6.5 0 0 0 13 0M12 17.5v4M8.5 21.5h7';
const STRUCK_BODY = 'M9.4 4a3 3 0 0 1 5.6 1.5V10M9 9.5V11a3 3 0 0 0 4.1 2.8';
const STRUCK_STAND = 'M5.5 11a6.5 6.5 0 0 0 10.9 4.8M18.2 13a6.5 6.5 0 0 0 .3-2M12 17.5v4M8.5 21.5h7';

/** In the text colour, one em in size. */
export const MicIcon = ({ on }: { on: boolean }) => (
  <svg className={styles.mic} viewBox="0 0 24 24" aria-hidden="true">
    <path d={on ? MIC_BODY + MIC_STAND : `${STRUCK_BODY}${STRUCK_STAND}M3.5 3.5l17 17`} />
  </svg>
);

/** The owner's class gives it its height and border, `--track` and `--fill` its colours. */
export const TimeBar = ({ countdown, className }: { countdown: MuteCountdown; className?: string }) => (
  <div className={cx(styles.bar, className)}>
    <div className={styles.fill} style={{ transform: `translateX(${(share(countdown) - 1) * 100}%)` }} />
  </div>
);

/** A turning disc of rays; the owner's class places it and sets `--rays`, `--mask` and `--turn`. */
export const Rays = ({ on, className }: { on: boolean; className?: string }) =>
  on && <div className={cx(styles.rays, className)} data-endless />;
