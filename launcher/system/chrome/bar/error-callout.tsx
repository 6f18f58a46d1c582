import type { CSSProperties, ReactNode, RefObject } from 'react';
import { useLayoutEffect, useState } from 'react';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { CloseButton } from '#launcher/kit/sheet/sheet.tsx';
import styles from './error-callout.module.css';

const WIDTH = 318;
const EDGE = 16;

export interface CalloutPlace {
  left: number;
  arrow: number;
}

/** Under the capsule, but inside the window; the arrow points at the capsule's button. */
export function placeCallout(capsuleLeft: number, buttonCentre: number, windowWidth: number): CalloutPlace {
  const left = Math.min(0, windowWidth - EDGE - WIDTH - capsuleLeft);
  const arrow = buttonCentre - capsuleLeft - left - 6;
  return { left, arrow: Math.max(16, Math.min(WIDTH - 28, arrow)) };
}

const isReadable = (line: HTMLElement): boolean =>
  line.getClientRects().length > 0 && line.scrollWidth <= line.clientWidth + 1;

/** Where the callout goes; nowhere while the capsule's own line says it all. */
function useCalloutPlace(line: RefObject<HTMLElement | null>): CalloutPlace | null {
  const [place, setPlace] = useState<CalloutPlace | null>(null);
  // After every drawing: any change of a text may have cut the line.
  useLayoutEffect(() => {
    const capsule = line.current?.closest('[data-capsule]');
    const bar = capsule?.closest('header');
    const button = capsule?.querySelector('button');
    if (!capsule || !button) return;
    function measure() {
      if (!capsule || !button || !line.current || isReadable(line.current)) return setPlace(null);
      const { left, width } = button.getBoundingClientRect();
      const next = placeCallout(capsule.getBoundingClientRect().left, left + width / 2, window.innerWidth);
      setPlace((last) => (last?.left === next.left && last.arrow === next.arrow ? last : next));
    }
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(capsule);
    if (bar) observer.observe(bar);
    return () => observer.disconnect();
  });
  return place;
}

interface Props {
  /** The line of the capsule that says the same in short. */
  line: RefObject<HTMLElement | null>;
  title: string;
  onClose: () => void;
  children: ReactNode;
}

/** Says a failure for which the capsule has no room. */
export function ErrorCallout({ line, title, onClose, children }: Props) {
  const place = useCalloutPlace(line);
  if (!place) return null;
  const style = { left: place.left, width: WIDTH, '--arrow': `${place.arrow}px` } as CSSProperties;
  return (
    <div role="alert" className={styles.callout} style={style}>
      <QlIcon name="alert" />
      <p>
        <b>{title}</b>
        {children}
      </p>
      <CloseButton onClick={onClose} />
    </div>
  );
}
