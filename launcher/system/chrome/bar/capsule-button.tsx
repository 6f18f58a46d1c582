/*
 * Draws the one button of the live capsule, whose label, icon and action follow from the capsule's
 * kind. The label is a component of its own, so that the hidden copies used for measuring show the
 * same words. The remaining looks are worked out here, and an ending that is under way overrides
 * them all.
 */
import type { MouseEvent, ReactNode } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { PlatformGlyph } from '#launcher/kit/icons/platform-glyph.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CapsuleActions, CapsuleKind, CapsuleModel } from './capsule-kind.ts';
import { runsNow } from './capsule-kind.ts';
import styles from './live-capsule.module.css';

/**
 * Running kinds are settled first. They put a long and a short label into the document and leave
 * the choice to the stylesheet. Kinds not named here read "Try again".
 */
export function CapsuleButtonText({ kind }: { kind: CapsuleKind }): ReactNode {
  const t = useT();
  if (runsNow(kind)) {
    return (
      <>
        <span className={styles.long}>{t('End LIVE')}</span>
        <span className={styles.short}>{t('End')}</span>
      </>
    );
  }
  if (kind === 'nohandle') return t('Add username');
  if (kind === 'off') return t('Go LIVE');
  if (kind === 'connecting') return t('Connecting…');
  return kind === 'err-notfound' ? t('Fix username') : t('Try again');
}

interface Props {
  model: CapsuleModel;
  actions: CapsuleActions;
}

/**
 * One and the same button in every state. While it can't be pressed it isn't disabled either: both would take the
 * keyboard's focus away from whoever goes live.
 */
export function CapsuleButton({ model: { kind, platform: id, isEnding }, actions }: Props) {
  const t = useT();
  const platform = platformLabel(id);
  const isRunning = runsNow(kind);
  // Hands over the button along with the request, so the receiver knows which element was pressed.
  const editHandle = (event: MouseEvent<HTMLElement>) => actions.onEditHandle(event.currentTarget);

  function lookOf(): ButtonProps {
    if (isRunning) {
      // The fixed `aria-label` gives the button one name, whichever of its two labels is in view.
      return {
        icon: <QgIcon name="stop" />,
        'aria-label': t('End LIVE'),
        title: t('Stops gifts reaching your game. Your {platform} LIVE keeps going.', { platform }),
        onClick: singlePress(actions.onEndLive),
      };
    }
    switch (kind) {
      // There is no `onClick` here, so a press while connecting does nothing.
      case 'connecting':
        return { busy: true, title: t('Connecting to your {platform} LIVE', { platform }) };
      case 'nohandle':
        return { look: 'primary', icon: <PlatformGlyph platform={id} size={15} />, onClick: editHandle };
      // Trying again with the same username is not offered; the press opens the handle for
      // editing.
      case 'err-notfound':
        return { icon: <CxIcon name="edit" />, onClick: editHandle };
      case 'off':
        return {
          look: 'live',
          icon: <CxIcon name="air" />,
          title: t('Go LIVE: connect to your {platform} LIVE. Start your {platform} LIVE first.', {
            platform,
          }),
          onClick: singlePress(actions.onGoLive),
        };
      // Goes with the "Try again" label. A kind added later also lands here, without a type error.
      default:
        return { look: 'live', icon: <CxIcon name="restart" />, onClick: singlePress(actions.onGoLive) };
    }
  }

  // `isEnding` counts only while the kind still runs. The busy look then replaces the whole set,
  // `onClick` and `aria-label` included: a second press ends nothing twice, and "Stopping..."
  // becomes the button's name.
  const isStopping = isRunning && isEnding;
  const look: ButtonProps = isStopping ? { busy: true } : lookOf();
  return (
    <Button {...look} className={isRunning ? styles.end : styles.go} aria-disabled={look.busy}>
      {isStopping ? t('Stopping...') : <CapsuleButtonText kind={kind} />}
    </Button>
  );
}
