/*
 * Offers a new OBS URL behind a confirmation, because the old one stops working at once. The
 * button only opens the question; the mutation starts on confirming, and success closes the
 * dialog. On failure the dialog stays open with the error, so the streamer can retry or cancel.
 */
import { useState } from 'react';
import { useRegenerateLuckyUrl } from '#launcher/data/lucky-editing.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';

/**
 * Without a link there is nothing to replace, so `hasLink` disables the button.
 */
export function RegenerateButton({ kind, hasLink }: { kind: LuckyKind; hasLink: boolean }) {
  const t = useT();
  const regenerate = useRegenerateLuckyUrl();
  const [isAsking, setAsking] = useState(false);
  // Serves both cancelling and success. The reset clears a failed attempt, so its error doesn't
  // greet the streamer the next time the dialog opens.
  function close(): void {
    setAsking(false);
    regenerate.reset();
  }
  return (
    <>
      <IconButton
        label={t('Regenerate URL')}
        title={t('Create a new OBS URL.')}
        look="quiet"
        disabled={!hasLink}
        onClick={() => setAsking(true)}
      >
        <PopIcon name="refresh" />
      </IconButton>
      {isAsking && (
        <QuietConfirm
          icon="refresh"
          tone="danger"
          danger
          title={t('Regenerate the OBS URL?')}
          confirmLabel={t('Regenerate URL')}
          pendingLabel={t('Regenerating…')}
          pending={regenerate.isPending}
          error={regenerate.isError && t("Couldn't regenerate the URL. Try again.")}
          onConfirm={() => regenerate.mutate(kind, { onSuccess: close })}
          onCancel={close}
        >
          {t(
            'This creates a new OBS URL for {name}. The old URL stops working right away, so replace it in every OBS browser source.',
            { name: t(KIND_NAMES[kind]) },
          )}
        </QuietConfirm>
      )}
    </>
  );
}
