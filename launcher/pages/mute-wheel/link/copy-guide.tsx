import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import {
  GuideLinkRow,
  GuideSize,
  GuideSteps,
  GuideTip,
} from '#launcher/features/stream-link/guide-parts.tsx';
import { LinkGuide } from '#launcher/features/stream-link/link-guide.tsx';
import { maskLink } from '#launcher/features/stream-link/mask-link.ts';
import type { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QsCopyFailed, QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_SOURCE_SIZE as SOURCE } from '#shared/mute-wheel/style.ts';
import { useSaveError } from '../draft.ts';

export type CopyLink = ReturnType<typeof useCopyLink>;

interface Props {
  record: MuteWheelDto;
  link: CopyLink;
  onRegenerate: () => void;
}

export function MwCopyGuide({ record: { obsUrl, exists }, link, onRegenerate }: Props) {
  const t = useT();
  const saveError = useSaveError();
  const outcome = link.guide?.outcome;
  const isCopied = outcome === 'copied';
  // Only then does the secret show: it has to be copied by hand.
  const hasFailed = outcome === 'error' && obsUrl !== null;
  const shownLink = obsUrl && (hasFailed ? obsUrl : maskLink(obsUrl));
  return (
    <LinkGuide
      title={t('Add Mute Wheel to your stream')}
      lede={
        isCopied
          ? t('Link copied. Paste it into your streaming app.')
          : t('Copy the link, then paste it into your streaming app.')
      }
      isCopied={isCopied}
      onClose={link.closeGuide}
      footer={{ area: 'mute' }}
    >
      <GuideLinkRow text={shownLink ?? t('Your link appears after the first copy.')} isSelectable={hasFailed}>
        <CopyLinkButton size="small" status={isCopied ? 'copied' : link.status} onClick={link.copy} />
      </GuideLinkRow>
      {hasFailed && <QsCopyFailed />}
      {outcome === 'error' && !obsUrl && (
        <QsInlineAlert tone="bad" compact title={t("Couldn't make your link")}>
          {saveError}
        </QsInlineAlert>
      )}
      <GuideSize {...SOURCE} label={t('Recommended size')} />
      <GuideSteps
        obs={[
          t('Under **Sources**, click **+** and add a **Browser source**.'),
          t('Paste the link into **URL**.'),
          t('Set **Width** to {width} and **Height** to {height}.', SOURCE),
          t('Tick **Control audio via OBS** to hear the spin sounds on stream, then click **OK**.'),
        ]}
        liveStudio={[t('Add a source and choose **Link**.'), t('Paste the link.')]}
      />
      <GuideTip>
        {t('Keep the link private: anyone with it can show your Mute Wheel.')}{' '}
        <Button look="link" size="small" disabled={!exists} onClick={onRegenerate}>
          {t('Regenerate link')}
        </Button>
      </GuideTip>
    </LinkGuide>
  );
}
