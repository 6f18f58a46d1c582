/*
 * Renders a fit computed elsewhere, at its font size and with the side padding in em so that it
 * scales along; a hidden fit renders nothing.
 */
import { cx } from '#shared/cx.ts';
import type { LuckyLabelFit } from '../labels/fit-label.ts';
import { LUCKY_LABEL_SIDE_PAD_EM } from '../labels/fit-label.ts';

export function FittedLabel({ fit: { text, fontPx, hidden, squeeze } }: { fit: LuckyLabelFit }) {
  if (hidden) return null;
  const style = {
    fontSize: fontPx,
    paddingInline: `${LUCKY_LABEL_SIDE_PAD_EM}em`,
    '--squeeze': squeeze,
  };
  return (
    <span className={cx('lucky-label', squeeze !== undefined && 'lucky-label--condensed')} style={style}>
      {text}
    </span>
  );
}
