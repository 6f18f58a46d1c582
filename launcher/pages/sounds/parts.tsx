import type { ReactNode } from 'react';
import { useAudioOutputLabel } from '#launcher/data/audio-output.ts';
import { Button } from '#launcher/kit/button.tsx';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { Position } from './model/preview.tsx';
import { progressOf } from './model/preview.tsx';
import styles from './parts.module.css';

const DRAWINGS = {
  alert: shapes.alertCircle,
  arrow: shapes.arrowRight,
  bulb: shapes.bulb,
  chat: shapes.chat,
  check: shapes.check,
  copy: shapes.copy,
  dia: shapes.diamond,
  down: shapes.chevronDown,
  edit: shapes.edit,
  eq: 'M4 10v4M8 6v12M12 3.5v17M16 8v8M20 10.5v3',
  ghost: shapes.ghost,
  gift: shapes.gift,
  hour: 'M6 3h12M6 21h12M7.5 3v3.5L12 12l-4.5 5.5V21M16.5 3v3.5L12 12l4.5 5.5V21',
  image: shapes.image,
  info: shapes.info,
  left: shapes.chevronLeft,
  monitor: [[3, 4, 18, 12, 2], 'M9 20h6M12 16v4'],
  mute: shapes.mute,
  note: shapes.music,
  play: shapes.play,
  plus: shapes.plus,
  right: shapes.chevronRight,
  shield: shapes.shield,
  speaker: shapes.sound,
  stop: shapes.stop,
  trash: shapes.trash,
  x: shapes.x,
} as const;

export type SIconName = keyof typeof DRAWINGS;
export const SIcon = iconSet(DRAWINGS, ['play', 'stop']);

export const SPlay = ({ stop }: { stop?: boolean }) => <SIcon name={stop ? 'stop' : 'play'} size={14} />;

/** An icon on a small tile; with `src`, that picture. */
export const Emblem = ({
  icon,
  accent,
  src,
  alt = '',
}: {
  icon: SIconName;
  accent?: boolean;
  src?: string | null;
  alt?: string;
}) => (
  <span className={cx(styles.emblem, accent && styles.accent)}>
    {src ? <img src={src} alt={alt} loading="lazy" draggable={false} /> : <SIcon name={icon} />}
  </span>
);

interface NoteProps {
  icon?: SIconName;
  /** "bad" is announced. */
  tone?: 'warn' | 'bad';
  className?: string;
  children: ReactNode;
}

/** A line of small print. */
export const Note = ({ tone, icon = tone ? 'alert' : 'info', className, children }: NoteProps) => (
  <p className={cx(styles.note, tone && styles[tone], className)} role={tone === 'bad' ? 'alert' : undefined}>
    <SIcon name={icon} size={15} />
    <span>{children}</span>
  </p>
);

/** Runs along the foot of a positioned parent. */
export const PlayProgress = ({ position }: { position: Position }) => (
  <i className={styles.progress} style={{ scale: `${progressOf(position)} 1` }} />
);

export function OutputLine({ onChange, className }: { onChange: () => void; className?: string }) {
  const t = useT();
  const label = useAudioOutputLabel() ?? t('System default');
  return (
    <p className={cx(styles.output, className)}>
      <SIcon name="speaker" size={16} />
      {t('Plays through')}{' '}
      <b className="ellipsis" title={label}>
        {label}
      </b>
      <Button look="link" onClick={onChange}>
        {t('Change')}
      </Button>
    </p>
  );
}
