import { ViewerAvatar } from '#launcher/kit/art/viewer-avatar.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { findVoiceById } from '#shared/tts/voices.ts';
import { voiceName } from '../model/catalogue.ts';
import { removeOverride, undoRemove } from '../model/removals.ts';
import type { OpenChooser } from '../model/use-chooser-target.ts';
import { toggleOverride } from '../model/use-viewers.ts';
import { KindIcon, PlayIcon, TtsIcon } from '../parts.tsx';
import styles from './always.module.css';

const SMALL = { look: 'ghost', size: 'small' } as const;

export const VoiceIcon = ({ voiceId }: { voiceId: string | null }) =>
  voiceId ? (
    <KindIcon kind={findVoiceById(voiceId)?.category ?? 'Other'} size={14} />
  ) : (
    <TtsIcon name="dice" size={14} />
  );

const Avatar = ({ viewer }: { viewer: TtsUserOverride }) => (
  <ViewerAvatar className={styles.avatar} name={viewer.tiktokUsername.toLowerCase()} tinted />
);

interface Props {
  viewer: TtsUserOverride;
  isPlaying: boolean;
  onPreview: () => void;
  onChoose: OpenChooser;
}

export function ViewerRow({ viewer, isPlaying, onPreview, onChoose }: Props) {
  const t = useT();
  const name = `@${viewer.tiktokUsername}`;
  const opener = `viewer:${viewer.id}`;
  return (
    <>
      <Avatar viewer={viewer} />
      <div className={styles.who}>
        <b className="ellipsis" title={name}>
          {name}
        </b>
        <small>
          <VoiceIcon voiceId={viewer.voice} />
          <span className="two-lines">{viewer.voice ? voiceName(viewer.voice, t) : t('Random voice')}</span>
        </small>
      </div>
      <IconButton
        {...SMALL}
        label={isPlaying ? t('Stop {name}', { name }) : t('Preview {name}', { name })}
        title={isPlaying ? t('Stop') : t('Preview')}
        onClick={onPreview}
      >
        <PlayIcon playing={isPlaying} />
      </IconButton>
      <IconButton
        {...SMALL}
        label={t('Edit {name}', { name })}
        title={t("Change {name}'s voice", { name })}
        data-opener={opener}
        onClick={() => onChoose({ kind: 'viewer', override: viewer }, opener)}
      >
        <TtsIcon name="edit" />
      </IconButton>
      <IconButton
        {...SMALL}
        label={t('Delete {name}', { name })}
        title={t('Remove')}
        onClick={singlePress(() => removeOverride(viewer.id))}
      >
        <TtsIcon name="trash" />
      </IconButton>
      <Toggle
        label={viewer.enabled ? t('Disable {name}', { name }) : t('Enable {name}', { name })}
        on={viewer.enabled}
        onChange={(on) => toggleOverride(viewer, on)}
      />
    </>
  );
}

export function RemovedRow({ viewer, canUndo }: { viewer: TtsUserOverride; canUndo: boolean }) {
  const t = useT();
  return (
    <>
      <Avatar viewer={viewer} />
      <p className={styles.removed} role="status">
        {t('{name} removed', { name: `@${viewer.tiktokUsername}` })}
      </p>
      <Button
        size="small"
        icon={<TtsIcon name="undo" />}
        busy={!canUndo}
        disabled={!canUndo}
        onClick={singlePress(() => undoRemove(viewer.id))}
      >
        {t('Undo')}
      </Button>
    </>
  );
}
