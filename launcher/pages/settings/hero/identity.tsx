/*
 * Shows the account name under which the streamer goes live and, off air, lets them change it in a
 * popover. Identity owns whether the popover is open and where it sits; UsernamePopover owns the
 * save and the short confirmation after it. The live status locks the name in two places: the
 * button won't open the editor, and the form in an open one is locked.
 */
import type { ComponentProps } from 'react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { isLiveState, platformLabel, useLiveStatus, useSetLiveHandle } from '#launcher/data/live.ts';
import { HandleForm } from '#launcher/features/identity/handle-form.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { PlatformMark } from '#launcher/kit/icons/platform-mark.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { SettingsIcon } from '../icons.ts';
import { Note } from '../parts.tsx';
import { QsPopover } from '../popover.tsx';
import styles from './hero.module.css';

/**
 * How long the confirmation stays before the popover closes by itself: one and a half seconds.
 */
const CONFIRMATION_MS = 1500;
/**
 * Furthest the popover's arrow may sit from the left, in pixels, however long the name is.
 */
const MAX_ARROW_AT = 380;

/**
 * Taken from the popover's own props, so that a placement can be spread straight onto it and
 * follows any change of their types.
 */
type Placement = Pick<ComponentProps<typeof QsPopover>, 'anchor' | 'around'>;

interface Props {
  platform: LivePlatform;
  handle: string | null;
}

/**
 * TikTok and YouTube have sentences of their own; other platforms share a caption built from their
 * label and a general tip.
 */
function platformWords(platform: LivePlatform, t: Translate): { caption: string; lockedTip: string } {
  if (platform === 'tiktok')
    return {
      caption: t('TikTok LIVE account'),
      lockedTip: t('Disconnect from TikTok Live before changing your username'),
    };
  if (platform === 'youtube')
    return {
      caption: t('YouTube channel'),
      lockedTip: t('Disconnect from YouTube Live before changing your username'),
    };
  return {
    caption: t('{platform} account', { platform: platformLabel(platform) }),
    lockedTip: t("You're LIVE · end your LIVE to change it."),
  };
}

/** The name under which the streamer goes live. It is locked during a stream. */
export function Identity({ platform, handle }: Props) {
  const t = useT();
  const isLive = isLiveState(useLiveStatus().data);
  const block = useRef<HTMLDivElement>(null);
  const name = useRef<HTMLElement>(null);
  // Null means closed. The elements to place the popover by are measured on opening and not again
  // while it is open.
  const [placement, setPlacement] = useState<Placement | null>(null);
  const { caption, lockedTip } = platformWords(platform, t);

  function toggleEditor(anchor: HTMLElement) {
    // A second click closes the editor. `isLive` is checked here because `aria-disabled` leaves
    // the button clickable.
    if (placement || isLive || !block.current || !name.current) return setPlacement(null);
    // Aims the arrow at the middle of the name: starting at 60 and 201 wide, it gives 160.5,
    // rounded to 161. A name starting at 60 and 700 wide would give 410 and is held at 380.
    const arrowAt = Math.round(name.current.offsetLeft + name.current.offsetWidth / 2);
    setPlacement({ anchor, around: { block: block.current, arrowAt: Math.min(arrowAt, MAX_ARROW_AT) } });
  }

  // Going live doesn't clear `placement`, so an open popover stays open; passing `isLive` on is
  // what locks its form.
  return (
    <div ref={block} className={styles.identity}>
      <PlatformMark platform={platform} large />
      <small>{caption}</small>
      <div className={styles.handle}>
        <b ref={name} className="ellipsis">
          {handle ? `@${handle}` : t('Not set')}
        </b>
        <Button
          size="small"
          icon={<SettingsIcon name={isLive ? 'lock' : 'edit'} />}
          title={isLive ? lockedTip : t('Change your username')}
          aria-disabled={isLive}
          aria-haspopup="dialog"
          aria-expanded={placement !== null}
          onClick={({ currentTarget }) => toggleEditor(currentTarget)}
        >
          {handle ? t('Change') : t('Set')}
        </Button>
      </div>
      {isLive ? (
        <Note icon="lock">{t("You're LIVE · end your LIVE to change it.")}</Note>
      ) : (
        <Note className={styles.offAir}>
          {t("Not live · you can change it. It locks while you're LIVE.")}
        </Note>
      )}
      {placement && (
        <UsernamePopover {...{ platform, handle, isLive, placement }} onClose={() => setPlacement(null)} />
      )}
    </div>
  );
}

interface PopoverProps extends Props {
  isLive: boolean;
  placement: Placement;
  onClose: () => void;
}

function UsernamePopover({ platform, handle, isLive, placement, onClose }: PopoverProps) {
  const t = useT();
  const { mutateAsync: save } = useSetLiveHandle();
  // Undefined while the form is shown. The form's `onDone` sets the new name, which swaps the form
  // for the confirmation and starts the timer below.
  const [saved, setSaved] = useState<string>();
  // Identity passes a new `onClose` on each render. As a dependency it would restart the timer
  // every time; the effect event calls the latest one without being a dependency.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (!saved) return;
    const timer = setTimeout(close, CONFIRMATION_MS);
    // Closing by hand during the confirmation unmounts the popover, and this stops the timer from
    // calling `onClose` a second time.
    return () => clearTimeout(timer);
  }, [saved]);

  return (
    <QsPopover
      {...placement}
      label={t('Your {platform} username', { platform: platformLabel(platform) })}
      className={styles.username}
      onClose={onClose}
    >
      {saved ? (
        <p role="status" className={styles.updated}>
          <SettingsIcon name="check" />
          {t('Username updated. You go LIVE as @{handle}', { handle: saved })}
        </p>
      ) : (
        <HandleForm
          platform={platform}
          handle={handle}
          locked={isLive}
          matchCase
          savingLabel={t('Saving...')}
          onSave={save}
          onDone={setSaved}
          onCancel={onClose}
        />
      )}
    </QsPopover>
  );
}
