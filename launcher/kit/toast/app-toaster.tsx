/*
 * Shows the toasts queued in `waitingToasts` through Sonner. `showWaiting` empties the queue, and
 * `onScreen` remembers Sonner's id for each toast, so that a later one with the same id replaces
 * it and `withdraw` can dismiss it. The container is drawn into a host element of its own, which
 * moves between the body and the newest dialog as layers open and close.
 */
import type { CSSProperties, ReactNode } from 'react';
import { useEffect, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import type { ToasterProps } from 'sonner';
import { Toaster, toast } from 'sonner';
import { Glyph } from '../icons/drawing.tsx';
import { PopIcon } from '../icons/popup-icons.tsx';
import { newestDialog, onLayersChanged } from '../layers/stack.ts';
import { useRootClass } from '../root-class.ts';
import { useT } from '../text.ts';
import { keepClearOfControls } from './keep-clear.ts';
import { QL_TOAST_MS, waitingToasts, withdrawnToasts } from './notify.ts';
import './toast.css';
import styles from './toast.module.css';

const ToastGlyph = ({ d, label }: { d: string; label?: string }) => (
  <>
    <Glyph drawing={d} size={20} className="qlt-ico" />
    {label && <span className="visually-hidden">{label}</span>}
  </>
);

const WIDTH_PX = 400;
/** The corner itself belongs to the button that reports a bug. */
const CORNER_PX = { right: 46, bottom: 10 };

/** An open modal dialog makes everything outside it inert, so the toasts move into the topmost one. */
function useFloatingHost(): HTMLElement {
  // Created once and kept in state, so the portal's target stays the same element. A manual
  // popover isn't closed by Escape or by a click elsewhere.
  const [host] = useState(() => {
    const element = document.createElement('div');
    element.className = styles.host ?? '';
    element.popover = 'manual';
    return element;
  });
  useLayoutEffect(() => {
    function follow() {
      const home = newestDialog() ?? document.body;
      // Appending again would take the host out of the document for a moment and close its
      // popover.
      if (host.parentNode === home) return;
      home.append(host);
      // A popover closes when its element is moved, so it is shown anew after each move. Browsers
      // without popovers skip this.
      host.showPopover?.();
    }
    follow();
    const ends = [onLayersChanged(follow), keepClearOfControls(host)];
    return () => {
      for (const end of ends) end();
      host.remove();
    };
  }, [host]);
  return host;
}

/** The toast on screen for each id. One that is leaving would take a new toast of its own along. */
const onScreen = new Map<string, string | number>();

/**
 * The toast may still be queued, already on screen, or both with a newer version waiting, so both
 * places are cleared.
 */
function withdraw(id: string): void {
  waitingToasts.set(waitingToasts.get().filter((toast) => toast.id !== id));
  const shown = onScreen.get(id);
  if (shown === undefined) return;
  onScreen.delete(id);
  toast.dismiss(shown);
}

function showWaiting(): void {
  const waiting = waitingToasts.get();
  // Emptying the queue can itself bring another call, which ends here.
  if (!waiting.length) return;
  waitingToasts.set([]);
  // The last toast of an id wins but keeps the first one's place: a, b, a shows the newer a, then
  // b. Toasts without an id get a random one and never merge.
  const newest = new Map(waiting.map((toast) => [toast.id ?? crypto.randomUUID(), toast]));
  for (const [id, { kind, title, description, action }] of newest) {
    const duration = QL_TOAST_MS[kind];
    const style = { '--qlt-ms': `${duration}ms` } as CSSProperties;
    // The comparison keeps a late callback of an old toast from removing the entry of its
    // successor. `shown` is assigned below, before a callback needs it.
    const leave = () => void (onScreen.get(id) === shown && onScreen.delete(id));
    const shown = toast[kind](title, {
      id: onScreen.get(id),
      // Passed even when undefined: a replaced toast would otherwise keep its old values.
      description,
      action: action && {
        label: action.label,
        onClick() {
          // Forgotten before the action runs: a toast the action raises under the same id then
          // gets its own place, not that of the one closing.
          leave();
          action.onClick();
        },
      },
      duration,
      style,
      onDismiss: leave,
      onAutoClose: leave,
    });
    onScreen.set(id, shown);
  }
}

/** The toast container. Mounted once, beside the application. */
export function AppToaster(): ReactNode {
  const t = useT();
  const host = useFloatingHost();
  useEffect(() => {
    // Picks up what was queued before the mount; the subscription covers what comes later.
    showWaiting();
    // A failure's reason is often followed at once by what failed, which replaces it.
    return waitingToasts.subscribe(() => setTimeout(showWaiting));
  }, []);
  useEffect(() => withdrawnToasts.on(withdraw), []);
  const isQuiet = useRootClass('quiet-launcher');
  // Spread last below, so these win over the props before them. Toasts from `showWaiting` bring
  // their own duration, which goes before this one.
  const quiet: ToasterProps = {
    className: 'qlt-toaster',
    duration: QL_TOAST_MS.error,
    offset: CORNER_PX,
    style: { '--width': `${WIDTH_PX}px` } as ToasterProps['style'],
  };
  // React keeps the toaster mounted while the host moves, so toasts on screen survive a dialog
  // opening or closing.
  return createPortal(
    <Toaster
      position="bottom-right"
      theme="dark"
      closeButton
      expand
      visibleToasts={3}
      containerAriaLabel={t('Notifications')}
      icons={{
        error: <ToastGlyph d="M12 6.5v7 M12 17.5h.01" label={t('Error')} />,
        warning: <ToastGlyph d="M12 4.5l8.5 15h-17z M12 10.5v4 M12 17h.01" />,
        success: <ToastGlyph d="M6.5 12.5l3.5 3.5 7.5-8" />,
        info: <ToastGlyph d="M12 11v6 M12 7.5h.01" />,
        close: <PopIcon name="x" />,
      }}
      toastOptions={{
        unstyled: true,
        closeButtonAriaLabel: t('Dismiss'),
        classNames: {
          toast: styles.toast,
          icon: styles.icon,
          content: styles.content,
          title: styles.title,
          description: styles.description,
          closeButton: styles.close,
          actionButton: styles.action,
        },
      }}
      {...(isQuiet && quiet)}
    />,
    host,
  );
}
