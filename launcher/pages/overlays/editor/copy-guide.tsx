/*
 * Explains how to put an overlay's link into a streaming app, with separate steps for OBS and Live
 * Studio. The component keeps no state: the caller says whether the link has been copied and does
 * the copying. The source size comes from one shared constant, used both for the size display and
 * in the OBS step, so the two can't disagree.
 */
import type { CopyStatus } from '#launcher/data/copy-status.ts';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { GuideSize, GuideSteps, GuideTip } from '#launcher/features/stream-link/guide-parts.tsx';
import { LinkGuide } from '#launcher/features/stream-link/link-guide.tsx';
import { check } from '#launcher/kit/icons/shapes.ts';
import { useT } from '#launcher/kit/text.ts';
import { STREAM_OVERLAY_SOURCE_SIZE as SIZE } from '#shared/stream-overlays/limits.ts';

interface Props {
  name: string;
  /**
   * Switches the guide between two forms. Once true, a confirmation appears at the top and the
   * footer loses its copy button. While false, the button is offered there, with `copyStatus` as
   * its state.
   */
  isCopied: boolean;
  copyStatus: CopyStatus;
  onCopy: () => void;
  onClose: () => void;
}

export function CopyGuide({ name, isCopied, copyStatus, onCopy, onClose }: Props) {
  const t = useT();
  // The last step in both lists, kept in one place so that they read the same.
  const drag = t('Drag it to where you want it on your stream.');
  return (
    <LinkGuide
      size="l"
      title={t('Add {name} to your stream', { name })}
      lede={t(
        'Do this once. After that, change the overlay here any time and your stream updates by itself.',
      )}
      isCopied={isCopied}
      onClose={onClose}
      footer={{
        area: 'overlays',
        hideLabel: t("Don't show again when I copy a link"),
        action: !isCopied && <CopyLinkButton status={copyStatus} onClick={onCopy} />,
      }}
    >
      {isCopied && <GuideTip icon={check}>{t('Link copied. Paste it into your streaming app.')}</GuideTip>}
      <GuideSize {...SIZE} />
      <GuideSteps
        obs={[
          t('Under **Sources**, click **+** and pick **Browser**.'),
          t('Paste the link into **URL**.'),
          t('Set **Width** to {w} and **Height** to {h}, then click **OK**.', {
            w: SIZE.width,
            h: SIZE.height,
          }),
          drag,
        ]}
        liveStudio={[
          t('Add a source and choose **Link** (a web or browser source).'),
          t('Paste the link.'),
          drag,
        ]}
      />
      <GuideTip>
        {t(
          'Keep the link private: anyone with it can show this overlay. Get a new link from the ⋯ menu if it leaks.',
        )}
      </GuideTip>
    </LinkGuide>
  );
}
