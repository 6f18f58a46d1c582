import type { McConflictQuestion } from '#launcher/features/minecraft/use-mc-server-start.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QuietSheet, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';

/** Asks before another game's server is stopped. */
export function McServerConflictDialog({ conflict, pending, onConfirm, onCancel }: McConflictQuestion) {
  const t = useT();
  if (!conflict) return null;
  const { runningName: running, target } = conflict;
  return (
    <QuietSheet size="m" onEscape={onCancel}>
      <SheetHeader title={t('A server is already running')} onClose={onCancel} />
      <SheetBody>
        <p>
          {t('Your')} <b>{running}</b>{' '}
          {t('server is still running, and only one Minecraft server can run at a time. Stop it and start')}{' '}
          <b>{target.name}</b> {t('instead?')}
        </p>
      </SheetBody>
      <SheetFooter className="qp-sf--end">
        <Button look="quiet" disabled={pending} onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button look="primary" disabled={pending} onClick={onConfirm}>
          {pending ? t('Switching…') : t('Stop {running} & start {target}', { running, target: target.name })}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
