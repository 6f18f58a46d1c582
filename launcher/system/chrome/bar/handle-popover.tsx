import { useEffect, useEffectEvent } from 'react';
import { platformLabel, useSetLiveHandle } from '#launcher/data/live.ts';
import { HandleForm } from '#launcher/features/identity/handle-form.tsx';
import { useGoLive } from '#launcher/features/live/live-game-provider.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { ChromePopover } from '../chrome-popover.tsx';

interface Props {
  anchor: HTMLElement;
  platform: LivePlatform;
  handle: string | null;
  locked: boolean;
  onClose: () => void;
  onOpenSettings: () => void;
}

export function HandlePopover({ anchor, platform, handle, locked, onClose, onOpenSettings }: Props) {
  const t = useT();
  const live = useGoLive();
  const { mutateAsync: save } = useSetLiveHandle();
  const forgetError = useEffectEvent(() => {
    if (!locked) live.forgetError();
  });
  // However it closes, the name has been looked at: nothing stands in the way of the next attempt.
  useEffect(() => () => forgetError(), []);
  return (
    <ChromePopover
      anchor={anchor}
      onClose={onClose}
      align="left"
      kind="dialog"
      label={t('Your {platform} username', { platform: platformLabel(platform) })}
    >
      <HandleForm
        platform={platform}
        handle={handle}
        locked={locked}
        onSave={save}
        onDone={() => {
          onClose();
          notify.success(t('Username updated.'));
        }}
        onCancel={onClose}
        onOpenSettings={onOpenSettings}
      />
    </ChromePopover>
  );
}
