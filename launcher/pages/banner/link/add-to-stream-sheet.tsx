/*
 * Shows the sheet that leads a streamer through copying the banner link and pasting it into OBS or
 * LIVE Studio, and that can replace the link with a new one. Copying and renewing work on the link
 * object passed in, while the paste steps depend on the banner style, which decides the size to
 * enter. The renewal moves through a few named states, and the current one picks the footer's
 * text, whether the question shows and where the focus goes.
 */
import { useEffect, useId, useRef, useState } from 'react';
import { LAYOUT_NAMES } from '#launcher/features/banner/card-framing.ts';
import {
  GuideLinkRow,
  GuideStage,
  GuideSteps,
  GuideTip,
} from '#launcher/features/stream-link/guide-parts.tsx';
import { LinkGuide } from '#launcher/features/stream-link/link-guide.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { gamepad } from '#launcher/kit/icons/shapes.ts';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import { bannerNeedsCustomSize, bannerSourceSize } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { BneIcon, PALETTE } from '../parts.tsx';
import styles from './link.module.css';
import type { LinkProps } from './link-parts.tsx';
import { BannerTarget, CopyBannerLink } from './link-parts.tsx';

function PasteSteps({ style }: { style: BannerStyleV2 }) {
  const t = useT();
  // Its width and height fill the slots in the alert and in the steps, so the numbers can't drift
  // apart.
  const size = bannerSourceSize(style);
  // The alert for a custom size names the vertical layout outright, so it relies on that being the
  // layout that needs one.
  const isCustom = bannerNeedsCustomSize(style);
  const drag = t('Drag the banner to where you want it.');
  // The step for a custom resolution is spread in as one entry or none, which gives LIVE Studio
  // four steps with a custom size and three without. OBS has four in both cases, as it asks for a
  // size anyway.
  return (
    <GuideStage number={2} title={t('Paste it into your streaming app')}>
      {isCustom ? (
        <QsInlineAlert
          tone="warn"
          icon="alert"
          title={t('{layout} needs a custom size: {width} × {height}', {
            layout: t(LAYOUT_NAMES.vertical),
            ...size,
          })}
        >
          {t(
            "Set it in both apps. It's a different size from Scenes and Carousel, so change it again if you switch layouts.",
          )}
        </QsInlineAlert>
      ) : (
        <QsInlineAlert tone="info" title={t('Size: {width} × {height}', size)}>
          {t('LIVE Studio uses this size by default. OBS asks you to enter it.')}
        </QsInlineAlert>
      )}
      <GuideSteps
        obs={[
          t('Under **Sources**, click **+** and add a **Browser** source.'),
          t('Paste the link into **URL**.'),
          t('Set **Width** to {width} and **Height** to {height}, then click **OK**.', size),
          drag,
        ]}
        liveStudio={[
          t('Add a source and choose **Link**.'),
          t('Paste the link.'),
          ...(isCustom ? [t('Turn on **Custom resolution** and set it to {width} × {height}.', size)] : []),
          drag,
        ]}
      />
      <GuideTip icon={PALETTE}>
        <Rich
          text={t('Want the cards to float over your game? Pick the **Transparent** background in **Look**.')}
        />
      </GuideTip>
    </GuideStage>
  );
}

/**
 * Asks before the old link is given up. Both buttons are disabled while the new link is being
 * made, so the request can't be confirmed twice or cancelled from here halfway through.
 */
function NewLinkQuestion({
  isBusy,
  onCancel,
  onConfirm,
}: {
  isBusy: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}) {
  const t = useT();
  const titleId = useId();
  // The focus starts on Cancel, so a stray press of Enter keeps the old link.
  const cancel = useFocusOnMount<HTMLButtonElement>();
  return (
    <div className={styles.question} role="alert" aria-labelledby={titleId}>
      <BneIcon name="warn" />
      <p>
        <b id={titleId}>{t('Make a new link?')}</b>{' '}
        {t('Your old link stops working right away. Paste the new one into OBS or LIVE Studio.')}
      </p>
      <Button ref={cancel} size="small" disabled={isBusy} onClick={onCancel}>
        {t('Cancel')}
      </Button>
      <Button look="danger" size="small" busy={isBusy} disabled={isBusy} onClick={onConfirm}>
        {t('Make new link')}
      </Button>
    </div>
  );
}

/** Where the question about a new link stands. */
type Renewal = 'idle' | 'asking' | 'cancelled' | 'done' | 'error';

/**
 * The renewal goes from idle to asking, and from there to cancelled, done or error. After
 * cancelled or error the button can ask again; done removes that button until the sheet is next
 * opened.
 */
export function AddToStreamSheet({ link, game, style }: LinkProps & { style: BannerStyleV2 }) {
  const t = useT();
  const [renewal, setRenewal] = useState<Renewal>('idle');
  const copyRef = useRef<HTMLButtonElement>(null);
  const renewRef = useRef<HTMLButtonElement>(null);
  const doneRef = useRef<HTMLButtonElement>(null);
  // The question held the focus and disappears once it is answered, so the focus has to be handed
  // on. Cancelling returns it to the button that asked. Done and error send it to the sheet's
  // closing button, since the asking button no longer exists after done. Idle is left out, so that
  // opening the sheet doesn't disturb the initial focus. An effect is needed because the refs are
  // filled in when the render is committed.
  useEffect(() => {
    if (renewal === 'cancelled') focusOn(renewRef.current);
    if (renewal === 'done' || renewal === 'error') focusOn(doneRef.current);
  }, [renewal]);

  const cancel = () => setRenewal('cancelled');
  // The state stays at asking until the promise settles, which keeps the question on screen with
  // its busy button. A falsy result counts as an error.
  const renew = async () => setRenewal((await link.regenerate()) ? 'done' : 'error');
  // False in every state but done and error, and the footer then falls back to its standing
  // question.
  const outcome =
    renewal === 'done'
      ? t('New link ready. Copy it into your streaming app.')
      : renewal === 'error' && t("Couldn't make a new link. Please try again.");
  // The alert role is set only along with an outcome, so screen readers announce the result and
  // not the standing text.
  const start = (
    <p className={styles.renewal} data-state={renewal}>
      <span role={outcome ? 'alert' : undefined}>{outcome || t('Link leaked?')}</span>{' '}
      {renewal !== 'done' && (
        <Button
          ref={renewRef}
          look="link"
          title={t('Your old link stops working right away')}
          disabled={!link.available}
          onClick={() => setRenewal('asking')}
        >
          {t('Make a new link…')}
        </Button>
      )}
    </p>
  );
  // False unless asking, so it also tells onEscape below whether there is a question to dismiss.
  const question = renewal === 'asking' && (
    <NewLinkQuestion isBusy={link.regenerating} onCancel={cancel} onConfirm={renew} />
  );

  // Escape dismisses the question first and closes the sheet only when none is open, whereas a
  // click on the backdrop closes the sheet either way. The focus is sent to the copy button only
  // if the link is available.
  return (
    <LinkGuide
      size="l"
      title={t('Add the banner to your stream')}
      lede={t('Do this once. The same link works for every game you play.')}
      onClose={link.closeSheet}
      onEscape={question ? cancel : link.closeSheet}
      onBackdrop={link.closeSheet}
      initialFocus={link.available ? copyRef : undefined}
      footer={{ area: 'banner', start, question, doneRef }}
    >
      <GuideStage number={1} title={t('Copy your banner link')}>
        <GuideLinkRow text={link.maskedUrl} label={t('Your private banner link, hidden')}>
          <CopyBannerLink ref={copyRef} link={link} look="primary" size="small" />
        </GuideLinkRow>
        <div className={styles.facts}>
          <GuideTip>
            <b>{t('Keep it private.')}</b>{' '}
            {t("Anyone with this link can show your banner, so don't show it on stream.")}
          </GuideTip>
          <GuideTip icon={gamepad}>
            <b>{t("It follows the game you're live with.")}</b>{' '}
            {link.copySwitchesGame && t('Copying here also switches it to this game.')}
            <BannerTarget link={link} game={game} />
          </GuideTip>
        </div>
      </GuideStage>
      <PasteSteps style={style} />
    </LinkGuide>
  );
}
