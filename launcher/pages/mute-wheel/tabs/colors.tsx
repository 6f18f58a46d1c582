/*
 * Colour fields for the wheel's design: three single colours with the panel's opacity, and a list
 * of segment colours for each of the two wheels. Nothing is kept here; values come from the style
 * prop, and each change leaves through onEdit as a patch holding just the part that changed.
 */
import { IconButton } from '#launcher/kit/button.tsx';
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import { textKey } from '#shared/text-key.ts';
import type { StylePatch } from '../draft.ts';
import styles from './design-tab.module.css';
import { PercentField } from './parts.tsx';

interface Props {
  style: MuteWheelStyle;
  onEdit: (patch: StylePatch) => void;
}

/**
 * The first item of each pair is both the key read from `colors` and the key written in the patch.
 */
const PILL_COLORS = [
  ['accent', textKey('Accent')],
  ['panel', textKey('Panel')],
  ['text', textKey('Text')],
] as const;

const PALETTES = [
  ['segments', textKey('Mute wheel segments')],
  ['demuteSegments', textKey('Demute wheel segments')],
] as const;

export function PillColors({ style: { colors, panelOpacity }, onEdit }: Props) {
  const t = useT();
  return (
    <>
      <div className={styles.colors}>
        {PILL_COLORS.map(([part, label]) => (
          <ColorPick
            key={part}
            label={t(label)}
            text={
              <>
                {t(label)} <small>{colors[part].toUpperCase()}</small>
              </>
            }
            value={colors[part]}
            onChange={(color) => onEdit({ colors: { [part]: color } })}
          />
        ))}
      </div>
      <PercentField
        label={t('Panel')}
        limit={LIMITS.panelOpacity}
        value={panelOpacity}
        zeroText={t('None')}
        onChange={(opacity) => onEdit({ panelOpacity: opacity })}
      />
    </>
  );
}

export function SegmentPalettes({ style, onEdit }: Props) {
  const t = useT();
  // Each wheel edits its own list, between one colour and the segment limit: adding is hidden at
  // the limit, and removing is hidden when one colour is left.
  return PALETTES.map(([wheel, label]) => {
    const colors = style.colors[wheel];
    // Sends the whole list even if one colour changed. Callers build it with copying methods, so
    // the style prop isn't mutated.
    const change = (next: string[]) => onEdit({ colors: { [wheel]: next } });
    // Adding repeats the last colour, so two colours become three with the last two equal.
    // Duplicates are therefore normal, and the pickers are keyed by position rather than by
    // colour.
    return (
      <div key={wheel} className={styles.palette}>
        <span>{t(label)}</span>
        {[...colors.entries()].map(([index, color]) => (
          <ColorPick
            key={index}
            compact
            label={t('{name} colour {n}', { name: t(label), n: index + 1 })}
            value={color}
            onChange={(next) => change(colors.with(index, next))}
          />
        ))}
        {colors.length < LIMITS.segments.max && (
          <IconButton
            label={t('Add a colour')}
            size="small"
            onClick={() => change([...colors, ...colors.slice(-1)])}
          >
            <PopIcon name="plus" />
          </IconButton>
        )}
        {colors.length > 1 && (
          <IconButton
            label={t('Remove the last colour')}
            size="small"
            look="ghost"
            onClick={() => change(colors.slice(0, -1))}
          >
            <PopIcon name="x" />
          </IconButton>
        )}
      </div>
    );
  });
}
