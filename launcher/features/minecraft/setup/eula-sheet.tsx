/*
 * Asks for EULA consent in a dialog and records it for one game. The tick starts empty and unlocks
 * the confirm button. Confirming sends the acceptance, and `onStart` runs only on its success, so
 * a refused request leaves its message in the open dialog.
 */
import { useState } from 'react';
import { useMcAcceptEula } from '#launcher/data/minecraft.ts';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { useT } from '#launcher/kit/text.ts';
import { EulaBox } from './eula-box.tsx';

interface Props {
  gameId: string;
  onClose: () => void;
  onStart: () => void;
}

/** For a server that has everything but the streamer's consent. */
export function EulaSheet({ gameId, onClose, onStart }: Props) {
  const t = useT();
  const accept = useMcAcceptEula();
  const [agrees, setAgrees] = useState(false);
  return (
    <QuietConfirm
      icon="doc"
      tone="accent"
      alert={false}
      title={t('Accept the Minecraft EULA')}
      confirmLabel={t('Start server')}
      confirmDisabled={!agrees}
      pending={accept.isPending}
      error={accept.error?.message}
      onConfirm={() => accept.mutate(gameId, { onSuccess: onStart })}
      onCancel={onClose}
    >
      <EulaBox on={agrees} onChange={setAgrees} />
    </QuietConfirm>
  );
}
