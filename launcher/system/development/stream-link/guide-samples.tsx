import { useRef, useState } from 'react';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import {
  GuideLinkRow,
  GuideSize,
  GuideStage,
  GuideSteps,
  GuideTip,
} from '#launcher/features/stream-link/guide-parts.tsx';
import { LinkGuide } from '#launcher/features/stream-link/link-guide.tsx';
import { useOverlayTests } from '#launcher/features/stream-link/preferences.ts';
import { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { gamepad } from '#launcher/kit/icons/shapes.ts';
import { QsCopyFailed, QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { notify } from '#launcher/kit/toast/notify.ts';
import { realClock, wait } from '#shared/clock.ts';
import styles from '../showcase.module.css';

const LINK = 'https://stream.example/o/mira/k9f3a7c1d5e8b2';
const MASKED = `stream.example/o/mira/${'•'.repeat(16)}`;
const PRIVATE = 'Keep the link private: anyone with it can show your widget.';
const STEPS = {
  obs: [
    'Under **Sources**, click **+** and add a **Browser** source.',
    'Paste the link into **URL**.',
    'Set **Width** to 800 and **Height** to 600, then click **OK**.',
    'Drag it to where you want it on your stream.',
  ],
  liveStudio: ['Add a source and choose **Link**.', 'Paste the link.'],
};

type Props = { getLink: () => Promise<string> };

/** A copy opens the guide, which has the link in a row of its own. */
function WheelGuide({ getLink }: Props) {
  const { status, guide, copy, copyAndGuide, closeGuide } = useCopyLink({ area: 'mute', getLink });
  const isCopied = guide?.outcome === 'copied';
  const hasFailed = guide?.outcome === 'error';
  return (
    <>
      <CopyLinkButton status={status} onClick={copyAndGuide}>
        Copy wheel link
      </CopyLinkButton>
      {guide && (
        <LinkGuide
          title="Add Mute Wheel to your stream"
          lede={isCopied ? 'Link copied. Paste it into your streaming app.' : 'Copy the link, then paste it.'}
          isCopied={isCopied}
          onClose={closeGuide}
          footer={{ area: 'mute' }}
        >
          <GuideLinkRow text={hasFailed ? LINK : MASKED} isSelectable={hasFailed}>
            <CopyLinkButton size="small" status={status} onClick={copy} />
          </GuideLinkRow>
          {hasFailed && <QsCopyFailed />}
          <GuideSize width={800} height={600} label="Recommended size" />
          <GuideSteps {...STEPS} />
          <GuideTip>{PRIVATE}</GuideTip>
        </LinkGuide>
      )}
    </>
  );
}

/** Reports by toast, and copies from its footer. */
function OverlayGuide({ getLink }: Props) {
  const { status, guide, copy, copyAndGuide, closeGuide } = useCopyLink({
    area: 'overlays',
    getLink,
    onFailure: () => notify.error("Couldn't copy the link"),
    onCopiedQuietly: () => notify.success('Copied'),
  });
  return (
    <>
      <CopyLinkButton status={status} onClick={copyAndGuide}>
        Copy overlay link
      </CopyLinkButton>
      {guide && (
        <LinkGuide
          size="l"
          title="Add Like goal to your stream"
          lede="Do this once. After that, change the overlay here any time and your stream updates by itself."
          isCopied={guide.outcome === 'copied'}
          onClose={closeGuide}
          footer={{
            area: 'overlays',
            hideLabel: "Don't show again when I copy a link",
            action: <CopyLinkButton status={status} onClick={copy} />,
          }}
        >
          <GuideSize width={800} height={600} />
          <GuideSteps {...STEPS} />
          <GuideTip>{PRIVATE}</GuideTip>
        </LinkGuide>
      )}
    </>
  );
}

/** Opened by hand, in two stages, with a question in its footer. */
function BannerGuide({ getLink }: Props) {
  const { status, guide, copy, openGuide, closeGuide } = useCopyLink({ area: 'banner', getLink });
  const [isAsking, setAsking] = useState(false);
  const copyRef = useRef<HTMLButtonElement>(null);
  const stopAsking = () => setAsking(false);
  const question = (
    <>
      <span>Make a new link? Your old link stops working right away.</span>
      <Button size="small" onClick={stopAsking}>
        Cancel
      </Button>
    </>
  );
  const start = (
    <Button size="small" look="ghost" onClick={() => setAsking(true)}>
      Make a new link…
    </Button>
  );
  return (
    <>
      <Button onClick={() => openGuide()}>Add the banner</Button>
      {guide && (
        <LinkGuide
          size="l"
          title="Add the banner to your stream"
          lede="Do this once. The same link works for every game you play."
          onClose={closeGuide}
          onEscape={isAsking ? stopAsking : closeGuide}
          onBackdrop={closeGuide}
          initialFocus={copyRef}
          footer={{ area: 'banner', start, question: isAsking && question }}
        >
          <GuideStage number={1} title="Copy your banner link">
            <GuideLinkRow text={MASKED} label="Your private banner link, hidden">
              <CopyLinkButton ref={copyRef} look="primary" size="small" status={status} onClick={copy} />
            </GuideLinkRow>
            <GuideTip>{PRIVATE}</GuideTip>
            <GuideTip icon={gamepad}>It follows the game you're live with.</GuideTip>
          </GuideStage>
          <GuideStage number={2} title="Paste it into your streaming app">
            <QsInlineAlert tone="warn" title="Vertical needs a custom size: 1080 × 1920">
              Set it in both apps.
            </QsInlineAlert>
            <GuideSteps {...STEPS} />
          </GuideStage>
        </LinkGuide>
      )}
    </>
  );
}

export function GuideSamples() {
  const [fails, setFails] = useState(false);
  const [showsTests, setShowsTests] = useOverlayTests('wheel');
  const getLink = () => wait(realClock, 300).then(() => (fails ? '' : LINK));
  return (
    <Card title="Stream links">
      <div className={styles.stack}>
        <div className={styles.wrap}>
          <WheelGuide getLink={getLink} />
          <OverlayGuide getLink={getLink} />
          <BannerGuide getLink={getLink} />
        </div>
        <Checkbox on={fails} onChange={setFails}>
          Let the copy fail
        </Checkbox>
        <Checkbox on={showsTests} onChange={setShowsTests}>
          Also show tests on my overlay
        </Checkbox>
      </div>
    </Card>
  );
}
