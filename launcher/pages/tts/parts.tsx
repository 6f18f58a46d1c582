import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { useLocale } from '#launcher/kit/text.ts';
import { clockTime } from '#launcher/kit/time-labels.ts';
import { cx } from '#shared/cx.ts';
import type { TtsVoice, TtsVoiceCategory } from '#shared/tts/voices.ts';
import { kindIcon, voiceFlag, voiceInitials, voiceTone } from './model/catalogue.ts';
import styles from './parts.module.css';

export const TtsIcon = iconSet(
  {
    alert: shapes.alertCircle,
    chat: shapes.chat,
    check: shapes.check,
    dice: shapes.dice,
    down: shapes.chevronDown,
    edit: shapes.edit,
    globe: shapes.globe,
    info: shapes.info,
    mask: 'M4.5 5.5c5 1.3 10 1.3 15 0V12a7.5 8.5 0 0 1-15 0zM8 11h2M14 11h2M9.3 15a3.6 3.6 0 0 0 5.4 0',
    mic: shapes.microphone,
    note: shapes.music,
    one: shapes.user,
    personPlus: shapes.userPlus,
    play: shapes.play,
    plus: shapes.plus,
    power: shapes.power,
    right: shapes.chevronRight,
    search: shapes.search,
    shuffle:
      'M3.5 7H6c5 0 5 10 10 10h4M3.5 17H6c1.5 0 2.5-.9 3.3-2.2M20 7h-4c-1.5 0-2.5.9-3.3 2.2M17.5 4l3 3-3 3M17.5 14l3 3-3 3',
    snow: 'M12 3v18M4.2 7.5l15.6 9M4.2 16.5l15.6-9M9.7 4.3L12 6.5l2.3-2.2M9.7 19.7l2.3-2.2 2.3 2.2',
    sparkle: shapes.spark,
    speaker: shapes.sound,
    star: shapes.star,
    stop: shapes.stop,
    trash: shapes.trash,
    undo: shapes.reply,
    wave: 'M4 10.5v3M8 7v10M12 4v16M16 8v8M20 10.5v3',
    x: shapes.x,
  },
  ['play', 'stop'],
);
export type TtsIconName = Parameters<typeof TtsIcon>[0]['name'];

export const KindIcon = ({ kind, size }: { kind: TtsVoiceCategory; size?: number }) => (
  <TtsIcon name={kindIcon(kind)} size={size} />
);

export const PlayIcon = ({ playing, size }: { playing: boolean; size?: number }) => (
  <TtsIcon name={playing ? 'stop' : 'play'} size={size} />
);

interface WaveProps {
  /** Heights in pixels. */
  bars: readonly number[];
  /** How many of the last bars are dimmed. */
  dim?: number;
  moving?: boolean;
}

export const Wave = ({ bars, dim = 0, moving }: WaveProps) => (
  <span className={cx(styles.wave, moving && styles.moving)} aria-hidden>
    {[...bars.keys()].map((at) => (
      <i
        key={at}
        style={{ height: bars[at], animationDelay: `${at * -170}ms` }}
        data-dim={at >= bars.length - dim || undefined}
      />
    ))}
  </span>
);

export const Flag = ({ src }: { src: string }) =>
  src && <img className={styles.flag} src={src} alt="" draggable={false} />;

type AvatarSize = 'sm' | 'md' | 'lg';

/** Without a voice it stands for the random choice. */
export function VoiceAvatar({ voice, size = 'md' }: { voice: TtsVoice | undefined; size?: AvatarSize }) {
  const flag = voice && voiceFlag(voice);
  const initials = voice &&
    !flag && { 'data-initials': voiceInitials(voice.label), 'data-tone': voiceTone(voice) };
  return (
    <span className={cx(styles.avatar, styles[size])} {...initials} aria-hidden>
      {flag && <img src={flag} alt="" draggable={false} />}
      {!voice && <TtsIcon name="dice" />}
    </span>
  );
}

export const BigAvatar = ({ voice }: { voice: TtsVoice | undefined }) => (
  <span className={styles.big}>
    <VoiceAvatar voice={voice} size="lg" />
    {voice && <KindIcon kind={voice.category} />}
  </span>
);

export const ReadTime = ({ at }: { at: number }) => (
  <time className={styles.time}>{clockTime(new Date(at), useLocale())}</time>
);
