/*
 * Keeps its element in state, not in a ref, so that mounting it renders again and hands
 * `useScrollCut` the real box.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import styles from './lucky.module.css';

/** The part of a panel that scrolls. */
export function Scroller({ children }: { children: ReactNode }) {
  const [box, setBox] = useState<HTMLElement | null>(null);
  useScrollCut(box);
  return (
    <div ref={setBox} className={styles.scroller}>
      {children}
    </div>
  );
}
