/*
 * Shows the state of an app update as a notice in the rail, with a different set of texts and
 * buttons for downloading, ready and failed. The exported component splits failures from the other
 * two, because a failure needs its own state for the opened details. Hiding, postponing and
 * closing go to the notice store, while restarting and showing the changes are left to the
 * parent's callbacks.
 */
import { useState } from 'react';
import { Button, IconButton, LinkButton } from '#launcher/kit/button.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { WEBSITE_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import { UpdateRing } from '../update-ring.tsx';
import { NoticeRail } from './notice-rail.tsx';
import { noticeActions } from './notice-store.ts';
import type { ChromeUpdateView } from './update-view.ts';

/**
 * Matched anywhere in the message and in either case, so "connect ECONNREFUSED" is caught by the
 * prefix ECONN. Without the g flag, test() keeps no position between calls, and one shared pattern
 * gives the same answer each time.
 */
const NETWORK_ERROR = /net::|ENOTFOUND|ECONN|ETIMEDOUT|EAI_AGAIN|getaddrinfo|socket hang up|network/i;

/**
 * Both the downloading and the ready ring use this size, so the tile keeps its dimensions when the
 * download completes.
 */
const TILE = 42;

interface Props {
  update: ChromeUpdateView;
  artSrc?: string | null;
  float?: boolean;
  /** Nothing should tempt the streamer to restart now. */
  isLive?: boolean;
  /**
   * Runs directly on the press of "Restart now". Nothing here asks for confirmation, even while
   * live.
   */
  onRestart: () => void;
  /**
   * Left out, the "See what changed" button is not drawn.
   */
  onSeeChanges?: () => void;
}

/** The new version: on its way, ready, or failed. */
export function UpdateNotice({ update, ...props }: Props) {
  // The early return also narrows the union, which lets the rest go to ComingUpdate. A failure
  // takes only float from the other props, so it has no art and no restart.
  if (update.kind === 'failed') return <FailedUpdate {...update} float={props.float} />;
  return <ComingUpdate update={update} {...props} />;
}

/**
 * Intersecting the two update types leaves just downloading and ready, so the branch after the
 * downloading check can rely on a version being there.
 */
type ComingProps = Props & { update: Exclude<ChromeUpdateView, { kind: 'failed' }> };

function ComingUpdate({ update, artSrc, float, isLive, onRestart, onSeeChanges }: ComingProps) {
  const t = useT();
  // What both states share. The const assertion keeps the tone as the literal 'upd' instead of
  // widening it to string, and a missing or null artSrc leaves the art slot falsy.
  const frame = {
    tone: 'upd',
    label: t('App update'),
    float,
    art: artSrc && <img src={artSrc} alt="" draggable={false} />,
  } as const;
  // A download may not know its version yet. Then this is undefined and the eyebrow has a gap,
  // otherwise 2.0.0 becomes "v2.0.0".
  const version = update.version && `v${update.version}`;
  if (update.kind === 'downloading')
    return (
      <NoticeRail
        {...frame}
        tile={
          <UpdateRing percent={update.percent} size={TILE}>
            {t('{value}%', { value: update.percent })}
          </UpdateRing>
        }
        eyebrow={[<b key="tag">{t('Updating')}</b>, version, t('Downloading in the background')]}
        headline={t('Getting the new version of Kelvori.')}
        more={t('Keep streaming — nothing changes until you restart.')}
        progress={update.percent}
        actions={
          <Button size="small" onClick={noticeActions.hideDownload}>
            {t('Hide')}
          </Button>
        }
      />
    );
  // Just the ready state gets this far. Being live switches off the attention flag, but the
  // restart button stays usable. "Later" hands over the version, so the store can tell which
  // update was postponed.
  return (
    <NoticeRail
      {...frame}
      attention={!isLive}
      tile={
        <UpdateRing percent={100} size={TILE}>
          <CxIcon name="spark" />
        </UpdateRing>
      }
      eyebrow={[<b key="tag">{t('Update ready')}</b>, version, t('Downloaded in the background')]}
      headline={t('A new version of Kelvori is ready.')}
      more={t('Restart when it suits you. Your games, gift events and settings stay as they are.')}
      actions={
        <>
          {onSeeChanges && (
            <Button look="ghost" size="small" onClick={onSeeChanges}>
              {t('See what changed')}
            </Button>
          )}
          <Button size="small" onClick={() => noticeActions.later(update.version)}>
            {t('Later')}
          </Button>
          <Button look="primary" size="small" icon={<CxIcon name="restart" />} onClick={onRestart}>
            {t('Restart now')}
          </Button>
        </>
      }
    />
  );
}

type FailedProps = Extract<ChromeUpdateView, { kind: 'failed' }> & Pick<Props, 'float'>;

/**
 * The message works as text and as identity: it fills the tooltip and the footer, and closeFailure
 * receives it. An empty message draws no Details button, so the footer can't be opened.
 */
function FailedUpdate({ message, isRefused, float }: FailedProps) {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  // Affects just the icon and the eyebrow. The headline and the advice depend on isRefused, so a
  // refused update with a network message shows both.
  const isNetwork = NETWORK_ERROR.test(message);
  return (
    <NoticeRail
      tone="warn"
      label={t('App update')}
      float={float}
      tile={<CxIcon name={isNetwork ? 'wifioff' : 'alert'} />}
      eyebrow={[
        <b key="tag">{t('Update failed')}</b>,
        isNetwork && t("Couldn't reach our update server"),
        message && (
          <button
            key="details"
            type="button"
            title={message}
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
          >
            {t('Details')}
          </button>
        ),
      ]}
      headline={isRefused ? t("The update couldn't be installed.") : t("The update didn't download.")}
      more={
        isRefused
          ? t('Get the latest version from our site, and install it yourself.')
          : t('Check your internet, or get the latest version from our site.')
      }
      footer={isOpen && <code>{message}</code>}
      actions={
        <>
          <LinkButton size="small" href={WEBSITE_URL}>
            {t('Get it from our site')}
          </LinkButton>
          <IconButton
            label={t('Dismiss')}
            look="ghost"
            size="small"
            onClick={() => noticeActions.closeFailure(message)}
          >
            <CxIcon name="x" />
          </IconButton>
        </>
      }
    />
  );
}
