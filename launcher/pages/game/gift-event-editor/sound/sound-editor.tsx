/*
 * Lets the streamer search, preview, choose, add and delete sounds. A choice goes straight into
 * the draft as `audioUploadId`, while the search text, the preview and the sound waiting to be
 * deleted are local to the pane. The rows and the settings beside them share one preview player,
 * so both show the same playing state. The upload state comes from the window and outlives this
 * pane. A deletion runs through the dialog first, then `forgetSound`, then the parent.
 */
import { useRef, useState } from 'react';
import { SoundRow } from '#launcher/features/pickers/sounds/sound-row.tsx';
import { soundName } from '#launcher/features/pickers/sounds/sound-words.ts';
import { usePreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import type { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { Button } from '#launcher/kit/button.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { FileDrop } from '#launcher/kit/file-drop.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { PaneProps } from '../pane.tsx';
import { Note, PaneSection } from '../pane.tsx';
import { DeleteSound } from './delete-sound.tsx';
import styles from './sound.module.css';
import { SoundMenu } from './sound-menu.tsx';
import { SoundSettings } from './sound-settings.tsx';

interface Props extends PaneProps {
  sounds: readonly AudioUpload[];
  /** The window's, because a save waits for it. */
  upload: ReturnType<typeof useSoundUpload>;
  /**
   * Only handed on to the settings, where it decides whether the priority can be set.
   */
  priorityMode: boolean;
  onDeleted: (soundId: string) => void;
}

/** The sound that plays on stream, chosen from the streamer's library. */
export function SoundEditor({ sounds, upload, priorityMode, onDeleted, ...pane }: Props) {
  const t = useT();
  // `pane` stays whole as well, because the settings need the same draft, `update` and edited
  // marks.
  const { draft, update } = pane;
  const player = usePreviewPlayer();
  const searchField = useRef<HTMLInputElement>(null);
  const [search, setSearch] = useState('');
  // Holds the sound itself and not its id, so the dialog keeps its name and size even if the
  // library refreshes without it.
  const [toDelete, setToDelete] = useState<AudioUpload | null>(null);

  // Spaces alone count as no search, which keeps the "No sound" row in the list.
  const query = search.trim();
  // Matches the original file name, which the row shows as its tooltip, and ignores case: " Horn "
  // finds "airhorn.mp3". An empty query is part of every name, so the whole library stays.
  const found = sounds.filter(({ originalName }) =>
    originalName.toLocaleLowerCase().includes(query.toLocaleLowerCase()),
  );
  // A new sound may not match the current search and would stay hidden, so the search is cleared.
  // A null result leaves it as it is.
  const showAdded = (sound: AudioUpload | null) => sound && setSearch('');
  // The button that calls this sits in the "no match" row, which disappears with the search.
  // Without the move to the field, keyboard focus would be lost.
  function clearSearch(): void {
    setSearch('');
    searchField.current?.focus();
  }
  // Runs once the deletion has succeeded. The preview is stopped first if it is this sound that
  // plays. The draft isn't touched here; the parent learns the id and takes it from there.
  function forgetSound(id: string): void {
    if (player.playing === id) player.stop();
    onDeleted(id);
  }

  function renderRow(sound: AudioUpload) {
    const { id, url, originalName } = sound;
    const name = soundName(originalName);
    const isPlaying = player.playing === id;
    // Choosing the chosen sound again sets null, the same value as the "No sound" row.
    const isChosen = draft.audioUploadId === id;
    // Shared by the row's preview button and its menu. No volume is passed here, whereas the
    // settings pass the draft's volume.
    const onToggle = () => player.toggle(id, url);
    const label = isPlaying ? t('Stop preview') : t('Preview {name}', { name });
    return (
      <SoundRow
        key={id}
        name={name}
        tooltip={originalName}
        detail={t('In your sounds')}
        preview={{ label, isPlaying, progress: player.at / player.dur, onToggle }}
        choice={{ isChosen, onChoose: () => update({ audioUploadId: isChosen ? null : id }) }}
        action={
          <SoundMenu
            name={name}
            isPlaying={isPlaying}
            onPreview={onToggle}
            onDelete={() => setToDelete(sound)}
          />
        }
      />
    );
  }

  // Built as an element because `rich` puts it where `{choose}` stands in the translated sentence,
  // so each language can place it freely. It is disabled during an upload.
  const choose = (
    <button type="button" disabled={upload.busy} onClick={() => upload.pick().then(showAdded)}>
      {t('choose one')}
    </button>
  );
  // The settings get undefined when no sound is chosen or the chosen id isn't in the library, and
  // then show a hint in place of the controls.
  return (
    <PaneSection label={t('Sound')} className={styles.pane}>
      <div className={styles.head}>
        <h3>{t('Sound')}</h3>
        <Note>{t('Plays on your stream when this fires. Optional.')}</Note>
      </div>
      <div className={styles.library}>
        {sounds.length > 0 && (
          <SearchInput
            ref={searchField}
            label={t('Search your sounds')}
            placeholder={tCount(sounds.length, 'Search your {count} sound', 'Search your {count} sounds')}
            status={query && t('{n} of {total}', { n: found.length, total: sounds.length })}
            clearLabel={t('Clear search')}
            value={search}
            onChange={setSearch}
          />
        )}
        <ul className={styles.rows}>
          {!query && (
            <SoundRow
              name={t('No sound')}
              detail={t('Only the game event')}
              choice={{
                isChosen: draft.audioUploadId === null,
                // Sets null even when it is chosen already; unlike the rows below, it doesn't
                // toggle.
                onChoose: () => update({ audioUploadId: null }),
              }}
            />
          )}
          {found.map(renderRow)}
          {!sounds.length && <li className={styles.empty}>{t("You haven't added any sounds yet.")}</li>}
          {query && !found.length && (
            <li className={styles.empty}>
              <b>{t('No sounds match “{query}”', { query })}</b>
              <Button look="link" onClick={clearSearch}>
                {t('Clear search')}
              </Button>
            </li>
          )}
        </ul>
      </div>
      <div className={styles.side}>
        <SoundSettings
          {...pane}
          sound={sounds.find(({ id }) => id === draft.audioUploadId)}
          {...{ player, priorityMode }}
        />
        <FileDrop busy={upload.busy} onFiles={(files) => upload.drop(files).then(showAdded)}>
          {(isOver) => (
            <>
              <b>{upload.busy ? t('Uploading…') : isOver ? t('Drop to add it') : t('Add a new sound')}</b>
              <small>
                {rich(t('Drop a file here or {choose}. MP3, WAV, OGG or WebM. It joins your sounds.'), {
                  choose,
                })}
              </small>
            </>
          )}
        </FileDrop>
        {upload.error && <Note role="alert">{upload.error}</Note>}
      </div>
      {toDelete && <DeleteSound sound={toDelete} onDeleted={forgetSound} onClose={() => setToDelete(null)} />}
    </PaneSection>
  );
}
