/*
 * Turns a sound into a SoundRow with its size, its usage and the state of its preview. While a
 * preview runs, the playing time takes the place of the usage text, which stays readable in the
 * tooltip. The trash button and the radio choice exist only if their handlers are given, so one
 * row serves both the library and the pickers.
 */
import { memo } from 'react';
import { SoundRow } from '#launcher/features/pickers/sounds/sound-row.tsx';
import { sizeText } from '#launcher/features/pickers/sounds/sound-words.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { Position } from '../model/preview.tsx';
import { progressOf } from '../model/preview.tsx';
import { dotted, playingText, previewLabel } from '../model/words.ts';
import { SIcon } from '../parts.tsx';

interface Props {
  sound: AudioUpload;
  usage: string | null | undefined;
  /**
   * Null while this row isn't playing. The label, the play state and the progress all follow from
   * it.
   */
  position: Position | null;
  /** Hides the size where room is short. */
  sizeClass?: string;
  onPreview: (sound: AudioUpload) => void;
  onDelete?: (sound: AudioUpload) => void;
  /** The radio group of a picker. */
  group?: string;
  isChosen?: boolean;
  /**
   * Makes the row selectable. Without it, `group` and `isChosen` have no effect.
   */
  onChoose?: (id: string) => void;
}

/** A sound with what uses it, in the library and in the editors. */
export const LibraryRow = memo(function LibraryRow(props: Props) {
  const { sound, usage, position, sizeClass, onPreview, onDelete, group, isChosen = false, onChoose } = props;
  const t = useT();
  const name = sound.originalName;
  const size = sizeText(sound.sizeBytes, t);
  return (
    <SoundRow
      name={name}
      detail={
        <span title={usage ? dotted(size, usage) : undefined}>
          <span className={sizeClass}>{size} · </span>
          {position ? playingText(position.at, position.dur) : (usage ?? t('Not used yet'))}
        </span>
      }
      preview={{
        label: previewLabel(name, position !== null),
        isPlaying: position !== null,
        progress: position ? progressOf(position) : 0,
        // Hands over the whole sound, so the parent can give one lasting function to all rows and
        // the memo holds.
        onToggle: () => onPreview(sound),
      }}
      choice={onChoose && { group, isChosen, onChoose: () => onChoose(sound.id) }}
      action={
        onDelete && (
          <IconButton
            label={t('Delete {name}', { name })}
            look="ghost"
            size="small"
            onClick={() => onDelete(sound)}
          >
            <SIcon name="trash" size={16} />
          </IconButton>
        )
      }
    />
  );
});
