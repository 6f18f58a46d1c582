import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McConflictQuestion } from './use-mc-server-start.ts';

/** Asks before another game's server is stopped. */
export function McSwitchDialog({ conflict, ...answers }: McConflictQuestion) {
  const t = useT();
  if (!conflict) return null;
  const names = { game: conflict.target.name, running: conflict.runningName };
  return (
    <QuietConfirm
      icon="swap"
      tone="accent"
      title={t('Switch to {game}?', names)}
      confirmLabel={t('Save & switch')}
      pendingLabel={t('Switching…')}
      {...answers}
    >
      {t(
        "Your {running} server is running. We'll save its world, stop it, and start {game}. Your LIVE keeps going.",
        names,
      )}
    </QuietConfirm>
  );
}
