/*
 * Supplies the pictures for the country question: a small group of flags, and a paragraph that
 * sets known gifts beside the reason for asking.
 */
import { useQuery } from '@tanstack/react-query';
import { giftOpts } from '#launcher/data/mappings.ts';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import styles from './region-sheet.module.css';

/**
 * Kept in lower case, because gift names are lowered before the comparison. The whole name must
 * match.
 */
const WHY_GIFTS = ['rose', 'galaxy', 'lion'];

/**
 * Shows at most the first three regions, so the caller's order decides which flags appear.
 */
export const FlagFan = ({ regions }: { regions: readonly TikTokRegion[] }) => (
  <span className={styles.flags}>
    {regions.slice(0, 3).map(({ code }) => (
      <RegionFlag key={code} code={code} />
    ))}
  </span>
);

/** Why the country matters, with gifts that everybody knows. */
export function WhyCountry() {
  const t = useT();
  const { data: gifts } = useQuery(giftOpts.list('tiktok'));
  // A gift that isn't found or has no icon becomes an empty array, which flatMap drops. While the
  // list loads, the text stands alone.
  const pictures = WHY_GIFTS.flatMap(
    (wanted) => gifts?.find(({ name }) => name.toLowerCase() === wanted)?.iconUrl || [],
  );
  return (
    <p className={styles.why}>
      {pictures.map((src) => (
        <img key={src} src={src} alt="" draggable={false} />
      ))}
      <span>
        {t("On TikTok, gift names and coin values differ by country. We don't detect it automatically.")}
      </span>
    </p>
  );
}
