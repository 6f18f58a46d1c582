/*
 * Tells about returned and lost gifts in one of two looks, chosen by useQuietPopups. The classic
 * modal shows at once, while the quiet sheet waits until its step in the welcome queue is active.
 * In the sheet each gift becomes a row with the things it sets off, looked up through
 * useGiftDrives, and a group without gifts gets no column.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { QueueStatus, QuietSheet, SheetBody, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GiftChange } from '#shared/account/account.ts';
import type { GiftDrive, GiftRowRecord } from '../rules/removal-notice/gift-row.tsx';
import { GiftRowList } from '../rules/removal-notice/gift-row-list.tsx';
import { useAlsoTip } from '../rules/removal-notice/use-also-tip.tsx';
import { useWelcomeStep, welcomeQueueText } from '../welcome/use-welcome-step.ts';
import type { WelcomeStepView } from '../welcome/welcome-queue.ts';
import { ClassicGiftCatalogChange } from './classic-gift-changes.tsx';
import styles from './gift-changes.module.css';
import { GiftChangesHead } from './gift-changes-head.tsx';
import { useGiftDrives } from './gift-drives.ts';

/** More paused gifts than this take two columns, when they have the sheet to themselves. */
const FEW = 4;

interface Props {
  added: readonly GiftChange[];
  removed: readonly GiftChange[];
  /**
   * No closed state is kept here, so the owner has to stop rendering the component when this is
   * called.
   */
  onClose: () => void;
  /** Leads to where another gift can be chosen for it. */
  onSwapGift?: (drive: GiftDrive) => void;
}

/** Tells which gifts came back to the streamer's catalogue, and which left it. */
export function GiftCatalogChangeModal(props: Props) {
  const isQuiet = useQuietPopups();
  // Runs for the classic look too, since a hook can't be skipped; the second argument tells it
  // which look is on.
  const queue = useWelcomeStep(['gifts'], isQuiet);
  if (!isQuiet) return <ClassicGiftCatalogChange {...props} />;
  return queue.active && <QuietGiftChanges {...props} queue={queue} />;
}

/**
 * Two columns for the paused list need both no returned gifts and more than FEW paused ones: with
 * none back, 4 paused stay in one column and 5 take two, but with 1 back, 5 stay in one. Swapping
 * hands on the first drive of the row, so a gift that sets off nothing leads nowhere.
 */
function QuietGiftChanges({
  added,
  removed,
  onClose,
  onSwapGift,
  queue,
}: Props & { queue: WelcomeStepView }) {
  const t = useT();
  // State and not a ref object, because setting it renders again once the div exists, and only
  // then can useAlsoTip get the element. It is null on the first render.
  const [sheet, setSheet] = useState<HTMLElement | null>(null);
  // One tip serves both lists; its element is rendered once, inside the div that it is given.
  const tip = useAlsoTip(sheet);
  const drivesOf = useGiftDrives();
  // The drives are looked up anew on each render, so a row fills in as the rules and sounds
  // arrive.
  const rowOf = (gift: GiftChange): GiftRowRecord => ({
    ...gift,
    key: gift.platformGiftId,
    drives: drivesOf(gift),
    drivesText: null,
  });

  return (
    <QuietSheet size="xl" describedBy="lede" onEscape={onClose}>
      <GiftChangesHead added={added} removed={removed} onClose={onClose} />
      <SheetBody>
        <div ref={setSheet} className={styles.columns}>
          {added.length > 0 && (
            <section className={styles.column}>
              <h3>
                {t('Back on TikTok')} <small>{added.length}</small>
              </h3>
              <p>{t('Nothing to do. They set off your events again from your next LIVE.')}</p>
              <GiftRowList rows={added.map(rowOf)} tip={tip} />
            </section>
          )}
          {removed.length > 0 && (
            <section className={styles.column} data-paused>
              <h3>
                {t('Paused for now')} <small>{removed.length}</small>
              </h3>
              <p>
                {onSwapGift
                  ? t(
                      'Kept as they are, marked “Unavailable in your country” on their game page. Swap in another gift, or wait for TikTok.',
                    )
                  : t(
                      'Kept as they are, marked “Unavailable in your country” on their game page. They work again if TikTok brings them back.',
                    )}
              </p>
              <GiftRowList
                rows={removed.map(rowOf)}
                tip={tip}
                paused
                twoColumns={!added.length && removed.length > FEW}
                onSwap={onSwapGift && (({ drives: [first] }) => first && onSwapGift(first))}
              />
            </section>
          )}
          {tip.element}
        </div>
      </SheetBody>
      <SheetFooter>
        {queue.total > 1 && <QueueStatus {...welcomeQueueText(queue, t)} />}
        <Button look="primary" onClick={onClose}>
          {t('Got it')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
