/*
 * Shows the user's sounds in two forms, a library with delete buttons and a picker that keeps one
 * choice. Both build their rows from `useUserAudio`, take preview props from `usePreviews` and end
 * with an `Upload`. The picker also listens for the finished upload to select the new sound.
 */
import { useState } from 'react';
import { useDeleteAudio, useUserAudio } from '#launcher/data/media.ts';
import { SoundRow } from '#launcher/features/pickers/sounds/sound-row.tsx';
import { sizeText, soundName } from '#launcher/features/pickers/sounds/sound-words.ts';
import { usePreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { FileDrop } from '#launcher/kit/file-drop.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import styles from './samples.module.css';

/**
 * Runs one player for a whole list and returns a function that makes the preview props of a row.
 * There is a single `playing` id, so at most one sound is marked as playing.
 */
function usePreviews() {
  const { playing, at, dur, toggle } = usePreviewPlayer();
  return ({ id, url, originalName }: AudioUpload) => ({
    label: `${playing === id ? 'Stop' : 'Preview'} ${originalName}`,
    isPlaying: playing === id,
    progress: at / dur,
    // `progress` is the same for every row, for example 3 of 12 seconds as 0.25; `isPlaying` tells
    // which row it belongs to.
    onToggle: () => toggle(id, url),
  });
}

/**
 * Dropped files and the button feed the same upload hook, so both share its busy state and its
 * error.
 */
function Upload({ size, onUploaded }: { size?: 'large'; onUploaded?: (sound: AudioUpload) => void }) {
  const { busy, error, pick, drop } = useSoundUpload({ onUploaded });
  const invitation = (
    <>
      Drop a sound or{' '}
      <button type="button" onClick={pick}>
        choose one
      </button>
    </>
  );
  // Busy is tested first, so a file held over the area during an upload still sees the upload
  // text; the invitation comes last.
  return (
    <>
      <FileDrop size={size} busy={busy} onFiles={drop}>
        {(isOver) => (
          <>
            <b>{busy ? 'Uploading…' : isOver ? 'Drop to add it' : invitation}</b>
            <small>MP3, WAV, OGG or WebM</small>
          </>
        )}
      </FileDrop>
      {error && (
        <p role="alert" className={styles.error}>
          {error}
        </p>
      )}
    </>
  );
}

/**
 * The hook inside the markup runs once in every render, outside of any condition or loop, so the
 * order of hooks holds. Its `data` is mapped without a fallback and must be a list from the first
 * render.
 */
export function SoundLibrarySample() {
  const t = useT();
  const previewOf = usePreviews();
  const remove = useDeleteAudio();
  return (
    <Card title="The library">
      <ul className={styles.list}>
        {useUserAudio().data.map((sound) => (
          <SoundRow
            key={sound.id}
            name={sound.originalName}
            detail={sizeText(sound.sizeBytes, t)}
            preview={previewOf(sound)}
            action={
              <IconButton
                label={`Delete ${sound.originalName}`}
                look="ghost"
                size="small"
                onClick={() => remove.mutate(sound.id)}
              >
                <QgIcon name="trash" />
              </IconButton>
            }
          />
        ))}
      </ul>
      <Upload size="large" />
    </Card>
  );
}

/**
 * `null` is a choice of its own here and stands for the row "No sound", which is therefore marked
 * at the start.
 */
export function SoundPickerSample({ title, group }: { title: string; group?: string }) {
  const previewOf = usePreviews();
  const [chosen, setChosen] = useState<string | null>(null);
  const choiceOf = (id: string | null) => ({
    group,
    isChosen: chosen === id,
    // A second press on the chosen row goes back to `null`: with `a` chosen, pressing `a` clears
    // it and pressing `b` moves to `b`. Pressing "No sound" again changes nothing.
    onChoose: () => setChosen(chosen === id ? null : id),
  });
  return (
    <Card title={title}>
      <ul className={styles.list}>
        <SoundRow name="No sound" detail="Only the game event" choice={choiceOf(null)} />
        {useUserAudio().data.map((sound) => (
          <SoundRow
            key={sound.id}
            name={soundName(sound.originalName)}
            tooltip={sound.originalName}
            detail="In your sounds"
            preview={previewOf(sound)}
            choice={choiceOf(sound.id)}
          />
        ))}
      </ul>
      <Upload onUploaded={({ id }) => setChosen(id)} />
    </Card>
  );
}
