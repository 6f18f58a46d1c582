/*
 * Shows as many sounds as the measured box has room for, with a button that reveals the rest.
 * fitRows turns the height into a number of rows, and heightOfRows turns numbers of rows back into
 * heights for the box and the list. The button only ever opens the list, so it takes a fresh mount
 * to fold it again.
 */
import { useState } from 'react';
import { SoundRows } from '#launcher/features/pickers/sounds/sound-rows.tsx';
import { FoldButton } from '#launcher/kit/fold/fold-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { positionOf, previewKeys, usePreview } from '../model/preview.tsx';
import type { SoundsPageData } from '../model/use-page-data.ts';
import styles from './library.module.css';
import { LibraryRow } from './library-row.tsx';
import { fitRows, heightOfRows } from './row-fit.ts';

const FOLD_BUTTON_ROOM = 46;

interface Props extends Pick<SoundsPageData, 'usage'> {
  sounds: readonly AudioUpload[];
  onDelete: (sound: AudioUpload) => void;
}

/** The rows that fit, until it is unfolded. */
export function LibraryList({ sounds, usage, onDelete }: Props) {
  const t = useT();
  const player = usePreview();
  // LibraryRow is memoized. A handler with a new identity on each render would make all the rows
  // render again whenever the preview moves on.
  const preview = useStableCallback(({ id, url }: AudioUpload) =>
    player.toggle(previewKeys.library(id), url),
  );
  const [box, setBox] = useState<HTMLElement | null>(null);
  const [isOpen, setOpen] = useState(false);
  const { height } = useBoxSize(box);
  // Ten rows need 574 px. In a box of 300 px, (300 - 46 + 6) / 58 rounds down to 4 rows, which
  // leaves 6 hidden. Once open, all ten are rendered and `fitting` just sets the height of the
  // list.
  const fitting = fitRows(sounds.length, height, isOpen ? 0 : FOLD_BUTTON_ROOM);
  const hidden = isOpen ? 0 : sounds.length - fitting;

  return (
    <div ref={setBox} className={styles.files} style={{ maxHeight: heightOfRows(sounds.length) }}>
      <SoundRows style={{ height: heightOfRows(fitting) }}>
        {sounds.slice(0, sounds.length - hidden).map((sound) => (
          <LibraryRow
            key={sound.id}
            sound={sound}
            usage={usage.get(sound.id)}
            position={positionOf(player, previewKeys.library(sound.id))}
            sizeClass={styles.wideOnly}
            onPreview={preview}
            onDelete={onDelete}
          />
        ))}
      </SoundRows>
      {hidden > 0 && (
        <FoldButton
          open={false}
          hiddenCount={hidden}
          moreLabel={t('Show {count} more', { count: hidden })}
          onToggle={() => setOpen(true)}
        />
      )}
    </div>
  );
}
