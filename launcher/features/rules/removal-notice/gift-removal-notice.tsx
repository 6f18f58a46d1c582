/*
 * Fetches the notice for a scope and hands its items to the quiet or the classic popup, whichever
 * the launcher is set to. With no items it renders nothing.
 */
import { memo } from 'react';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import type { GiftNoticeScope } from '#shared/live/gift-notices.ts';
import { ClassicGiftRemoval } from './classic-gift-removal.tsx';
import { QuietGiftRemoval } from './quiet-gift-removal.tsx';
import { useGiftNotice } from './use-gift-notice.ts';

interface Props {
  scope: GiftNoticeScope;
  /** What a rule sets off, in a word or two. */
  describeMapping?: (mappingId: string) => string | null;
  /**
   * Reaches the quiet popup alone; the classic one has no button for swapping.
   */
  onSwapGift?: (mappingId: string) => void;
}

/** Tells once which of the page's gifts can't be sent any more. */
export const GiftRemovalNotice = memo(function GiftRemovalNotice(props: Props) {
  const { scope, describeMapping = () => null, onSwapGift } = props;
  const { items, hide, close } = useGiftNotice(scope);
  const isQuiet = useQuietPopups();
  if (!items.length) return null;
  if (!isQuiet) return <ClassicGiftRemoval items={items} describeMapping={describeMapping} onClose={close} />;
  // Uses `hide`, not `close`: the notice must make way for the swap without being acknowledged for
  // the remaining gifts.
  const swap = (mappingId: string) => {
    hide();
    onSwapGift?.(mappingId);
  };
  return (
    <QuietGiftRemoval
      scope={scope}
      items={items}
      describeMapping={describeMapping}
      onSwapGift={onSwapGift && swap}
      onClose={close}
    />
  );
});
