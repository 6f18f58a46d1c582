import type { CSSProperties, ReactNode } from 'react';
import { useEffect, useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import type { ToasterProps } from 'sonner';
import { Toaster, toast, useSonner } from 'sonner';
import { Glyph } from '../icons/drawing.tsx';
import { PopIcon } from '../icons/popup-icons.tsx';
import { newestDialog, onLayersChanged } from '../layers/stack.ts';
import { useRootClass } from '../root-class.ts';
import { useT } from '../text.ts';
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
const EDGE_PX = 16;
const GAP_PX = 10;

/** Toasts come unasked, so in the corner of a dialog's buttons they stay above these. */
function buttonGuard({ style }: HTMLElement): () => void {
  let footer: HTMLElement | undefined;
  // The failure that a toast tells may also appear beside the buttons, and move them up.
  const sizes = new ResizeObserver(clearButtons);
  function clearButtons(): void {
    const newest = [...(newestDialog()?.querySelectorAll('footer') ?? [])].at(-1);
    if (newest !== footer) {
      sizes.disconnect();
      if (newest) sizes.observe(newest);
      footer = newest;
    }
    const box = footer?.getBoundingClientRect();
    if (box && box.right > innerWidth - EDGE_PX - WIDTH_PX)
      style.setProperty('--toast-floor', `${innerHeight - box.top + GAP_PX}px`);
    else style.removeProperty('--toast-floor');
  }
  return clearButtons;
}

/** An open modal dialog makes everything outside it inert, so the toasts move into the topmost one. */
function useFloatingHost(): HTMLElement {
  const [host] = useState(() => {
    const element = document.createElement('div');
    element.className = styles.host ?? '';
    element.popover = 'manual';
    return element;
  });
  const [clearButtons] = useState(() => buttonGuard(host));
  const { toasts } = useSonner();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a dialog's buttons may have moved since the last toast.
  useLayoutEffect(clearButtons, [clearButtons, toasts]);
  useLayoutEffect(() => {
    function follow() {
      clearButtons();
      const home = newestDialog() ?? document.body;
      if (host.parentNode === home) return;
      home.append(host);
      host.showPopover?.();
    }
    follow();
    const end = onLayersChanged(follow);
    return () => {
      end();
      host.remove();
    };
  }, [host, clearButtons]);
  return host;
}

function showWaiting(): void {
  const waiting = waitingToasts.get();
  if (!waiting.length) return;
  waitingToasts.set([]);
  for (const { kind, title, id, description, action } of waiting) {
    const duration = QL_TOAST_MS[kind];
    const style = { '--qlt-ms': `${duration}ms` } as CSSProperties;
    // Passed even when undefined: a replaced toast would otherwise keep its old values.
    toast[kind](title, { id, description, action, duration, style });
  }
}

/** The toast container. Mounted once, beside the application. */
export function AppToaster(): ReactNode {
  const t = useT();
  const host = useFloatingHost();
  useEffect(() => {
    showWaiting();
    return waitingToasts.subscribe(showWaiting);
  }, []);
  useEffect(() => withdrawnToasts.on(toast.dismiss), []);
  const isQuiet = useRootClass('quiet-launcher');
  const quiet: ToasterProps = {
    className: 'qlt-toaster',
    expand: true,
    duration: QL_TOAST_MS.error,
    visibleToasts: 3,
    gap: GAP_PX,
    offset: { right: EDGE_PX, bottom: 'var(--toast-floor, 52px)' },
    style: { '--width': `${WIDTH_PX}px` } as ToasterProps['style'],
  };
  return createPortal(
    <Toaster
      position="bottom-right"
      theme="dark"
      closeButton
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
