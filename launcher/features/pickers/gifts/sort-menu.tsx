/*
 * Orders gifts by price or by translated name, and draws the menu that picks the order. The menu
 * keeps no choice of its own: `sort` comes in from the caller and a new one goes out through
 * `onChange`.
 */
import { Button } from '#launcher/kit/button.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import type { Locale } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import { textKey } from '#shared/text-key.ts';
import styles from './gift-picker.module.css';

/**
 * Also the order of the menu rows. A new entry needs a label below and a branch in `sortGifts`,
 * where an unmatched value falls through to sorting by name.
 */
const SORTS = ['cheap', 'pricey', 'az'] as const;
export type GiftSort = (typeof SORTS)[number];

const SORT_LABELS = {
  cheap: textKey('Cheapest first'),
  pricey: textKey('Priciest first'),
  az: textKey('A–Z'),
};

/** `gifts` come cheapest first. */
export function sortGifts(
  gifts: readonly Gift[],
  sort: GiftSort,
  locale: Locale,
  tGift: (name: string) => string,
): readonly Gift[] {
  // Hands back the same array, not a copy, so this order is only as good as the order of the
  // input.
  if (sort === 'cheap') return gifts;
  if (sort === 'pricey') return gifts.toSorted((a, b) => b.coinValue - a.coinValue);
  // Case and accents don't count, so "Rose" and "rosé" tie, and the stable sort leaves the cheaper
  // one first.
  const { compare } = new Intl.Collator(locale, { sensitivity: 'base' });
  // Translates each name once instead of in every comparison. `map` has made a new array, so
  // sorting in place doesn't touch `gifts`.
  return gifts
    .map((gift) => ({ gift, name: tGift(gift.name) }))
    .sort((a, b) => compare(a.name, b.name))
    .map(({ gift }) => gift);
}

export function SortMenu({ sort, onChange }: { sort: GiftSort; onChange: (sort: GiftSort) => void }) {
  const t = useT();
  const menu = useMenu();
  const order = t(SORT_LABELS[sort]);
  return (
    <>
      <Button
        look="ghost"
        size="small"
        className={styles.sort}
        icon={<Glyph drawing={shapes.sort} size={16} />}
        aria-label={t('Sort gifts: {order}', { order })}
        {...menu.button()}
      >
        {order}
        <Glyph drawing={shapes.chevronDown} size={16} />
      </Button>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} align="right" label={t('Sort gifts')} onClose={menu.close}>
          {SORTS.map((option) => (
            <QgMenuItem
              key={option}
              checked={option === sort}
              icon={<Glyph drawing={option === sort ? shapes.check : undefined} size={16} />}
              onClick={menu.choose(() => onChange(option))}
            >
              {t(SORT_LABELS[option])}
            </QgMenuItem>
          ))}
        </QgPopover>
      )}
    </>
  );
}
