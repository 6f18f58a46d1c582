/*
 * Draws sample rules as a trigger pill, a wire and an effect pill in one row, and separately a
 * strip of region flags. The first gift of the live list feeds two of the triggers, and the rest
 * are fixed. A single off flag on a sample dims both pills and breaks the wire between them.
 */
import { useQuery } from '@tanstack/react-query';
import { giftOpts } from '#launcher/data/mappings.ts';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { RulePill, TriggerPill } from '#launcher/features/rules/rule-pill.tsx';
import { Wire } from '#launcher/features/rules/wire.tsx';
import { giftMarketFlagUrl } from '#launcher/kit/art/flags.ts';
import { Card } from '#launcher/kit/card.tsx';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { TIKTOK_REGIONS } from '#shared/live/tiktok-regions.ts';
import styles from '../picker-samples.module.css';
import showcase from '../showcase.module.css';

/**
 * Derived from the pill's own props, so a change there is checked against the samples here. The
 * name is narrowed to a string because it is also the React key.
 */
type Sample = Parameters<typeof TriggerPill>[0] & { name: string };

export function RuleSamples({ platform }: { platform: LivePlatform }) {
  // Undefined while the query loads and also when the list is empty; the samples then fall back to
  // "Any gift" and a price of 1.
  const gift = useQuery(giftOpts.list(platform)).data?.[0];
  // The fallback applies to a missing coin value only, so a gift worth 0 would show 0.
  const price = (
    <>
      <Unit platform={platform} />
      {priceText(gift?.coinValue ?? 1, platform)}
    </>
  );
  // Each entry covers another look: new, unavailable, a value range, typed text in a square token,
  // and switched off.
  const samples: Sample[] = [
    { token: { trigger: 'gift', gift }, name: gift?.name ?? 'Any gift', meta: price, badge: 'NEW' },
    {
      token: { trigger: 'gift', gift },
      name: 'Cheering Crab',
      meta: 'Unavailable in your country',
      unavailable: true,
    },
    {
      token: { trigger: 'gift_value', text: '1,000–4,999' },
      name: 'Any gift worth 1,000–4,999 coins',
      meta: 'By coin value · 40 gifts',
    },
    {
      token: { trigger: 'chat_command', square: true },
      name: '!airhorn',
      nameLook: 'typed',
      meta: 'Chat word',
    },
    { token: { trigger: 'like' }, name: 'Likes', meta: 'Every 15 likes', off: true },
  ];
  // Most samples leave off undefined, which the negation turns into a connected wire; only Likes
  // passes false to it.
  return (
    <Card title="Rules">
      <div className={showcase.rows}>
        {samples.map((sample) => (
          <div key={sample.name} className={styles.rule}>
            <TriggerPill {...sample} />
            <Wire on={!sample.off} />
            <RulePill name="Airhorn.mp3" meta="Volume 80%" off={sample.off} />
          </div>
        ))}
      </div>
    </Card>
  );
}

/**
 * The region code picks the image and is the key, while the label serves as alternative text and
 * as tooltip.
 */
export const FlagSamples = () => (
  <Card title="Flags">
    <div className={showcase.wrap}>
      {TIKTOK_REGIONS.map(({ code, label }) => (
        <img key={code} src={giftMarketFlagUrl(code)} alt={label} title={label} width={32} height={24} />
      ))}
    </div>
  </Card>
);
