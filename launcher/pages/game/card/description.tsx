/*
 * Shows a translated text shortened until the reader expands it, and offers the button only when
 * measuring finds that something is hidden.
 */
import { useLayoutEffect, useRef, useState } from 'react';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './game-card.module.css';

/** Clamped to two lines, with a button that expands it. */
export function Description({ text }: { text: string }) {
  const t = useT();
  const tCatalog = useTCatalog();
  const ref = useRef<HTMLParagraphElement>(null);
  const [isWhole, setWhole] = useState(false);
  const [isCut, setCut] = useState(false);
  // A layout effect measures before the browser paints, so the button does not pop in after the
  // text.
  useLayoutEffect(() => {
    const paragraph = ref.current;
    // Once expanded there is nothing to measure, and nothing here folds the text again.
    if (!paragraph || isWhole) return;
    // Both heights are rounded to whole pixels, so a difference of one is not taken for hidden
    // text: 41 against 40 is not cut, 60 against 40 is.
    const measure = () => setCut(paragraph.scrollHeight - paragraph.clientHeight > 1);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(paragraph);
    // Runs on unmount and also when the text is expanded, which ends the measuring.
    return () => observer.disconnect();
  }, [isWhole]);
  return (
    <div className={styles.description}>
      <p ref={ref} className={cx(!isWhole && styles.clamped)}>
        {tCatalog(text)}
      </p>
      {isCut && !isWhole && (
        <button type="button" onClick={() => setWhole(true)}>
          {t('More')}
        </button>
      )}
    </div>
  );
}
