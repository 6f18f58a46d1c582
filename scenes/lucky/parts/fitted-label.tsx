import { cx } from '#shared/cx.ts';
import cut from '../../common/cut-lines.module.css';
import type { LuckyLabelFit } from '../labels/fit-label.ts';
import { LUCKY_LABEL_SIDE_PAD_EM } from '../labels/fit-label.ts';

export function FittedLabel({ fit, maxLines = fit.lines }: { fit: LuckyLabelFit; maxLines?: number }) {
  if (fit.hidden) return null;
  const style = {
    fontSize: fit.fontPx,
    paddingInline: `${LUCKY_LABEL_SIDE_PAD_EM}em`,
    WebkitLineClamp: maxLines,
    '--squeeze': fit.squeeze,
  };
  return (
    <span
      className={cx('lucky-label', fit.squeeze !== undefined && 'lucky-label--condensed', cut.lines)}
      style={style}
    >
      {fit.text}
    </span>
  );
}
