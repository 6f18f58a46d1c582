import { LUCKY_LABEL_SIDE_PAD_EM, type LuckyLabelFit } from '../labels/fit-label.ts';

export function FittedLabel({ fit, maxLines = fit.lines }: { fit: LuckyLabelFit; maxLines?: number }) {
  if (fit.hidden) return null;
  const style = {
    fontSize: fit.fontPx,
    paddingInline: `${LUCKY_LABEL_SIDE_PAD_EM}em`,
    WebkitLineClamp: maxLines,
    '--word-share': fit.wordShare,
  };
  return (
    <span className="lucky-label" style={style}>
      {fit.text}
    </span>
  );
}
