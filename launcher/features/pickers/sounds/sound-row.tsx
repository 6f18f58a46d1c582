import type { ReactNode } from 'react';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { cx } from '#shared/cx.ts';
import { PlayProgress } from './play-progress.tsx';
import styles from './sound-row.module.css';

interface Props {
  name: string;
  /** The second line. */
  detail: ReactNode;
  /** The name, unless given. */
  tooltip?: string;
  /** Absent on the "No sound" row. `progress` runs from 0 to 1. */
  preview?: { label: string; isPlaying: boolean; progress?: number; onToggle: () => void };
  /** Makes the row choosable: a toggle button, or with `group` one of that group's radio buttons. */
  choice?: { isChosen: boolean; onChoose: () => void; group?: string };
  /** The last button: a menu, or delete. */
  action?: ReactNode;
  className?: string;
}

/** One sound of the library. The list around it is the page's own. */
export function SoundRow({ name, detail, tooltip = name, preview, choice, action, className }: Props) {
  const text = (
    <>
      <span className={styles.text}>
        <b className="ellipsis">{name}</b>
        <small className="ellipsis">{detail}</small>
      </span>
      {choice?.isChosen && <Glyph drawing={shapes.check} size={18} className={styles.check} />}
    </>
  );

  return (
    <li
      className={cx(styles.row, className)}
      data-chosen={choice?.isChosen || undefined}
      data-playing={preview?.isPlaying || undefined}
    >
      {preview ? (
        <button
          type="button"
          className={styles.play}
          aria-label={preview.label}
          title={preview.label}
          onClick={preview.onToggle}
        >
          <Glyph drawing={preview.isPlaying ? shapes.stop : shapes.play} filled size={16} />
        </button>
      ) : (
        <span className={styles.silent}>
          <Glyph drawing={shapes.mute} size={18} />
        </span>
      )}
      {choice?.group ? (
        <label className={styles.body} title={tooltip}>
          <input
            type="radio"
            className="visually-hidden"
            name={choice.group}
            checked={choice.isChosen}
            onChange={choice.onChoose}
          />
          {text}
        </label>
      ) : choice ? (
        <button
          type="button"
          className={styles.body}
          title={tooltip}
          aria-pressed={choice.isChosen}
          onClick={singlePress(choice.onChoose)}
        >
          {text}
        </button>
      ) : (
        <span className={styles.body} title={tooltip}>
          {text}
        </span>
      )}
      {action}
      {preview?.isPlaying && <PlayProgress part={preview.progress || 0} />}
    </li>
  );
}
