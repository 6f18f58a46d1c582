/*
 * Draws the controls for the look of a like-goal bar: size, corners, border, colors, font,
 * background, and numbers or percent. It keeps no state of its own. Values come from the draft,
 * and each control answers with a patch of the fields it changes, which returns as a new draft.
 * Two local helpers build the repeated sliders and color pickers from a field name.
 */
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { FOLLOWER_ALERT_FONTS } from '#scenes/likes-goal/fonts.ts';
import type { FormProps } from './form-parts.tsx';
import { Choice, Wide } from './form-parts.tsx';
import styles from './likes-goal.module.css';

/** A radius that stays a pill at any height. */
const PILL = 9999;

export function BarStyleFields({ draft, onChange }: FormProps) {
  const t = useT();
  const { barWidth, barHeight, cornerRadius, borderWidth, fontSize, background } = draft;
  // Half the height is the largest radius that still changes the shape, so a 40px bar ends at 20
  // and a 41px bar at 21. The floor of 1 keeps the slider from having a maximum of 0.
  const pillRadius = Math.max(1, Math.round(barHeight / 2));
  // Limits what is shown, not what is stored. With a stored radius of 30, a 40px bar shows 20 and
  // reads "Pill"; raised to 80px, it shows 30px again.
  const radius = Math.min(cornerRadius, pillRadius);
  const slider = (field: 'barWidth' | 'barHeight' | 'borderWidth' | 'fontSize', min: number, max: number) => (
    <Range min={min} max={max} value={draft[field]} onChange={(px) => onChange({ [field]: px })} />
  );
  // Returns props to spread into a ColorPick. The field name serves both for reading the draft and
  // as the key of the patch, so the two can't drift apart.
  const color = (field: 'fillColor' | 'trackColor' | 'textColor' | 'borderColor', label: string) => ({
    label,
    text: label,
    // Stored colours aren't checked.
    value: String(draft[field]),
    onChange: (next: string) => onChange({ [field]: next }),
  });

  // At its far end the radius slider stores PILL instead of the pixels, so the bar stays a pill
  // when its height grows later. A border of 0 reads "none" and disables its color. Leaving the
  // solid background drops its color, so coming back starts from black. The display choice stands
  // for two flags and writes both: percent is shown as chosen when showPercent is on and
  // showNumbers is off, and any other mix reads as numbers.
  return (
    <>
      <Field label={t('Width — {px}px', { px: barWidth })}>{slider('barWidth', 40, 1080)}</Field>
      <Field label={t('Height — {px}px', { px: barHeight })}>{slider('barHeight', 8, 400)}</Field>
      <Field
        label={t('Corner radius — {value}', { value: radius === pillRadius ? t('Pill') : `${radius}px` })}
        hint={t('0 = square · max = pill.')}
      >
        <Range
          max={pillRadius}
          value={radius}
          onChange={(px) => onChange({ cornerRadius: px === pillRadius ? PILL : px })}
        />
      </Field>
      <Field label={t('Border — {value}', { value: borderWidth ? `${borderWidth}px` : t('none') })}>
        <div className={styles.border}>
          {slider('borderWidth', 0, 20)}
          <ColorPick compact disabled={!borderWidth} {...color('borderColor', t('Border color'))} />
        </div>
      </Field>
      <Field label={t('Colors')}>
        <div className={styles.colors}>
          <ColorPick {...color('fillColor', t('Fill'))} />
          <ColorPick {...color('trackColor', t('Track'))} />
          <ColorPick {...color('textColor', t('Text'))} />
        </div>
      </Field>
      <Field label={t('Font')}>
        <Select
          options={FOLLOWER_ALERT_FONTS.map(({ key, label, css }) => ({
            value: key,
            label: key === 'system' ? t('System default') : label,
            fontFamily: css,
          }))}
          placeholder={t('System default')}
          value={draft.fontFamily}
          onChange={(fontFamily) => onChange({ fontFamily })}
        />
      </Field>
      <Field label={t('Font size — {px}px', { px: fontSize })}>{slider('fontSize', 12, 120)}</Field>
      <Field label={t('Bold')}>
        <div>
          <Checkbox on={draft.bold} onChange={(bold) => onChange({ bold })}>
            {t('Bold label text')}
          </Checkbox>
        </div>
      </Field>
      <Wide>
        <Choice
          label={t('Background')}
          options={[
            ['gradient', t('Gradient')],
            ['solid', t('Solid')],
            ['transparent', t('Transparent')],
          ]}
          value={background.kind}
          onChange={(kind) =>
            onChange({ background: kind === 'solid' ? { kind, color: '#000000' } : { kind } })
          }
        />
        {background.kind === 'solid' && (
          <div>
            <ColorPick
              label={t('Background')}
              text={<code>{background.color}</code>}
              value={background.color}
              onChange={(next) => onChange({ background: { kind: 'solid', color: next } })}
            />
          </div>
        )}
        <Choice
          label={t('Display')}
          hint={t('Numbers shows your label text; Percent shows the goal % filled.')}
          options={[
            ['numbers', t('Numbers')],
            ['percent', t('Percent')],
          ]}
          value={draft.showPercent && !draft.showNumbers ? 'percent' : 'numbers'}
          onChange={(shown) =>
            onChange({ showNumbers: shown === 'numbers', showPercent: shown === 'percent' })
          }
        />
      </Wide>
    </>
  );
}
