/*
 * Lets the streamer choose where jumpscares appear: over the main display, or in a window that OBS
 * captures. The bar and the card are two layouts around the same ModeChoice, for a page with
 * scares and one without. Each component reads the mode through the shared query hook or gets it
 * as a prop, and ModeChoice is the one place that writes it, so the hints around it follow the
 * stored value. In window mode both layouts add ObsLine, which shows the window's name with a copy
 * button.
 */
import { useState } from 'react';
import { copyText } from '#launcher/data/copy-text.ts';
import { useJumpscareDisplayMode, useSetJumpscareDisplayMode } from '#launcher/data/sounds.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { AnchoredLayer } from '#launcher/kit/layers/anchored-layer.tsx';
import { placeMenu } from '#launcher/kit/menu/place-menu.ts';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { JumpscareDisplayMode } from '#shared/app/scare-window.ts';
import { OBS_WINDOW_TITLE } from '#shared/app/scare-window.ts';
import { SIcon } from '../parts.tsx';
import styles from './display-mode.module.css';

/** Under the list of scares. */
export function DisplayModeBar() {
  const t = useT();
  // The mode decides both the hint and the OBS line: "overlay" shows the hint about the main
  // display, "external" the line with the window name.
  const { mode } = useJumpscareDisplayMode().data;
  return (
    <div className={styles.box}>
      <div className={styles.line}>
        <SIcon name="monitor" />
        <b className={styles.long}>{t('Where jumpscares show up')}</b>
        <b className={styles.short}>{t('Show jumpscares:')}</b>
        <ModeChoice />
        <small className={styles.hint}>{mode === 'overlay' && t('Covers your main display')}</small>
        <HowItWorks mode={mode} />
      </div>
      {mode === 'external' && (
        <p>
          <ObsLine />
        </p>
      )}
    </div>
  );
}

/** Before the first scare. */
export function DisplayModeCard() {
  const t = useT();
  const { mode } = useJumpscareDisplayMode().data;
  return (
    <div className={styles.box}>
      <div className={styles.line}>
        <SIcon name="monitor" />
        <b>{t('Where jumpscares show up')}</b>
        <small className={styles.end}>{t('Only on this PC')}</small>
      </div>
      <ModeChoice asCards />
      {mode === 'overlay' ? (
        <p>{t('Covers your main display. Viewers see it when OBS captures that display.')}</p>
      ) : (
        <p>
          <ObsLine /> {t('Sound still plays from the app.')}
        </p>
      )}
    </div>
  );
}

/**
 * With asCards the options become large tiles with a line of detail; without it they form a small
 * bar of titles only.
 */
function ModeChoice({ asCards }: { asCards?: boolean }) {
  const t = useT();
  const { mode } = useJumpscareDisplayMode().data;
  const setMode = useSetJumpscareDisplayMode();
  const label = (title: string, detail: string) => (
    <>
      {title} {asCards && <small className={styles.detail}>{detail}</small>}
    </>
  );
  // The shown value comes from the query and not from local state. The control is locked while a
  // change is being saved, so a second choice cannot overtake the first.
  return (
    <Segmented<JumpscareDisplayMode>
      label={t('Where jumpscares show up')}
      size={asCards ? 'normal' : 'small'}
      look={asCards ? 'tiles' : 'bar'}
      value={mode}
      disabled={setMode.isPending}
      onChange={(next) => setMode.mutate(next)}
      options={[
        { value: 'overlay', label: label(t('Over my screen'), t('covers your display')) },
        { value: 'external', label: label(t('Window for OBS'), t('a window OBS captures')) },
      ]}
    />
  );
}

function HowItWorks({ mode }: { mode: JumpscareDisplayMode }) {
  const t = useT();
  // Holds the open state and the position in one: null means closed, and an element means open and
  // placed beside it. A second click on the button sets it back to null.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const close = () => setAnchor(null);
  return (
    <>
      <Button
        look="ghost"
        size="small"
        className={styles.end}
        icon={<SIcon name="info" size={16} />}
        aria-label={t('How it works')}
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        <span className={styles.how}>{t('How it works')}</span>
      </Button>
      {anchor && (
        <AnchoredLayer
          anchor={anchor}
          place={(...where) => placeMenu('right', ...where)}
          firstFocus={(layer) => layer.querySelector('p')}
          role="dialog"
          label={t('How it works')}
          className={styles.explainer}
          onClose={close}
          onKeyDown={(event) => {
            // The explainer is a single paragraph with nothing to tab through, so Tab closes it
            // just as Escape does. Other keys keep their usual effect.
            if (event.key !== 'Tab' && event.key !== 'Escape') return;
            // Without this, Tab would also carry out its own focus move while the layer closes.
            event.preventDefault();
            close();
          }}
        >
          <p tabIndex={-1}>
            {mode === 'overlay' ? (
              t(
                'Jumpscares render on top of your screen. For them to appear on stream, add your main display as a source in your streaming software.',
              )
            ) : (
              <>
                {t('A transparent jumpscare window stays open so OBS can capture it. In OBS, add a')}{' '}
                <b>{t('Window Capture')}</b> {t('source named')}{' '}
                <b>{t('"{text}"', { text: OBS_WINDOW_TITLE })}</b>{' '}
                {t('and place it above your game source. Sound still plays through the app.')}
              </>
            )}
          </p>
        </AnchoredLayer>
      )}
    </>
  );
}

function ObsLine() {
  const t = useT();
  async function copy(): Promise<void> {
    // Both outcomes use this one id, so repeated copying keeps to a single toast.
    const toast = { id: 'snd-copy' };
    if (await copyText(OBS_WINDOW_TITLE)) notify.success(t('Copied'), toast);
    else notify.error(t("Couldn't copy. Select the name and copy it yourself."), toast);
  }
  const name = (
    <>
      {rich(t('“{text}”'), { text: <b className={styles.name}>{OBS_WINDOW_TITLE}</b> })}{' '}
      <Button
        look="link"
        icon={<SIcon name="copy" size={13} />}
        aria-label={t('Copy the window name')}
        onClick={copy}
      >
        {t('Copy')}
      </Button>
    </>
  );
  // Translated without a value for {window}, so the placeholder is still in the text for rich to
  // fill with an element.
  const text = t('In OBS, add a Window Capture of {window} above your game.');
  // A translation that lost the placeholder gets it appended; otherwise the window name and its
  // copy button would vanish from the line.
  return rich(text.includes('{window}') ? text : `${text} {window}`, { window: name });
}
