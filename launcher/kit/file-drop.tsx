import type { DragEvent, ReactNode } from 'react';
import { useState } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './file-drop.module.css';
import { Glyph } from './icons/drawing.tsx';
import { upload } from './icons/shapes.ts';
import { Spinner } from './spinner.tsx';

interface Props {
  /** In drop order, unfiltered. */
  onFiles: (files: File[]) => void;
  /** Shows a spinner and ignores drops. */
  busy?: boolean;
  disabled?: boolean;
  size?: 'normal' | 'large';
  className?: string;
  /** A `<b>` line and a `<small>` one; a `<button>` in them looks like a link. */
  children: (isOver: boolean) => ReactNode;
}

/** A zone that takes dropped files. For the keyboard, its content brings a button that opens the file dialog. */
export function FileDrop({ onFiles, busy, disabled, size = 'normal', className, children }: Props) {
  const [isOver, setOver] = useState(false);
  const accepts = (event: DragEvent) => !disabled && event.dataTransfer.types.includes('Files');

  function handleOver(event: DragEvent) {
    if (!accepts(event)) return;
    event.preventDefault();
    event.dataTransfer.dropEffect = 'copy';
    setOver(true);
  }
  function handleLeave({ currentTarget, relatedTarget }: DragEvent) {
    if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) setOver(false);
  }
  function handleDrop(event: DragEvent) {
    if (!accepts(event)) return;
    event.preventDefault();
    setOver(false);
    const files = [...event.dataTransfer.files];
    if (files.length && !busy) onFiles(files);
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a drop has no keyboard form; the button inside stands for it
    <div
      className={cx(styles.zone, size === 'large' && styles.large, className)}
      data-file-drop
      data-over={(isOver && !busy) || undefined}
      data-off={disabled || undefined}
      aria-busy={busy || undefined}
      onDragEnter={handleOver}
      onDragOver={handleOver}
      onDragLeave={handleLeave}
      onDrop={handleDrop}
    >
      <span className={styles.mark}>{busy ? <Spinner /> : <Glyph drawing={upload} size={20} />}</span>
      <div className={styles.text}>{children(isOver)}</div>
    </div>
  );
}
