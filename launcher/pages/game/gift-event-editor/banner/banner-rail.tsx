/*
 * Shows in the editor's side rail what the gift event will look like on the banner. `BannerRail`
 * asks whether the trigger has a card at all, and then draws either the card's settings or an
 * explanation. The name and the switch belong to the parent and change through `onName` and
 * `onShow`; the design the streamer flips to is local, is never saved and affects the preview
 * alone. Most of what appears depends on `values.status`, which is loading, ready or unavailable.
 */
import type { Ref } from 'react';
import { useState } from 'react';
import { BannerPreview } from '#launcher/features/banner/banner-preview.tsx';
import {
  designIndexOf,
  LAYOUT_NAMES,
  previewItems,
  stepDesign,
} from '#launcher/features/banner/card-framing.ts';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import { isBannerTrigger } from '#shared/banner/banner-item.ts';
import { BANNER_LAYOUTS } from '#shared/banner/banner-style.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { TriggerType } from '#shared/rules/trigger-mapping.ts';
import { EditorIcon } from '../icons.ts';
import { Note } from '../pane.tsx';
import styles from './banner-rail.module.css';
import { NameField } from './name-field.tsx';
import type { BannerValues } from './use-banner-values.ts';

interface Props {
  /**
   * The switch works when the status is ready; before that there is no telling what it would
   * change.
   */
  values: BannerValues;
  trigger: TriggerType;
  /** The gift event is on. */
  enabled: boolean;
  /**
   * Used by the plain card, which stands in when there is no preview.
   */
  gift: Gift | undefined;
  /**
   * A picture behind the card, held back while the values load.
   */
  backdropUrl: string | null | undefined;
  /**
   * Shown at the name field, so it has no place for triggers without a card.
   */
  error: string;
  nameField: Ref<HTMLInputElement>;
  onName: (name: string) => void;
  onShow: (show: boolean) => void;
  /**
   * Offered for every trigger, even one without a card.
   */
  onMoreOptions: () => void;
}

/** How the gift event's card will look on the banner, with its name and whether it shows. */
export function BannerRail(props: Props) {
  const { values, trigger, onShow, onMoreOptions } = props;
  const t = useT();
  /** Null: the streamer's own design. Kept here, so that it outlives a trigger without a card. */
  const [pickedDesign, setPickedDesign] = useState<number | null>(null);
  // Decides the whole layout: without a card, the switch, the name field and the note on order go
  // too.
  const hasCard = isBannerTrigger(trigger);
  return (
    <aside className={styles.rail} aria-label={t('On your banner')} aria-busy={values.status === 'loading'}>
      <div className={styles.head}>
        <h3>{t('On your banner')}</h3>
        {hasCard && (
          <>
            {t('Show')}
            <Toggle
              label={t('Show on banner')}
              on={values.show}
              disabled={values.status !== 'ready'}
              onChange={onShow}
            />
          </>
        )}
      </div>
      {hasCard ? (
        <CardSettings {...props} pickedDesign={pickedDesign} onDesign={setPickedDesign} />
      ) : (
        <NoCard trigger={trigger} />
      )}
      <div className={styles.foot}>
        {hasCard && (
          <Note icon={<EditorIcon name="sort" />}>
            {values.hasOwnOrder
              ? t('Your banner has its own order. Change it in banner options.')
              : t('Cards follow the order of your gift events.')}
          </Note>
        )}
        <Button look="link" onClick={onMoreOptions}>
          {t('More banner options')}
          <EditorIcon name="out" />
        </Button>
      </div>
    </aside>
  );
}

function NoCard({ trigger }: { trigger: TriggerType }) {
  const t = useT();
  // Covers chat commands, and takes anything else for a subscription. Shares are picked out in the
  // markup below, where this text isn't used.
  const others =
    trigger === 'chat_command'
      ? t("Chat commands don't appear on the banner.")
      : t("Subscriptions don't get a banner card.");
  return (
    <>
      <div className={styles.stage}>
        <PlainCard trigger={trigger} label={null} />
      </div>
      <Note>
        <b>{trigger === 'share' ? t("Shares don't get a banner card.") : others}</b>{' '}
        {t('Only gifts, likes and new followers get a card.')}
      </Note>
    </>
  );
}

/** Stands in for the banner's own card; a ghost without a label. */
const PlainCard = ({ trigger, gift, label }: { trigger: TriggerType; gift?: Gift; label: string | null }) => (
  <div className={styles.card} data-ghost={!label || undefined}>
    <TriggerToken trigger={trigger} gift={gift} size={30} />
    {label && <b className="ellipsis">{label}</b>}
  </div>
);

/**
 * Gives one reason at most why the card won't be seen, the event's own switch first, then the
 * card's, then the banner's. An event that is off and hidden is therefore described as off. Null
 * when there is nothing to say, or when the values aren't ready.
 */
function cardNote({ values, enabled }: Props, t: Translate): string | null {
  if (values.status !== 'ready') return null;
  if (!enabled) return t("This gift event is off, so its card isn't on your banner until you turn it on.");
  if (!values.show) return t("Hidden: this card won't show on your banner.");
  return values.isOff ? t('Your banner is off for this game. Changes still save.') : null;
}

/**
 * Draws the preview with its design switcher, and the name field below. The picked design comes
 * from the parent component, because this one unmounts when the trigger has no card.
 */
function CardSettings(
  props: Props & { pickedDesign: number | null; onDesign: (index: number | null) => void },
) {
  const { values, trigger, enabled, gift, backdropUrl, pickedDesign, onDesign } = props;
  const { status, preview, defaultLabel, isKeyboard } = values;
  const t = useT();
  const reducedMotion = useReducedMotion();
  // A name of spaces counts as none and gives way to the default. If that is empty too, the card
  // is drawn as a ghost and a hint says what to pick.
  const label = values.name.trim() || defaultLabel;
  // Both switches have to be on; otherwise the stage is dimmed and the name field gets no place.
  const isLive = values.show && enabled;
  // The 0 is a filler for when there is no preview; the switcher isn't drawn then.
  const own = preview ? designIndexOf(preview.style) : 0;
  const shown = pickedDesign ?? own;
  // An index outside the list gives no layout, and the plain card takes the preview's place.
  const layout = BANNER_LAYOUTS[shown];
  const step = (direction: 1 | -1) => {
    const next = stepDesign(shown, direction);
    // Arriving at the streamer's own design stores null, not its index, so the rail goes on
    // following that design if it changes. With 2 as the own design, stepping from 3 to 2 stores
    // null, and from 3 to 4 stores 4.
    onDesign(next === own ? null : next);
  };
  // A reason why the card won't be seen goes before the reminder that a design is just a preview.
  // Without a label the first part is skipped, as there is no card to speak of yet.
  const note =
    (label && cardNote(props, t)) ||
    (preview && shown !== own && t('Preview only — change your design in banner options.'));
  // The index counts from 0, so index 1 in a list of 4 reads "Card 2 of 4". A new card has no
  // number yet, and without a preview there is no place at all.
  const place = preview?.isNew
    ? t('New card')
    : preview && t('Card {n} of {total}', { n: preview.index + 1, total: preview.list.length });

  // While the values load and there is no preview, the stage stays empty, so a plain card doesn't
  // flash up just before the real one.
  return (
    <>
      <div className={styles.stage} data-dimmed={!isLive || undefined}>
        {backdropUrl && status !== 'loading' && <img src={backdropUrl} alt="" className={styles.backdrop} />}
        {preview && layout ? (
          <div className={styles.preview}>
            <BannerPreview
              {...previewItems(preview.list, preview.index, layout, preview.style)}
              style={preview.style}
              layout={layout}
              reducedMotion={reducedMotion}
            />
          </div>
        ) : (
          status !== 'loading' && <PlainCard {...{ trigger, gift, label }} />
        )}
        {status === 'unavailable' && <p>{t('Banner unavailable right now')}</p>}
        {status === 'ready' && !label && (
          <p>
            {isKeyboard
              ? t('Your card shows here once you set the keys.')
              : t('Your card shows here once you pick an event.')}
          </p>
        )}
      </div>
      {preview && layout && (
        <div className={styles.designs}>
          <IconButton label={t('Previous banner design')} look="ghost" size="small" onClick={() => step(-1)}>
            <EditorIcon name="left" />
          </IconButton>
          <div>
            <b className="ellipsis" aria-live="polite">
              {t(LAYOUT_NAMES[layout])}
            </b>
            {shown === own ? (
              <small>{t('Your design')}</small>
            ) : (
              <Button look="link" onClick={() => onDesign(null)}>
                {t('Back to your design')}
              </Button>
            )}
          </div>
          <IconButton label={t('Next banner design')} look="ghost" size="small" onClick={() => step(1)}>
            <EditorIcon name="right" />
          </IconButton>
        </div>
      )}
      {note && <Note>{note}</Note>}
      <NameField
        ref={props.nameField}
        name={values.name}
        {...{ status, defaultLabel, isKeyboard }}
        place={isLive ? place : null}
        error={props.error}
        onName={props.onName}
      />
    </>
  );
}
