import { useId } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { QuietSheet, SheetBadge, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';

export interface QuietBugSheetProps {
  /** English: the page from which it is sent. */
  source: string;
  activeGameId: string | null;
  onClose: () => void;
  /** Absent where there is no way to the team. */
  onMessageTeam?: () => void;
}

/** Tells the team of a bug in a game. */
export function QuietBugSheet({ onClose, onMessageTeam }: QuietBugSheetProps) {
  const t = useT();
  const titleId = useId();
  return (
    <QuietSheet size="m" labelledBy={titleId} onEscape={onClose}>
      <SheetHeader
        lead={<SheetBadge icon="warn" />}
        title={t('Report a game bug')}
        titleId={titleId}
        lede={t('The form for it comes with one of the next updates.')}
        onClose={onClose}
      />
      <SheetFooter className="qp-sf--end">
        {onMessageTeam && <Button onClick={onMessageTeam}>{t('Message the team')}</Button>}
        <Button look="primary" onClick={onClose}>
          {t('Close')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
