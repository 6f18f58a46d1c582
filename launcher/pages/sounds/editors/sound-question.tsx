/*
 * Asks which sound a rule plays and how loud. SoundQuestion frames the list, the drop area and the
 * volume slider; SoundList measures its box, shows as many rows as fit and keeps the chosen one in
 * sight. A pick or a new volume goes straight into the editor's draft, while an upload is handed
 * over as a promise that the editor's save waits for.
 */
import { useEffect, useId, useRef, useState } from 'react';
import { SoundRow } from '#launcher/features/pickers/sounds/sound-row.tsx';
import { SoundRows } from '#launcher/features/pickers/sounds/sound-rows.tsx';
import { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { FieldHead, Question } from '#launcher/features/rules/editor-frame.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { LibraryRow } from '../library/library-row.tsx';
import { fitRows, heightOfRows, ROW_PITCH } from '../library/row-fit.ts';
import { SoundDrop } from '../library/sound-drop.tsx';
import { positionOf, previewKeys, usePreview } from '../model/preview.tsx';
import type { SoundsPageData } from '../model/use-page-data.ts';
import { percentOf } from '../model/words.ts';
import { Note, SIcon } from '../parts.tsx';
import styles from './pickers.module.css';
import type { RuleEditor } from './use-rule-editor.ts';

/**
 * Passed to fitRows with the height of the box, for the button that appears while rows remain
 * below.
 */
const MORE_BUTTON_ROOM = 40;

interface ListProps extends Pick<SoundsPageData, 'catalog' | 'usage'> {
  editor: RuleEditor;
  /**
   * Adds a "No sound" row ahead of the library, which moves each sound one place down in the list.
   */
  allowNone?: boolean;
}

export function SoundQuestion({
  title,
  sub,
  error,
  ...list
}: ListProps & { title: string; sub?: string | null; error: string | null }) {
  const t = useT();
  const { editor, catalog } = list;
  const isMounted = useIsMounted();
  // Once the question is gone its error note can't be seen, so the failure is told in a toast
  // instead. While it is mounted, the note is enough.
  const upload = useSoundUpload({ onFailed: (text) => isMounted() || notify.error(text) });
  // A null result is passed on as undefined, which leaves the draft as it was and stops a save
  // that waits for it. An id is put in only if the sound hasn't been changed since the upload
  // began.
  const chooseOnceAdded = (added: Promise<AudioUpload | null>) =>
    editor.setWhenUploaded(
      'audioUploadId',
      added.then((sound) => sound?.id),
    );
  // The draft keeps the volume as a fraction and the slider works in percent: moving it to 40
  // stores 0.4.
  const percent = percentOf(editor.draft.volume);
  return (
    <Question
      n={3}
      title={title}
      sub={sub}
      right={t('{count} in Your sounds', { count: catalog.sounds.length })}
    >
      {error && <Note tone="bad">{error}</Note>}
      <SoundList {...list} />
      <SoundDrop
        text={t('Drop a sound or {choose}')}
        chooseLabel={t('choose one')}
        busy={upload.busy}
        onChoose={() => chooseOnceAdded(upload.pick())}
        onFiles={(files) => chooseOnceAdded(upload.drop(files))}
      >
        <small className={styles.tall}>{t('MP3, WAV, OGG or WebM · joins Your sounds')}</small>
      </SoundDrop>
      {upload.error && <Note tone="bad">{upload.error}</Note>}
      <div>
        <FieldHead side={t('{value}%', { value: percent })}>
          <SIcon name="speaker" size={16} /> {t('How loud')}
        </FieldHead>
        <Range
          label={t('How loud')}
          value={percent}
          valueText={t('{value}%', { value: percent })}
          onChange={(value) => editor.set({ volume: value / 100 })}
        />
      </div>
    </Question>
  );
}

function SoundList({
  editor: { draft, set },
  catalog: { sounds, soundOf },
  usage,
  allowNone = false,
}: ListProps) {
  const t = useT();
  // Ties the "No sound" row and the library rows into one group of choices, apart from other lists
  // on the page.
  const group = useId();
  const player = usePreview();
  const choose = useStableCallback((audioUploadId: string | null) => set({ audioUploadId }));
  // The chosen sound is heard as the rule would play it, the others at full volume: with a draft
  // volume of 0.3, the chosen one plays at 0.3 and its neighbours at 1.
  const preview = useStableCallback(({ id, url }: AudioUpload) =>
    player.toggle(previewKeys.picker(id), url, id === draft.audioUploadId ? draft.volume : 1),
  );

  const list = useRef<HTMLUListElement>(null);
  // State and not a ref, because the element's arrival has to cause a render in which useBoxSize
  // receives it.
  const [box, setBox] = useState<HTMLElement | null>(null);
  // Counted in whole rows, not pixels: a scroll of 2.4 row pitches is kept as 2.
  const [scrolled, setScrolled] = useState(0);
  const count = sounds.length + Number(allowNone);
  const { height } = useBoxSize(box);
  const isMeasured = height > 0;
  const fitting = fitRows(count, height, MORE_BUTTON_ROOM);
  // With 12 rows, 5 that fit and 3 scrolled past, 4 are left below. At the end of the list 7 are
  // scrolled past, so the result is 0 and the button goes away.
  const below = count - fitting - scrolled;
  // Stays at -1 when no sound is chosen or the chosen one isn't in the library; the effect then
  // leaves the list where it is.
  const chosenAt = sounds.findIndex(({ id }) => id === draft.audioUploadId);
  // A stored rule's sound, or a new upload, may lie out of sight.
  useEffect(() => {
    // Before the box is measured the list doesn't have its real height, so a scroll would be
    // worked out from the wrong size. The effect runs again when isMeasured turns true.
    if (chosenAt < 0 || !isMeasured) return;
    // Relies on the rows being direct children of the list, in the order of sounds. With the "No
    // sound" row, the sound at index 0 is child 1. A row that is already in view doesn't move.
    list.current?.children[chosenAt + Number(allowNone)]?.scrollIntoView({
      block: 'nearest',
      behavior: 'instant',
    });
  }, [chosenAt, allowNone, isMeasured]);

  return (
    <div ref={setBox} className={styles.sounds}>
      <SoundRows
        ref={list}
        aria-label={t('Sound')}
        style={{ height: heightOfRows(fitting) }}
        onScroll={({ currentTarget }) => setScrolled(Math.round(currentTarget.scrollTop / ROW_PITCH))}
      >
        {allowNone && (
          <SoundRow
            name={t('No sound')}
            detail={t('Just the picture')}
            choice={{ group, isChosen: !soundOf(draft), onChoose: () => choose(null) }}
          />
        )}
        {sounds.map((sound) => (
          <LibraryRow
            key={sound.id}
            sound={sound}
            usage={usage.get(sound.id)}
            position={positionOf(player, previewKeys.picker(sound.id))}
            sizeClass={styles.size}
            group={group}
            isChosen={sound.id === draft.audioUploadId}
            onChoose={choose}
            onPreview={preview}
          />
        ))}
      </SoundRows>
      {sounds.length === 0 && <p className={styles.none}>{t('No audio files uploaded yet.')}</p>}
      {below > 0 && (
        <Button
          look="ghost"
          size="small"
          icon={<SIcon name="down" size={16} />}
          onClick={() => list.current?.scrollBy({ top: fitting * ROW_PITCH })}
          data-repeated
        >
          {t('{count} more · scroll', { count: below })}
        </Button>
      )}
    </div>
  );
}
