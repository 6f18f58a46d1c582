import type { ReactNode } from 'react';
import { useState } from 'react';
import styles from './fit-stage.module.css';
import type { BoxSize } from './use-box-size.ts';
import { useBoxSize } from './use-box-size.ts';

/** Fills its positioned parent, and shows a stage of a fixed size in the middle, as large as it fits. */
export function FitStage({ width, height, children }: BoxSize & { children: ReactNode }) {
  const [element, setElement] = useState<HTMLElement | null>(null);
  const box = useBoxSize(element);
  const scale = Math.min(box.width / width, box.height / height);
  return (
    <div ref={setElement} className={styles.box}>
      <div
        className={styles.stage}
        style={{ width, height, transform: `translate(-50%, -50%) scale(${scale})` }}
      >
        {children}
      </div>
    </div>
  );
}
