/*
 * Small building blocks for the sounds page: its icon set, icon tiles, notes and the line that
 * names the audio output. The drawings table feeds the rest, since its keys are the only icon
 * names the other parts accept. Mostly these are thin wrappers that turn such a name into a
 * drawing and pass the remaining props on.
 */
import { useAudioOutputLabel } from '#launcher/data/audio-output.ts';
import { Button } from '#launcher/kit/button.tsx';
import type { IconTileProps } from '#launcher/kit/icon-tile.tsx';
import { IconTile } from '#launcher/kit/icon-tile.tsx';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import type { SmallPrintProps } from '#launcher/kit/small-print.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './parts.module.css';

/**
 * Most entries borrow a shared shape under a local name; hour carries its own path.
 */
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
  eq: shapes.equalizer,
  ghost: shapes.ghost,
  gift: shapes.gift,
  hour: 'M6 3h12M6 21h12M7.5 3v3.5L12 12l-4.5 5.5V21M16.5 3v3.5L12 12l4.5 5.5V21',
  image: shapes.image,
  info: shapes.info,
  left: shapes.chevronLeft,
  monitor: shapes.monitor,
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

/**
 * Derived from the table, so a new drawing is a valid name at once and a misspelt one fails type
 * checking.
 */
export type SIconName = keyof typeof DRAWINGS;
export const SIcon = iconSet(DRAWINGS, ['play', 'stop']);

export const SPlay = ({ stop }: { stop?: boolean }) => <SIcon name={stop ? 'stop' : 'play'} size={14} />;

export const Emblem = ({ icon, ...tile }: Omit<IconTileProps, 'children'> & { icon: SIconName }) => (
  <IconTile {...tile}>
    <SIcon name={icon} />
  </IconTile>
);

/**
 * Without an icon name, no icon element is made.
 */
export const Note = ({ icon, ...note }: Omit<SmallPrintProps, 'icon'> & { icon?: SIconName }) => (
  <SmallPrint icon={icon && <SIcon name={icon} size={15} />} {...note} />
);

export function OutputLine({ onChange, className }: { onChange: () => void; className?: string }) {
  const t = useT();
  // A missing label falls back to the system default. The text is repeated as the title, so a name
  // cut short can still be read in full.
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
