import type { CoinRange } from '#launcher/features/rules/coin-range.ts';
import { coinRangeShort } from '#launcher/features/rules/coin-range.ts';
import { readNumber } from '#launcher/kit/fields/number-text.ts';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { commaList } from '#launcher/kit/format.ts';
import { tCount, useT, useTGift } from '#launcher/kit/text.ts';
import { clamp } from '#shared/limits.ts';
import { SOUNDBOARD_MAPPING_LIMITS } from '#shared/rules/effects.ts';
import { COIN_TIERS, giftsInRange } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { unitWord } from '../model/words.ts';
import { Note } from '../parts.tsx';
import styles from './pickers.module.css';

const EXAMPLES = 3;
const CUSTOM = -1;
/** 0 is no price, but has to reach the draft to show its error. */
const TYPED_PRICE = { min: 0, max: SOUNDBOARD_MAPPING_LIMITS.coins.max };

interface Props {
  catalog: Catalog;
  range: CoinRange;
  overlaps: readonly CoinRange[];
  invalid: boolean;
  onChange: (range: CoinRange) => void;
}

export function CoinRangePicker({ catalog: { gifts, platform }, range, overlaps, invalid, onChange }: Props) {
  const t = useT();
  const tGift = useTGift();
  const { min, max } = range;
  const priceOf = (text: string) => clamp(Math.floor(readNumber(text, 'any') ?? 0), TYPED_PRICE);

  function matchText(): string {
    const matches = giftsInRange(gifts, range);
    const names = commaList(matches.slice(0, EXAMPLES).map(({ name }) => tGift(name)));
    if (matches.length === 0) return t('No gifts cost this much right now.');
    return matches.length > EXAMPLES
      ? tCount(matches.length, '{count} gift matches, like {names}.', '{count} gifts match, like {names}.', {
          names,
        })
      : tCount(matches.length, '{count} gift matches: {names}.', '{count} gifts match: {names}.', { names });
  }

  return (
    <>
      <div className={styles.tiers}>
        <Segmented
          label={t('Coin range')}
          look="tiles"
          options={[
            ...COIN_TIERS.map((tier, value) => ({ value, label: coinRangeShort(tier) })),
            { value: CUSTOM, label: t('Custom') },
          ]}
          value={COIN_TIERS.findIndex((tier) => tier.min === min && tier.max === max)}
          onChange={(tier) => onChange(COIN_TIERS[tier] ?? range)}
        />
      </div>
      <div className={styles.prices}>
        {t('Gifts worth')}
        <div className={styles.inline}>
          <TextInput
            label={t('Lowest price')}
            inputMode="numeric"
            invalid={invalid}
            value={min ? String(min) : ''}
            onChange={(text) => onChange({ min: priceOf(text), max })}
          />
          {t('to')}
          <TextInput
            label={t('Highest price')}
            inputMode="numeric"
            invalid={invalid}
            placeholder={t('and up')}
            value={String(max ?? '')}
            onChange={(text) => onChange({ min, max: text.trim() ? priceOf(text) : null })}
          />
          {unitWord(platform)}
        </div>
      </div>
      {invalid && (
        <Note tone="bad">
          {t('Set the lowest price to at least 1, and the highest to no lower than that.')}
        </Note>
      )}
      {overlaps.length > 0 && (
        <Note tone="warn">
          {t('This overlaps your {ranges} sound. Gifts in both play the higher tier.', {
            ranges: commaList(overlaps.map(coinRangeShort)),
          })}
        </Note>
      )}
      <Note icon="gift">{matchText()}</Note>
      {/* A low window has room for this or for a warning, not for both. */}
      <Note className={invalid || overlaps.length ? styles.tall : undefined}>
        {t('A gift with its own sound plays that sound instead.')}
      </Note>
    </>
  );
}
