/*
 * Shows what the target has now, and commits the candidate voice or leaves without it. The target
 * decides the route: a viewer's voice is saved by a mutation, and the chooser closes only on
 * success; the streamer's voice goes to `onChange`, and the pick for a viewer being added to
 * `onPickedForAdd`, both closing at once. The error text belongs to the parent, which also clears
 * it when a voice is played.
 */
import type { ReactNode } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { useRecordWrite } from '#launcher/data/saving/record-write.ts';
import { setTtsViewerVoice } from '#launcher/data/tts-viewers.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { findVoiceById } from '#shared/tts/voices.ts';
import { isInRandomPool, voiceName } from '../model/catalogue.ts';
import type { VoiceChooserTarget } from '../model/use-chooser-target.ts';
import { viewerName } from '../model/use-chooser-target.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import type { TtsIconName } from '../parts.tsx';
import { TtsIcon } from '../parts.tsx';
import styles from './chooser.module.css';
import { RANDOM_CHOICE } from './sections.ts';

interface Props extends SettingsProps {
  target: VoiceChooserTarget;
  candidate: string;
  /**
   * Null when the streamer's voice is in random mode; RANDOM_CHOICE for a viewer who has a random
   * voice.
   */
  inUse: string | null;
  isPool: boolean;
  /**
   * A failed save or, if there is none, a failed preview.
   */
  error: string | null;
  onError: (message: string | null) => void;
  onPickedForAdd: (voice: string | null) => void;
  onClose: () => void;
}

/** What holds now, and the buttons that change it or leave it. */
export function Decision(props: Props) {
  const t = useT();
  const { settings, target, candidate, inUse, isPool, error, onChange, onError, onPickedForAdd, onClose } =
    props;
  const save = useRecordWrite(setTtsViewerVoice, { showsOwnErrors: true });
  const isGlobal = target.kind === 'global';
  // RANDOM_CHOICE is the id of a tile; the mutation and `onPickedForAdd` take null for a random
  // voice instead.
  const picked = candidate === RANDOM_CHOICE ? null : candidate;
  // For a viewer being added, the voice chosen at the start must stay available to commit.
  // Counting it as in use would disable the button.
  const isInUse = candidate === inUse && target.kind !== 'add';
  const name = viewerName(target);
  const voice = picked ? voiceName(picked, t) : t('Random');
  const useLabel = name ? t('Use {voice} for {name}', { voice, name }) : t('Use {voice}', { voice });

  function commit(): void {
    onError(null);
    if (target.kind === 'viewer') {
      // These callbacks end with the chooser, so a late answer can't close the next one.
      save.mutate(
        { id: target.override.id, voice: picked },
        {
          onSuccess: onClose,
          // A failure that isn't an IpcError gets the general text, so its raw message doesn't
          // reach the streamer.
          onError: (failure) =>
            onError(
              failure instanceof IpcError ? failure.message : t("Couldn't save this voice. Try again."),
            ),
        },
      );
      // The chooser has to stay open until the answer comes. Going on to `onClose` below would
      // drop the callbacks, and a failure would have nowhere to show.
      return;
    }
    // The language follows the voice: committing a Japanese voice while the settings say English
    // changes both. An id that isn't found keeps the present language.
    const language = findVoiceById(candidate)?.language ?? settings.language;
    // Random mode outranks the stored voice, so it has to be switched off for the picked one to
    // count.
    if (isGlobal) onChange({ voice: candidate, language, randomMode: false });
    else onPickedForAdd(picked);
    onClose();
  }

  return (
    <div className={styles.decision} data-target={target.kind}>
      <Facts {...props} />
      {error && <SmallPrint tone="bad">{error}</SmallPrint>}
      <div className={styles.commit}>
        <Button look="quiet" onClick={onClose}>
          {t('Cancel')}
        </Button>
        <Button
          look="primary"
          icon={isGlobal && <TtsIcon name="check" />}
          title={isInUse ? undefined : useLabel}
          busy={save.isPending}
          disabled={isInUse || save.isPending}
          onClick={commit}
        >
          <span className="ellipsis">{isInUse ? t('In use') : useLabel}</span>
        </Button>
      </div>
      {isGlobal && isPool && !settings.randomMode && (
        <Button
          look="link"
          className={styles.wholeMix}
          icon={<TtsIcon name="dice" />}
          onClick={() => {
            // Names neither voice nor language, as random mode doesn't need a new value for them.
            onChange({ randomMode: true });
            onClose();
          }}
        >
          {t('Use the whole Random voice mix instead')}
        </Button>
      )}
      <p className={styles.keyHint}>
        <Keys keys={[t('Esc')]} /> {t('cancels')}
      </p>
    </div>
  );
}

const Fact = ({ icon, children }: { icon: TtsIconName; children: ReactNode }) => (
  <li>
    <TtsIcon name={icon} size={16} />
    <span>{children}</span>
  </li>
);

function Facts({
  settings,
  target,
  candidate,
  inUse,
}: Pick<Props, 'settings' | 'target' | 'candidate' | 'inUse'>) {
  const t = useT();
  // In random mode the settings still hold a voice, but it isn't the one everyone hears, so its
  // name isn't shown.
  const everyone = {
    voice: <b>{settings.randomMode ? t('A random voice') : voiceName(settings.voice, t)}</b>,
  };
  if (target.kind === 'global') {
    return (
      <ul className={styles.facts}>
        <Fact icon="mic">{rich(t('Now using {voice}'), everyone)}</Fact>
        <Fact icon="dice">
          {isInRandomPool(candidate) ? t('In the Random voice mix') : t('Not in the Random voice mix')}
        </Fact>
      </ul>
    );
  }

  const name = viewerName(target);
  // `t` gets no values here: the placeholders stay in the sentence until `rich` fills them with
  // bold elements.
  const has = inUse === RANDOM_CHOICE ? t('{name} has a random voice now') : t('{name} has {voice} now');
  const willHave = name ? t('For {name}, once you add them') : t("For the viewer you're adding");
  // Not each sentence uses both parts. Those for a random voice and for a viewer being added have
  // no {voice}, so an empty one does no harm.
  const parts = { name: <b>{name}</b>, voice: <b>{inUse && voiceName(inUse, t)}</b> };
  return (
    <ul className={styles.facts}>
      <Fact icon="star">{rich(target.kind === 'viewer' ? has : willHave, parts)}</Fact>
      <Fact icon="mic">{rich(t('Everyone else: {voice}'), everyone)}</Fact>
    </ul>
  );
}
