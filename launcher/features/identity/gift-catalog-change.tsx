import { Button } from '#launcher/kit/button.tsx';
import { SheetBadge } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GiftChange } from '#shared/account/account.ts';
import { useWelcomeStep } from '../welcome/use-welcome-step.ts';
import { WelcomeSheet } from '../welcome/welcome-sheet.tsx';

/** One thing that a gift sets off. */
export type GiftDrive = { kind: 'game'; gameId: string } | { kind: 'sound' | 'jumpscare' | 'webhook' };

export interface GiftCatalogChangeModalProps {
  added: readonly GiftChange[];
  removed: readonly GiftChange[];
  onClose: () => void;
  /** Leads to where another gift can be chosen for it. */
  onSwapGift: (drive: GiftDrive) => void;
}

/** Tells which gifts came to the streamer's catalogue, and which left it. */
export function GiftCatalogChangeModal({ onClose }: GiftCatalogChangeModalProps) {
  const t = useT();
  const queue = useWelcomeStep(['gifts']);
  if (!queue.active) return null;
  return (
    <WelcomeSheet
      queue={queue}
      lead={<SheetBadge icon="gift" tone="accent" />}
      title={t('Gift changes')}
      lede={t('The list of gifts comes with one of the next updates.')}
      onEscape={onClose}
      buttons={
        <Button look="primary" onClick={onClose}>
          {t('Got it')}
        </Button>
      }
    />
  );
}
