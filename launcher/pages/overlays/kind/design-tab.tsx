/*
 * Draws the design tab of the overlays that aren't goal bars: a tile per design with a small
 * preview, then the fields that fit the overlay's style. Most fields appear because the style has
 * the matching key, not because of a list of types, so a style that gains a title key gains the
 * title field. The previews come from useKindPreview, which the stage uses too. Edits leave as
 * style patches through onChange, and the new style comes back in through overlay.
 */
import { DesignTiles } from '#launcher/kit/fields/design-tiles.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { FOLLOWER_ALERT_LIMITS, OVERLAY_TITLE_MAX_LENGTH } from '#shared/stream-overlays/limits.ts';
import { isGiftScene } from '#shared/stream-overlays/types.ts';
import { KIND_DESIGNS } from '../designs.ts';
import { CountedText, LabelWith } from '../editor/fields.tsx';
import { LookFields } from '../editor/look-fields.tsx';
import { WordsField } from '../editor/words-field.tsx';
import type { KindOverlay } from '../families.ts';
import { kindFamily } from '../families.ts';
import { Scenery } from '../parts.tsx';
import { withDesign } from '../preview/content.ts';
import { StillOverlay } from '../preview/still.tsx';
import type { KindSample } from './use-kind-preview.ts';
import { useKindPreview } from './use-kind-preview.ts';

interface Props {
  overlay: KindOverlay;
  /**
   * The editor gives this same sample to the stage, so a test gift sent there reaches the tiles as
   * well.
   */
  sample: KindSample;
  art: string | null;
  onChange: (patch: Partial<KindOverlay['style']>) => void;
}

export function KindDesignTab(props: Props) {
  const { overlay, onChange } = props;
  const { type, style } = overlay;
  const t = useT();
  // Chooses the wording under the numbers switch: likes for these two types, coins for the others
  // that have showValues.
  const countsLikes = type === 'top_liker' || type === 'top_likers';
  // The checks ask whether the key exists, not whether it has a value, so the title field stays in
  // place after the title is emptied. They also narrow the style's type for the field inside.
  return (
    <>
      <KindDesigns {...props} />
      {'template' in style && (
        <WordsField
          hint={t('The name tag is the new follower')}
          template={style.template}
          maxLength={FOLLOWER_ALERT_LIMITS.templateMaxLength}
          tags={[{ token: 'name', label: t('name') }]}
          onChange={(template) => onChange({ template })}
        />
      )}
      {'title' in style && (
        <CountedText
          label={t('Title')}
          hint={t('Leave it empty to hide it')}
          placeholder={t('No title')}
          maxLength={OVERLAY_TITLE_MAX_LENGTH}
          value={style.title}
          onChange={(title) => onChange({ title })}
        />
      )}
      {'showValues' in style && (
        <Switch
          label={t('Show the numbers')}
          detail={countsLikes ? t("Each viewer's likes this stream") : t("Each viewer's coins this stream")}
          on={style.showValues}
          onChange={(showValues) => onChange({ showValues })}
        />
      )}
      {'showChallenger' in style && (
        <Switch
          label={t('Show the next challenger')}
          detail={t("Who's closest to stealing the crown, and how close")}
          on={style.showChallenger}
          onChange={(showChallenger) => onChange({ showChallenger })}
        />
      )}
      {!isGiftScene(type) && (
        <LookFields look={style} colorsHint={t('Accent, then text')} onChange={onChange} />
      )}
    </>
  );
}

/**
 * The tiles share one preview content, and withDesign swaps in the design of the tile. A changed
 * sceneKey remounts the drawings, which then start afresh.
 */
function KindDesigns({ overlay, sample, art, onChange }: Props) {
  const t = useT();
  // A still jar would run its physics a second time for every gift of the stream.
  const { content, sceneKey } = useKindPreview(overlay, sample, overlay.type !== 'coin_jar');
  // Looked up by family, so types of one family offer the same designs.
  const designs = KIND_DESIGNS[kindFamily(overlay.type)];
  // If the stored id isn't among the family's designs, the label names the first one. The style
  // itself is not rewritten; that takes a click on a tile.
  const chosen = designs.find(({ id }) => id === overlay.style.design) ?? designs[0];
  // Four designs go in two columns, making two even rows instead of three and one; other counts
  // use three columns.
  return (
    <Field label={<LabelWith label={t('Design')}>{chosen && t(chosen.name)}</LabelWith>}>
      <DesignTiles
        label={t('Design')}
        columns={designs.length === 4 ? 2 : 3}
        value={overlay.style.design}
        onChange={(design) => onChange({ design })}
        tiles={designs.map(({ id, name, level }) => ({
          value: id,
          name: t(name),
          tag: t(level),
          preview: (
            <>
              <Scenery art={art} />
              <StillOverlay key={sceneKey} {...withDesign(content, id)} fontSizePx={16} />
            </>
          ),
        }))}
      />
    </Field>
  );
}
