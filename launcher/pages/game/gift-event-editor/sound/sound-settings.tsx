/*
 * Shows the settings of the chosen sound and writes each change into the draft at once through
 * `update`. Volume is there for every sound, priority only in priority mode, and the combo switch
 * only for gifts. A hidden row leaves its value in the draft untouched, so it is back when the row
 * returns. The `edited` keys mark what differs from the stored gift event.
 */
import type { PreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { EditorIcon } from '../icons.ts';
import type { PaneProps } from '../pane.tsx';
import { FormRow } from '../pane.tsx';
import styles from './sound.module.css';

interface Props extends PaneProps {
  sound: AudioUpload | undefined;
  /**
   * The same player as the library rows use, so a preview started in one place can be stopped in
   * the other.
   */
  player: PreviewPlayer;
  priorityMode: boolean;
}

export function SoundSettings({ draft, update, edited, sound, player, priorityMode }: Props) {
  const t = useT();
  // Comes after the hook call, since hooks must run in the same order on every render.
  if (!sound) {
    return (
      <div className={styles.settings}>
        <p className={styles.empty}>{t('Pick a sound to set its volume.')}</p>
      </div>
    );
  }
  // The slider works in whole percent and the draft in fractions: 0.35 is shown as 35, and moving
  // to 40 stores 0.4.
  const percent = Math.round(draft.volume * 100);
  const isPlaying = player.playing === sound.id;
  // The preview gets the draft's volume, so the streamer hears a change before it is saved.
  return (
    <div className={styles.settings}>
      <FormRow label={t('Volume')} isEdited={edited.includes('volume')}>
        <div className={styles.volume}>
          <Range label={t('Volume')} value={percent} onChange={(value) => update({ volume: value / 100 })}>
            {t('{value}%', { value: percent })}
          </Range>
          <Button
            size="small"
            icon={<EditorIcon name={isPlaying ? 'stop' : 'play'} />}
            onClick={() => player.toggle(sound.id, sound.url, draft.volume)}
          >
            {isPlaying ? t('Stop preview') : t('Preview at {percent}%', { percent })}
          </Button>
        </div>
      </FormRow>
      {priorityMode && (
        <FormRow
          label={t('Priority')}
          isEdited={edited.includes('priority')}
          hint={t('Sound overlap is set to Priority, so a higher number cuts through other sounds.')}
        >
          <Range label={t('Priority')} value={draft.priority} onChange={(priority) => update({ priority })}>
            {draft.priority}
          </Range>
        </FormRow>
      )}
      {draft.trigger === 'gift' && (
        <FormRow
          label={t('Repeat on combo')}
          isEdited={edited.includes('repeatSoundOnCombo')}
          hint={t('Off: plays once when a combo starts. On: plays again for every gift in the streak.')}
          inline
        >
          <Toggle
            label={t('Repeat on combo')}
            on={draft.repeatSoundOnCombo}
            onChange={(repeatSoundOnCombo) => update({ repeatSoundOnCombo })}
          />
        </FormRow>
      )}
    </div>
  );
}
