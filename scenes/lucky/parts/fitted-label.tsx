import { LUCKY_LABEL_SIDE_PAD_EM, type LuckyLabelFit } from '../labels/fit-label.ts';

export const FittedLabel = ({ fit, maxLines = fit.lines }: { fit: LuckyLabelFit; maxLines?: number }) =>
  fit.hidden ? null : (
    <span
      className="lucky-label"
      style={{
        fontSize: fit.fontPx,
        paddingInline: `${LUCKY_LABEL_SIDE_PAD_EM}em`,
        WebkitLineClamp: maxLines,
      }}
    >
      {fit.text}
    </span>
  );
