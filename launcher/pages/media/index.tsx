import { useState } from 'react';
import { useDeleteAudio, useIsAddingSounds, useUserAudio } from '#launcher/data/media.ts';
import { SoundRow } from '#launcher/features/pickers/sounds/sound-row.tsx';
import { sizeText } from '#launcher/features/pickers/sounds/sound-words.ts';
import { usePreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import { music, trash, upload } from '#launcher/kit/icons/shapes.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import styles from './media.module.css';

const Icon = iconSet({ music, trash, upload });

/** The sounds that the streamer has uploaded. */
export function MediaView() {
  const t = useT();
  const { data: sounds } = useUserAudio();
  const player = usePreviewPlayer();
  const busy = useIsAddingSounds();
  const { pick } = useSoundUpload({ onFailed: (text) => notify.error(text) });
  const { mutateAsync: deleteAudio } = useDeleteAudio();
  const [deleting, setDeleting] = useState<readonly string[]>([]);

  async function remove(id: string) {
    if (player.playing === id) player.stop();
    setDeleting((ids) => [...ids, id]);
    // The general toast tells a failure.
    await deleteAudio(id).catch(() => {});
    setDeleting((ids) => ids.filter((other) => other !== id));
  }

  return (
    <div className={styles.media}>
      <header>
        <div>
          <h1>{t('Media')}</h1>
          <p>{t('Manage your MP3 uploads for stream alerts')}</p>
        </div>
        <Button look="primary" icon={<Icon name="upload" />} busy={busy} disabled={busy} onClick={pick}>
          {busy ? t('Uploading...') : t('Upload MP3')}
        </Button>
      </header>
      <Card>
        {sounds.length === 0 ? (
          <EmptyState icon={<Icon name="music" />} title={t('No audio files uploaded yet.')}>
            {t('Upload an MP3 to play sounds during stream events.')}
          </EmptyState>
        ) : (
          <ul>
            {sounds.map(({ id, url, originalName, sizeBytes }) => (
              <SoundRow
                key={id}
                name={originalName}
                detail={sizeText(sizeBytes, t)}
                preview={{
                  label: player.playing === id ? t('Stop') : t('Preview'),
                  isPlaying: player.playing === id,
                  progress: player.dur && player.at / player.dur,
                  onToggle: () => player.toggle(id, url),
                }}
                action={
                  // A double-click would also delete the row that moves up.
                  <IconButton
                    label={t('Delete')}
                    look="ghost"
                    size="small"
                    disabled={deleting.includes(id)}
                    onClick={singlePress(() => remove(id))}
                  >
                    <Icon name="trash" />
                  </IconButton>
                }
              />
            ))}
          </ul>
        )}
      </Card>
    </div>
  );
}
