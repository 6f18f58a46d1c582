/*
 * Shows the side panel for one banner card: its name, two switches for what the banner displays,
 * and a pager that steps through the other cards. The card comes in through props and edits go out
 * through onPatch under the card's id, so the text being typed is the one thing held here. That
 * text belongs to the name field, which patches with a delay, while the switches and Reset pass
 * none. The pager and the Done button leave the choice of the next card to the parent.
 */
import { useState } from 'react';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { Pager } from '#launcher/kit/lists/pager.tsx';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { BANNER_TEXT_OVERRIDE_MAX_LENGTH } from '#shared/banner/banner-overlay.ts';
import { cx } from '#shared/cx.ts';
import type { BannerEditorCard } from '../model/editor-cards.ts';
import { triggerTitle } from '../model/editor-cards.ts';
import type { BannerEditorModel } from '../model/use-banner-editor.ts';
import parts from '../parts.module.css';
import styles from './card-editor.module.css';
import { CardGlyph } from './card-glyph.tsx';

const NAME_DEBOUNCE_MS = 500;
/**
 * Counted on the trimmed name: 16 characters still pass, and the 17th brings up the carousel note.
 */
const CAROUSEL_SHORT_NAME = 16;

interface NameProps {
  card: BannerEditorCard;
  isCarousel: boolean;
  readOnly: boolean;
  onPatch: BannerEditorModel['patchCard'];
}

/** Follows the card's name, which may arrive after the editor has opened, unless the streamer is typing. */
function NameField({ card, isCarousel, readOnly, onPatch }: NameProps) {
  const t = useT();
  // Null means nobody is typing, and the card's own label shows.
  const [typed, setTyped] = useState<string | null>(null);
  // An empty string counts as typed text, hence ?? here. With || the old name would jump back as
  // soon as the last character was deleted.
  const name = typed ?? card.eventLabel;

  // The raw text stays in the field, spaces included, while the trimmed text goes into the patch.
  // Blank text and the default name both become null, which means no override. With the default
  // "Rocket", typing " Rocket " patches null and typing "Boost " patches "Boost".
  function rename(text: string): void {
    setTyped(text);
    const own = text.trim();
    onPatch(card.id, { textOverride: own && own !== card.defaultEventLabel ? own : null }, NAME_DEBOUNCE_MS);
  }

  const insteadOf = (
    <>
      {t('Instead of “{name}”', { name: card.defaultEventLabel })}
      {' · '}
      <Button
        look="link"
        title={t("Use the gift event's own name")}
        disabled={readOnly}
        onClick={() => onPatch(card.id, { textOverride: null })}
      >
        {t('Reset')}
      </Button>
    </>
  );
  // The counter and maxLength both go by the untrimmed text, so they agree. The carousel note
  // trims first, so trailing spaces use up room without bringing it up.
  return (
    <div className={styles.name}>
      <Field
        label={t('Name on banner')}
        side={<small aria-hidden>{`${name.length} / ${BANNER_TEXT_OVERRIDE_MAX_LENGTH}`}</small>}
        hint={card.renamed ? insteadOf : t("The gift event's own name")}
      >
        <TextInput
          value={name}
          maxLength={BANNER_TEXT_OVERRIDE_MAX_LENGTH}
          disabled={readOnly}
          onChange={rename}
          onBlur={() => setTyped(null)}
        />
      </Field>
      {isCarousel && (
        // Keeps its room, so that the arrows below stay under a pointer that presses them quickly.
        <div style={{ visibility: name.trim().length > CAROUSEL_SHORT_NAME ? undefined : 'hidden' }}>
          <SmallPrint>{t('Carousel works best with short names')}</SmallPrint>
        </div>
      )}
    </div>
  );
}

/**
 * Extends NameProps so that CardEditor can spread its remaining props onto NameField as they are.
 */
interface Props extends NameProps {
  cards: readonly BannerEditorCard[];
  onSelect: (id: string | null) => void;
  onDone: () => void;
}

export function CardEditor({ cards, onSelect, onDone, ...field }: Props) {
  const t = useT();
  const { card, readOnly, onPatch } = field;
  // Found by identity, so card must be the very object held in cards. An equal copy would give -1,
  // and the pager would read "Card 0".
  const index = cards.indexOf(card);
  const title = triggerTitle(card, t);
  // The key on NameField remounts it when the pager moves on, so text typed for one card can't
  // show up under the next. The heading's tabIndex of -1 lets code focus it without adding a Tab
  // stop. A page number outside the list finds no card and selects null.
  return (
    <section className={cx(parts.panel, styles.editor)} aria-label={t('Edit card')} data-card-editor>
      <header>
        <span className={styles.tile}>
          <CardGlyph card={card} />
        </span>
        <div>
          <h2 className="ellipsis" title={title} tabIndex={-1}>
            {title}
          </h2>
          <p>
            {card.coins !== null && (
              <>
                <Unit platform={card.platform} /> {priceText(card.coins, card.platform)}
                {' · '}
              </>
            )}
            {withSlot(t('Fires {event}', { event: SLOT_MARK }), <em>{card.defaultEventLabel}</em>)}
          </p>
        </div>
      </header>
      <div className={cx(parts.scroller, styles.body)}>
        <NameField key={card.id} {...field} />
        <Switch
          label={t('Show this card')}
          on={card.showOnBanner}
          disabled={readOnly}
          onChange={(showOnBanner) => onPatch(card.id, { showOnBanner })}
        />
        <Switch
          label={t('Show the name')}
          detail={t('Off: only the gift')}
          on={card.showText}
          disabled={readOnly || !card.hasName}
          onChange={(showText) => onPatch(card.id, { showText })}
        />
      </div>
      <footer>
        <Pager
          page={index}
          pages={cards.length}
          onPage={(next) => onSelect(cards[next]?.id ?? null)}
          previousLabel={t('Previous card')}
          nextLabel={t('Next card')}
          position={t('Card {index} of {total}', { index: index + 1, total: cards.length })}
        />
        <Button size="small" onClick={onDone}>
          {t('Done')}
        </Button>
      </footer>
    </section>
  );
}
