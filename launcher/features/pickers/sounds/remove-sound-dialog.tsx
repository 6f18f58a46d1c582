import { useQueries, useQuery } from '@tanstack/react-query';
import { useGames } from '#launcher/data/games.ts';
import { triggerMappingOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { useStreamSoundUses } from '#launcher/data/stream-sound-uses.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { IconTile } from '#launcher/kit/icon-tile.tsx';
import type { Drawing } from '#launcher/kit/icons/drawing.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import styles from './remove-sound-dialog.module.css';
import { usesOf } from './sound-uses.ts';

/** A longer list may have to scroll, so the keyboard must reach it. */
const ROWS_IN_SIGHT = 7;

/** Something that plays a sound, and what becomes of it without. */
export interface SoundUse {
  key: string;
  icon: Drawing;
  picture?: string | null;
  name: string;
  effect: string;
  warns?: boolean;
  /** How many rules the row stands for; one unless given. */
  count?: number;
}

interface Props {
  soundId: string;
  words: { title: string; origin: string; unused: string; confirm: string };
  /** The page's own rules that play it. Gift events, prizes and overlays are added here. */
  uses: readonly SoundUse[];
  /** Whether a list behind `uses` is still being read, or couldn't be. */
  isChecking: boolean;
  isIncomplete: boolean;
  maxRows?: number;
  onConfirm: () => Promise<unknown>;
  onClose: () => void;
}

/** Of every game: the gift events of one that has left the library are kept, and come back with it. */
function useGiftEventUses(soundId: string) {
  const { data: games } = useGames();
  const events = useQueries({ queries: games.map(({ id }) => triggerMappingOpts.list(id)) });
  const lists = games.map(({ id, name }, at) => ({ gameId: id, name, mappings: events[at]?.data ?? [] }));
  return {
    games: usesOf(soundId, { games: lists }).games,
    isChecking: events.some(({ isFetching }) => isFetching),
    isIncomplete: events.some(({ isError }) => isError),
  };
}

/** Names what uses a sound before it leaves the library. It says "unused" only when every list was read. */
export function RemoveSoundDialog(props: Props) {
  const { soundId, words, maxRows = Number.POSITIVE_INFINITY, onConfirm, onClose } = props;
  const t = useT();
  // The question ends with its sound.
  const isGone = useQuery(mediaOpts.userAudio).data?.every(({ id }) => id !== soundId);
  const onStream = useStreamSoundUses();
  const { prizes, overlays } = onStream.usesOf(soundId);
  const inGames = useGiftEventUses(soundId);
  const isChecking = props.isChecking || inGames.isChecking || onStream.isChecking;
  const isIncomplete = props.isIncomplete || inGames.isIncomplete || onStream.isIncomplete;
  const uses: SoundUse[] = [
    ...props.uses,
    ...inGames.games.map(({ gameId, name, count }) => ({
      key: gameId,
      icon: shapes.gift,
      name,
      effect: tCount(count, '{count} gift event plays no sound', '{count} gift events play no sound'),
      count,
    })),
    ...prizes.map(({ kind, count }) => ({
      key: kind,
      icon: shapes.gift,
      name: t(KIND_NAMES[kind]),
      effect: tCount(count, '{count} entry plays no sound', '{count} entries play no sound'),
      count,
    })),
    ...overlays.map(({ id, name }) => ({
      key: id,
      icon: shapes.layers,
      name,
      effect: t('The overlay plays no sound'),
    })),
  ];

  if (isGone) return null;
  return (
    <QgConfirm
      title={words.title}
      confirmLabel={words.confirm}
      confirmIcon={<Glyph drawing={shapes.trash} />}
      confirmDisabled={isChecking}
      onConfirm={onConfirm}
      onClose={onClose}
    >
      <div className={styles.uses} aria-live="polite" aria-busy={isChecking}>
        <small>{words.origin}</small>
        {uses.length > 0 && <UseList uses={uses} maxRows={maxRows} />}
        {isChecking ? (
          <SkeletonLines lines={1} />
        ) : isIncomplete ? (
          <SmallPrint tone="warn">{t("Couldn't check everything that may use it.")}</SmallPrint>
        ) : (
          uses.length === 0 && <p>{words.unused}</p>
        )}
      </div>
    </QgConfirm>
  );
}

function UseList({ uses, maxRows }: { uses: SoundUse[]; maxRows: number }) {
  const t = useT();
  const total = uses.reduce((sum, { count = 1 }) => sum + count, 0);
  const shown = uses.length > maxRows ? uses.slice(0, maxRows - 1) : uses;
  return (
    <>
      <p>
        {tCount(
          total,
          "{count} thing uses it. Here's what happens to it:",
          "{count} things use it. Here's what happens to each:",
        )}
      </p>
      <ul tabIndex={shown.length > ROWS_IN_SIGHT ? 0 : undefined}>
        {shown.map(({ key, icon, picture, name, effect, warns }) => (
          <li key={key}>
            <IconTile src={picture}>
              <Glyph drawing={icon} size={18} />
            </IconTile>
            <b className="ellipsis" title={name}>
              {name}
            </b>
            <small data-warns={warns || undefined}>{effect}</small>
          </li>
        ))}
      </ul>
      {shown !== uses && <small>{t('and {count} more', { count: uses.length - shown.length })}</small>}
    </>
  );
}
