/*
 * Shows the steps for adding a widget's link to OBS or TikTok LIVE Studio, with a copy button in
 * the footer. It keeps no state: the parent says whether the link was copied and what failed, and
 * does the copying and closing through the callbacks. `SOURCE_SIZE` fills both the size hint and
 * the OBS step, so the two can't disagree.
 */
import type { CopyStatus } from '#launcher/data/copy-status.ts';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { GuideSize, GuideSteps, GuideTip } from '#launcher/features/stream-link/guide-parts.tsx';
import { LinkGuide } from '#launcher/features/stream-link/link-guide.tsx';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { useT } from '#launcher/kit/text.ts';

/** The same for every design. */
export const SOURCE_SIZE = { width: 800, height: 600 };

interface Props {
  name: string;
  /**
   * Switches the lede and the button's label, so the guide reads correctly whether it opened
   * before or after a successful copy.
   */
  isCopied: boolean;
  status: CopyStatus;
  /** Why there is no link to copy. */
  failure: Error | null;
  /**
   * Used for the first copy and for repeats, so it has to work more than once while the guide
   * stays open.
   */
  onCopy: () => void;
  onClose: () => void;
}

export function LuckyCopyGuide({ name, isCopied, status, failure, onCopy, onClose }: Props) {
  const t = useT();
  // Stays available after a failure, so the streamer can try again from the guide.
  const action = (
    <CopyLinkButton status={status} onClick={onCopy}>
      {isCopied ? t('Copy again') : t('Copy link')}
    </CopyLinkButton>
  );
  return (
    <LinkGuide
      title={t('Add {name} to your stream', { name })}
      lede={
        isCopied
          ? t('Link copied. Paste it into your streaming app.')
          : t('Copy the link, then paste it into your streaming app.')
      }
      isCopied={isCopied}
      onClose={onClose}
      footer={{ area: 'lucky', action }}
    >
      {failure && (
        <QsInlineAlert tone="bad" compact title={t("Couldn't make your link")}>
          {failure.message}
        </QsInlineAlert>
      )}
      <GuideSize {...SOURCE_SIZE} label={t('Recommended size')} />
      <GuideSteps
        obs={[
          t('Under **Sources**, click **+** and add a **Browser** source.'),
          t('Paste the link into **URL**.'),
          t('Set **Width** to {width} and **Height** to {height}, then click **OK**.', SOURCE_SIZE),
        ]}
        liveStudio={[t('Add a source and choose **Link**.'), t('Paste the link.')]}
      />
      <GuideTip>
        {t(
          'Keep the link private: anyone with it can show your widget. Keep it clear of your banner strip and alerts.',
        )}
      </GuideTip>
    </LinkGuide>
  );
}
