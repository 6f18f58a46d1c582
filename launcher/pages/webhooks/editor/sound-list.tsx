/*
 * Lets the user choose the sound a webhook plays, or none, and preview, upload or remove sounds on
 * the way. The library query supplies the rows, while the chosen id belongs to the parent and
 * changes only through onPick. A row's menu button opens one shared popover, whose remove item
 * puts the sound into removing and so mounts the confirmation. Once the removal has gone through,
 * letGoOf stops the preview and clears the choice where they concern that sound.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useState } from 'react';
import { SoundRow } from '#launcher/features/pickers/sounds/sound-row.tsx';
import { SoundRows } from '#launcher/features/pickers/sounds/sound-rows.tsx';
import { usePreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { WhIcon } from '../icons.tsx';
import { formatBytes } from '../request/sound-file.ts';
import styles from './editor.module.css';
import { ReadState } from './parts.tsx';
import { RemoveSound } from './remove-sound.tsx';

/**
 * Also the threshold for the button that unfolds the list: with four sounds or fewer there is
 * nothing to unfold and the button stays away.
 */
const SHOWN_SOUNDS = 4;

/** The first few sounds, the chosen one among them. */
function firstSounds(sounds: readonly AudioUpload[], chosen: AudioUpload | undefined): AudioUpload[] {
  // A chosen sound further down takes the place of the last one shown, so the length stays the
  // same: with a to f in the library and f chosen, the result is a, b, c, f. Comparing by identity
  // works because the caller finds chosen in this same array.
  const first = sounds.slice(0, SHOWN_SOUNDS);
  return !chosen || first.includes(chosen) ? first : [...first.slice(0, -1), chosen];
}

interface Props {
  library: UseQueryResult<AudioUpload[]>;
  /**
   * Id of the chosen sound, or null for none.
   */
  value: string | null;
  onPick: (id: string | null) => void;
}

export function SoundList({ library, value, onPick }: Props) {
  const t = useT();
  const locale = useLocale();
  const player = usePreviewPlayer();
  const menu = useMenu();
  const [showsAll, setShowsAll] = useState(false);
  // Holds the whole sound, not its id, so the dialog keeps its name and size even when the library
  // refreshes without it during the removal.
  const [removing, setRemoving] = useState<AudioUpload | null>(null);
  // A finished upload becomes the chosen sound at once, without a further click.
  const upload = useSoundUpload({
    onUploaded: ({ id }) => onPick(id),
    onFailed: (description) => notify.error(t("Couldn't add that sound"), { description }),
  });
  // Empty while loading and after a failed first load as well, so the note about having no sounds
  // checks library.data itself.
  const sounds = library.data ?? [];
  const chosen = sounds.find(({ id }) => id === value);
  // Looked up afresh on each render. If the sound leaves the library while its menu is open, this
  // becomes undefined and the popover goes with it.
  const inMenu = sounds.find(({ id }) => id === menu.id);
  // A stored webhook may name a sound that has left the library.
  const isSilent = library.data ? !chosen : value === null;

  // The dialog can be left while the removal runs, and another sound chosen meanwhile.
  const letGoOf = useStableCallback((id: string) => {
    // Both checks compare ids, so removing one sound leaves the preview and the choice of another
    // alone: with b chosen and a playing, removing a stops the preview and keeps b.
    if (player.playing === id) player.stop();
    if (value === id) onPick(null);
  });

  // Closes over the one player, so at most one id matches player.playing and shows as playing. The
  // progress is a fraction: 3 of 12 seconds gives 0.25. While dur is 0 the && yields 0, where
  // dividing would give NaN.
  function row(sound: AudioUpload) {
    const { id, url, originalName: name, sizeBytes } = sound;
    const isPlaying = player.playing === id;
    return (
      <SoundRow
        key={id}
        className={styles.sound}
        name={name}
        detail={formatBytes(sizeBytes, locale)}
        preview={{
          label: isPlaying ? t('Stop {name}', { name }) : t('Preview {name}', { name }),
          isPlaying,
          progress: player.dur && player.at / player.dur,
          onToggle: () => player.toggle(id, url),
        }}
        choice={{ isChosen: sound === chosen, onChoose: () => onPick(id) }}
        action={
          <IconButton label={t('More for {name}', { name })} look="ghost" size="small" {...menu.button(id)}>
            <WhIcon name="more" />
          </IconButton>
        }
      />
    );
  }

  return (
    <div className={styles.sounds} data-section="sound">
      <SoundRows aria-label={t('Sound')}>
        <SoundRow
          className={styles.sound}
          name={t('No sound')}
          detail={null}
          choice={{ isChosen: isSilent, onChoose: () => onPick(null) }}
        />
        {(showsAll ? sounds : firstSounds(sounds, chosen)).map(row)}
      </SoundRows>
      <ReadState read={library} failedTo={t("Couldn't load your sounds")} />
      {library.data?.length === 0 && (
        <SmallPrint>{t('No sounds yet. Add one from your computer.')}</SmallPrint>
      )}
      <div className={styles.soundTools}>
        {sounds.length > SHOWN_SOUNDS && (
          <Button look="ghost" size="small" aria-expanded={showsAll} onClick={() => setShowsAll(!showsAll)}>
            {showsAll ? t('Show fewer') : t('Show all {count}', { count: sounds.length })}
          </Button>
        )}
        <Button
          look="quiet"
          size="small"
          icon={<WhIcon name="upload" />}
          busy={upload.busy}
          aria-disabled={upload.busy}
          onClick={upload.pick}
        >
          {upload.busy ? t('Uploading…') : t('Add a new sound')}
        </Button>
      </div>
      {menu.anchor && inMenu && (
        <QgPopover anchor={menu.anchor} align="right" label={inMenu.originalName} onClose={menu.close}>
          <QgMenuItem
            danger
            icon={<WhIcon name="trash" size={16} />}
            onClick={menu.choose(() => setRemoving(inMenu))}
          >
            {t('Remove from your sounds…')}
          </QgMenuItem>
        </QgPopover>
      )}
      {removing && (
        <RemoveSound
          key={removing.id}
          sound={removing}
          onClose={() => setRemoving(null)}
          onRemoved={letGoOf}
        />
      )}
    </div>
  );
}
