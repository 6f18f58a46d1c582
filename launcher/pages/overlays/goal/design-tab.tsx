/*
 * Renders the settings for how a goal bar looks, reads and sounds. It holds no state of its own:
 * values come from the style of the shown overlay, and an edit leaves through `onChange` as a
 * partial style with the touched keys. The tag list built from the overlay type feeds both the
 * words field and its highlighted resting view. The fields for width, outline and text background
 * sit in a component of their own because some of them come and go with the rest of the style.
 */
import { createElement, Fragment } from 'react';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import { LIKE_GOAL_OUTLINES, LIKE_GOAL_TEXT_BGS, LIKE_GOAL_WIDTHS } from '#shared/stream-overlays/goal.ts';
import { LIKE_GOAL_LIMITS } from '#shared/stream-overlays/limits.ts';
import { splitLikeGoalTemplate } from '#shared/stream-overlays/words.ts';
import type { TextKey } from '#shared/text-key.ts';
import { BG_NAMES, EFFECTS, goalTags, OUTLINE_NAMES, WIDTH_NAMES } from '../choices.ts';
import { GOAL_DESIGNS } from '../designs.ts';
import { LabelWith } from '../editor/fields.tsx';
import { LookFields, OverlayColorPick } from '../editor/look-fields.tsx';
import { SoundFields } from '../editor/sound-fields.tsx';
import { WordsField } from '../editor/words-field.tsx';
import { OvlIcon } from '../icons.tsx';
import type { DesignProps } from './designs.tsx';
import { GoalDesigns } from './designs.tsx';
import styles from './goal.module.css';
import { goalWords } from './goal-words.ts';

/**
 * `onSeeBig` is split off so that the remaining props can go to GoalDesigns as they are. It asks
 * the parent to open the large gallery, which is shown elsewhere.
 */
export function LikeGoalDesignTab({ onSeeBig, ...props }: DesignProps & { onSeeBig: () => void }) {
  const { onChange } = props;
  const { type, style } = props.shown.overlay;
  const t = useT();
  // Undefined when the stored design id matches no entry; the label then shows "Design" without a
  // name after it.
  const chosen = GOAL_DESIGNS.find(({ id }) => id === style.design);
  // Just the label is translated. The token has to stay as it is, because it is compared with the
  // tokens found in the template.
  const tags = goalTags(goalWords(type).leftTag).map(({ token, label }) => ({ token, label: t(label) }));
  // Text parts stay plain strings, and token parts become a `mark` with the tag's translated
  // label. A token without a matching tag shows itself, so no part of the template vanishes from
  // the resting view.
  const pieces = splitLikeGoalTemplate(style.template).map((part) =>
    part.kind === 'text'
      ? part.text
      : createElement('mark', null, tags.find(({ token }) => token === part.token)?.label ?? part.token),
  );

  // The look and sound fields get `onChange` whole because they may touch more than one key, such
  // as sound and volume. The single controls wrap their value in a patch of one key.
  return (
    <>
      <Field
        label={<LabelWith label={t('Design')}>{chosen && t(chosen.name)}</LabelWith>}
        side={
          <button type="button" onClick={onSeeBig}>
            {t('See them big')}
          </button>
        }
      >
        <GoalDesigns {...props} />
      </Field>
      <WordsField
        hint={t('Use the tags to drop in your numbers')}
        template={style.template}
        maxLength={LIKE_GOAL_LIMITS.templateMaxLength}
        tags={tags}
        // Spread as children, the pieces need no keys.
        resting={createElement(Fragment, null, ...pieces)}
        onChange={(template) => onChange({ template })}
      />
      <LookFields look={style} colorsHint={t('Bar, then text')} onChange={onChange} />
      <LikeGoalTextFields style={style} onChange={onChange} />
      <Field label={t('When a goal is reached')}>
        <Segmented
          look="tiles"
          label={t('When a goal is reached')}
          options={EFFECTS.map(({ id, label, icon }) => ({
            value: id,
            label: t(label),
            icon: <OvlIcon name={icon} />,
          }))}
          value={style.celebrate}
          onChange={(celebrate) => onChange({ celebrate })}
        />
      </Field>
      <SoundFields
        hint={t('Plays on your stream each time a goal is reached')}
        sound={style.sound}
        volume={style.volume}
        onChange={onChange}
      />
    </>
  );
}

/**
 * Width is left out for the `text` design, and the outline colour while the outline is `normal`.
 * Hiding a field sends no patch, so its stored value is still there when the field returns.
 */
function LikeGoalTextFields({ style, onChange }: { style: LikeGoalStyle } & Pick<DesignProps, 'onChange'>) {
  const t = useT();
  // Pairs each id with its translated name. The generic `Id` keeps the exact union of ids instead
  // of widening to string, and `Record<Id, TextKey>` makes a missing name a type error when an id
  // is added.
  const named = <Id extends string>(ids: readonly Id[], names: Record<Id, TextKey>) =>
    ids.map((value) => {
      // A lookup by the generic `Id` has a type that stays unresolved; the annotation settles it
      // as a plain TextKey before it is passed to `t`.
      const name: TextKey = names[value];
      return { value, label: t(name), title: t(name) };
    });
  return (
    <>
      {style.design !== 'text' && (
        <Field
          label={
            <LabelWith label={t('Width')}>{style.width === 'fit' && t('Grows with your words')}</LabelWith>
          }
        >
          <Segmented
            size="small"
            label={t('Width')}
            options={named(LIKE_GOAL_WIDTHS, WIDTH_NAMES)}
            value={style.width}
            onChange={(width) => onChange({ width })}
          />
        </Field>
      )}
      <Field label={t('Outline')}>
        <div className={styles.outline}>
          <Segmented
            size="small"
            label={t('Outline')}
            options={named(LIKE_GOAL_OUTLINES, OUTLINE_NAMES)}
            value={style.outline}
            onChange={(outline) => onChange({ outline })}
          />
          {style.outline !== 'normal' && (
            <OverlayColorPick
              compact
              label={t('Outline colour')}
              value={style.outlineColor}
              onChange={(outlineColor) => onChange({ outlineColor })}
            />
          )}
        </div>
      </Field>
      <Field label={t('Text background')}>
        <Segmented
          size="small"
          label={t('Text background')}
          options={named(LIKE_GOAL_TEXT_BGS, BG_NAMES)}
          value={style.textBg}
          onChange={(textBg) => onChange({ textBg })}
        />
      </Field>
    </>
  );
}
