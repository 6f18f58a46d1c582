/*
 * Offers starting points while the soundboard is empty, each a tile that opens the editor with
 * some fields filled in. Gift tiles preset a gift id, trigger tiles preset a trigger, and the gift
 * size tile calls onGiftSizes instead. Which tiles appear depends on the live capabilities and on
 * the gifts on sale, and StartTile gives them all the same look.
 */
import type { CSSProperties, ReactNode } from 'react';
import { priceText } from '#launcher/features/pickers/gifts/price.tsx';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { useT, useTGift } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { SoundDraft } from '../model/drafts.ts';
import { giftsInRange, playsByValue, supportedTriggers, TRIGGER_GLOWS } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { dotted } from '../model/words.ts';
import { Emblem, Note, SIcon } from '../parts.tsx';
import styles from './first-use.module.css';

/**
 * In coins; used only when the preferred big gift is not on sale.
 */
const BIG_GIFT_FROM = 1000;

interface Props {
  catalog: Catalog;
  onAdd: (preset: Partial<SoundDraft>) => void;
  onGiftSizes: () => void;
}

/** Starting points, while the soundboard is empty. */
export function FirstSound({ catalog: { gifts, sounds, caps, platform }, onAdd, onGiftSizes }: Props) {
  const t = useT();
  const tGift = useTGift();
  // Sorted from cheapest to dearest, which both fallbacks below rely on.
  const onSale = giftsInRange(gifts, { min: 0, max: null });
  // Compares with the untranslated catalogue name in lower case, so the wanted name must be
  // written in lower case too.
  const named = (wanted: string) => onSale.find(({ name }) => name.toLowerCase() === wanted);
  // Falls back to the cheapest gift, and is undefined when nothing is on sale.
  const starter = named('rose') ?? onSale[0];
  // The first match in the sorted list is the cheapest one that reaches the limit: with gifts at
  // 500, 1500 and 5000 coins it is the one at 1500. Without a match the tile is left out.
  const big = named('galaxy') ?? onSale.find(({ coinValue }) => coinValue >= BIG_GIFT_FROM);

  // Returns only the art and the action; the caller adds the title, subtitle and accent.
  const giftTile = (gift: Gift | undefined) => ({
    art: <TriggerToken trigger="gift" gift={gift} size={36} />,
    // With no gift the id is null, which stands for any gift and agrees with the tile's "Any gift"
    // subtitle.
    onPress: () => onAdd({ giftId: gift?.id ?? null }),
  });
  const triggerTile = (trigger: keyof typeof TRIGGER_GLOWS, title: string, sub: string) =>
    supportedTriggers(caps).includes(trigger) && (
      <StartTile
        {...{ title, sub }}
        accent={TRIGGER_GLOWS[trigger]}
        art={<TriggerToken trigger={trigger} size={36} square />}
        onPress={() => onAdd({ trigger })}
      />
    );

  // The subtitle "5 coin tiers" is fixed text, so it has to be changed along with the length of
  // COIN_TIERS.
  return (
    <div className={styles.first}>
      <div className={styles.hero}>
        <div className={styles.flow} aria-hidden>
          <TriggerToken trigger="gift" gift={starter} size={40} />
          <SIcon name="arrow" />
          <span className={styles.chip}>
            <SIcon name="note" size={16} />
            <b className="ellipsis">{sounds[0]?.originalName ?? t('Your sound')}</b>
          </span>
        </div>
        <h3>{t('Your first sound takes three clicks')}</h3>
        <p>
          {t(
            'Pick what viewers do, choose a sound, press Save. You can hear it right away. Nothing plays on stream until you go LIVE.',
          )}
        </p>
      </div>
      <p className={styles.lead}>
        <b>{t('Add a sound for…')}</b> · {t('most streamers start with a 1-coin gift')}
      </p>
      <div className={styles.tiles}>
        <StartTile
          title={t('A gift')}
          sub={starter ? t('{name}, or any gift', { name: tGift(starter.name) }) : t('Any gift')}
          accent="255 72 96"
          {...giftTile(starter)}
        />
        {triggerTile('follower', t('A follow'), t('Someone follows you'))}
        {triggerTile('like', t('Likes'), t('Every 15, 30, 60… likes'))}
        {triggerTile('share', t('A share'), t('Someone shares'))}
        {triggerTile('chat_command', t('Chat word'), t('Like {example}', { example: '!airhorn' }))}
        {big && (
          <StartTile
            title={t('A big gift')}
            sub={dotted(tGift(big.name), priceText(big.coinValue, platform))}
            accent="150 110 255"
            {...giftTile(big)}
          />
        )}
        {playsByValue(caps) && (
          <StartTile
            title={t('By gift size')}
            sub={t('5 coin tiers')}
            accent="255 190 60"
            art={<Emblem icon="dia" />}
            onPress={onGiftSizes}
          />
        )}
      </div>
      <Note icon="bulb">{t('Each sound you add appears here as a row. Press Play to hear it.')}</Note>
    </div>
  );
}

function StartTile({
  art,
  title,
  sub,
  accent,
  onPress,
}: {
  art: ReactNode;
  title: string;
  sub: string;
  /**
   * Red, green and blue as in the glow tables, passed to the stylesheet as --glow. The cast is
   * needed because CSSProperties does not know custom properties.
   */
  accent: string;
  onPress: () => void;
}) {
  const t = useT();
  return (
    <button
      type="button"
      className={styles.tile}
      style={{ '--glow': accent } as CSSProperties}
      onClick={onPress}
    >
      {art}
      <b>{title}</b> <small>{sub}</small>{' '}
      <span className={styles.add}>
        <SIcon name="plus" size={12} />
        {t('Add')}
      </span>
    </button>
  );
}
