import { Button } from '#launcher/kit/button.tsx';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { Modal } from '#launcher/kit/sheet/modal.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import { BlockedSteps, RepairBlock, SmartAppControlSteps } from './fix-steps.tsx';
import styles from './injection-fix.module.css';
import type { InjectionFixProps } from './props.ts';

const MODES = {
  'smart-app-control': {
    lede: textKey(
      "Your mod is installed, but Windows Smart App Control is stopping it from starting. Antivirus exclusions don't affect it.",
    ),
    Steps: SmartAppControlSteps,
  },
  blocked: {
    lede: textKey(
      'Your mod is installed, but Windows or your antivirus is stopping it from starting. These steps usually fix it.',
    ),
    Steps: BlockedSteps,
  },
  'loader-disabled': {
    lede: textKey(
      'Your mod loader is missing or was turned off — a game update may have reset it. Repairing reinstalls it.',
    ),
    Steps: RepairBlock,
  },
};

/** Why an installed mod doesn't load, and the steps that cure it. */
export function InjectionFixModal(props: InjectionFixProps) {
  const t = useT();
  const { gameName, verdict, onClose } = props;
  const { lede, Steps } = MODES[verdict ?? 'loader-disabled'];
  const title = t("Let's get {game} connected", { game: gameName });
  const hint = (
    <p className={styles.hint}>
      {t("Still not connected after this? Use the Report a Bug button in the corner and we'll take a look.")}
    </p>
  );

  if (!useQuietPopups())
    return (
      <Modal title={title} onClose={onClose}>
        <div className={styles.stack}>
          <p>{t(lede)}</p>
          <Steps {...props} />
          {hint}
        </div>
      </Modal>
    );
  return (
    <QuietSheet size="m" describedBy="lede" onEscape={onClose}>
      <SheetHeader
        lead={<SheetBadge icon="shield" tone="warning" />}
        title={title}
        lede={t(lede)}
        onClose={onClose}
      />
      <SheetBody>
        <Steps {...props} />
      </SheetBody>
      <SheetFooter>
        {hint}
        <Button look="quiet" onClick={onClose}>
          {t('Close')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
