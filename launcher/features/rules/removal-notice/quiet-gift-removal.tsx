/*
 * Shows the removed gifts in the quiet sheet, grouped by whether a campaign ended or TikTok took
 * them away. The scope decides the title and the emblem, and each item becomes a row for
 * `GiftRowList`. One tip is shared by the lists of both groups and rendered after them. Escape,
 * the header and the button all lead to the same `onClose`.
 */
import { useState } from 'react';
import { useGames } from '#launcher/data/games.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QuietSheet, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { GiftNoticeScope } from '#shared/live/gift-notices.ts';
import { GiftRowList } from './gift-row-list.tsx';
import styles from './quiet-gift-removal.module.css';
import { useAlsoTip } from './use-also-tip.tsx';
import type { GiftNoticeItem } from './use-gift-notice.ts';

/**
 * Keyed by plain strings so that a scope can be looked up as it is; one that isn't listed gets the
 * gift icon.
 */
const SCOPE_ICON = new Map<string, PopIconName>([
  ['soundboard', 'note'],
  ['jumpscare', 'scare'],
  ['webhooks', 'hook'],
]);

/**
 * The game's name comes first. A `game:` scope whose game isn't among the loaded ones matches none
 * of the cases and ends at `fallback`.
 */
function titleOf(scope: GiftNoticeScope, count: number, game: string | undefined, fallback: string): string {
  if (game) return tCount(count, '{count} gift paused in {game}', '{count} gifts paused in {game}', { game });
  if (scope === 'soundboard')
    return tCount(count, '{count} gift paused on your Soundboard', '{count} gifts paused on your Soundboard');
  if (scope === 'jumpscare')
    return tCount(count, '{count} gift paused in your Jumpscares', '{count} gifts paused in your Jumpscares');
  if (scope === 'webhooks')
    return tCount(count, '{count} gift paused in your Webhooks', '{count} gifts paused in your Webhooks');
  return fallback;
}

interface Props {
  scope: GiftNoticeScope;
  items: readonly GiftNoticeItem[];
  describeMapping: (mappingId: string) => string | null;
  onSwapGift?: (mappingId: string) => void;
  onClose: () => void;
}

export function QuietGiftRemoval({ scope, items, describeMapping, onSwapGift, onClose }: Props) {
  const t = useT();
  const { data: games } = useGames();
  // State rather than a ref: setting it renders again once the section is in the page, and so the
  // tip learns of its element.
  const [sheet, setSheet] = useState<HTMLElement | null>(null);
  const tip = useAlsoTip(sheet);
  // Stays undefined for the soundboard, jumpscares and webhooks, and for a game that isn't in the
  // list. The emblem then falls back to an icon.
  const game = games.find((entry) => scope === `game:${entry.id}`);

  // The mapping's id becomes the row's key, which is what `onSwap` hands back below. `drives` is
  // empty because the words come from `describeMapping`; where that yields null, the row has
  // neither a second line nor a swap button.
  const rowOf = ({ mappingId, name, imageUrl, coinValue }: GiftNoticeItem) => ({
    key: mappingId,
    name,
    imageUrl,
    coinValue,
    drives: [],
    drivesText: describeMapping(mappingId),
  });
  const hasEnded = ({ reason }: GiftNoticeItem) => reason === 'campaign_ended';
  // Each item lands in exactly one group, and an empty group is dropped with its heading. Of three
  // items with one ended campaign, the groups hold one and two, while the title still counts
  // three.
  const groups = [
    {
      key: 'ended',
      title: t('Campaign ended'),
      note: `· ${t('may come back')}`,
      rows: items.filter(hasEnded).map(rowOf),
    },
    {
      key: 'removed',
      title: t('Removed by TikTok'),
      note: null,
      rows: items.filter((item) => !hasEnded(item)).map(rowOf),
    },
  ].filter(({ rows }) => rows.length > 0);

  return (
    <QuietSheet size="l" describedBy="lede" onEscape={onClose}>
      <SheetHeader
        lead={
          <span className={styles.emblem}>
            {game ? (
              <Art src={squareArt(game)} name={game.name} className={styles.art} />
            ) : (
              <PopIcon name={SCOPE_ICON.get(scope) ?? 'gift'} />
            )}
            <i>
              <PopIcon name="pause" />
            </i>
          </span>
        }
        title={titleOf(scope, items.length, game?.name, t('Gifts removed from your country'))}
        lede={t(
          'TikTok no longer offers these gifts in your country. Your mappings were kept and work again if the gift comes back.',
        )}
        onClose={onClose}
      />
      <SheetBody>
        <section ref={setSheet} className={styles.groups} aria-label={t('Paused gifts')}>
          {groups.map(({ key, title, note, rows }) => (
            <div key={key}>
              <h3 className={cx(styles.heading, key === 'ended' && styles.ended)}>
                {title} {note && <small>{note}</small>}
              </h3>
              <GiftRowList
                rows={rows}
                tip={tip}
                paused
                onSwap={onSwapGift && ((row) => onSwapGift(row.key))}
              />
            </div>
          ))}
          {tip.element}
        </section>
      </SheetBody>
      <SheetFooter className={onSwapGift ? undefined : 'qp-sf--end'}>
        {onSwapGift && <small className={styles.hint}>{t("Swapping keeps the event's settings")}</small>}
        <Button look="primary" onClick={onClose}>
          {t('Got it')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
