/*
 * Shows the viewers who are read whatever the audience, with a form below to add another. The list
 * goes from failed or loading to empty or filled, and a row turns into its removed form while its
 * removal is in the shared store. Form state lives in the viewers model, so this code only passes
 * edits and submits to it. Picking a voice is handed to the chooser through onChoose, together
 * with the name of the button that opened it.
 */
import { useId, useState } from 'react';
import { useActivePlatform } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { useScrollToNewRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { voiceFor } from '#shared/tts/voice-for.ts';
import { voiceName } from '../model/catalogue.ts';
import type { OpenChooser } from '../model/use-chooser-target.ts';
import type { Preview } from '../model/use-preview.ts';
import { cooldownSeconds } from '../model/use-tts-model.ts';
import type { Viewers } from '../model/use-viewers.ts';
import { whoCopy } from '../model/who-copy.ts';
import { TtsIcon } from '../parts.tsx';
import styles from './always.module.css';
import panel from './panels.module.css';
import { RemovedRow, ViewerRow, VoiceIcon } from './viewer-row.tsx';

/**
 * Given both to the button's data-opener and to onChoose; the two must stay equal for the
 * chooser's opener to match the button.
 */
const ADD_OPENER = 'add';

interface Props {
  settings: TtsSettings;
  viewers: Viewers;
  preview: Preview;
  onChoose: OpenChooser;
}

/** Viewers whose chat is read whatever the audience is, each in a voice of their own. */
export function AlwaysBody(props: Props) {
  const t = useT();
  const { settings, viewers, onChoose } = props;
  // Null when the audience already lets everyone in. The paragraph then talks about picking voices
  // and leaves out the limits.
  const lead = whoCopy(t, settings.allowedUsers, useActivePlatform()).overrideLead;
  // Whole seconds, so a wait under half a second rounds to 0 and gets the sentence without a wait.
  const count = cooldownSeconds(settings);
  const limits = count
    ? t('Length, spam and the {count} s wait still apply.', { count })
    : t('Length and spam checks still apply.');
  return (
    <>
      <p className={panel.about}>{lead ? `${lead} ${limits}` : t('Pick a voice for regulars and mods.')}</p>
      <ViewerList {...props} />
      <AddForm viewers={viewers} onChoose={onChoose} />
    </>
  );
}

function ViewerList({ settings, viewers: { list, hasFailed, reload, removing }, preview, onChoose }: Props) {
  const t = useT();
  // State and not a ref: the list element first appears after loading, and setting it renders
  // again so that the scroll hooks receive it.
  const [box, setBox] = useState<HTMLElement | null>(null);
  // These hooks must stay above the early returns below, since React needs the same hooks in the
  // same order on each render.
  useScrollCut(box);
  useScrollToNewRows({ current: box }, list ?? []);

  // Checked before the missing list, because a failure also means there is no list and would
  // otherwise show the loading lines with no way to retry.
  if (hasFailed) {
    return (
      <div className={styles.blank}>
        <SmallPrint tone="bad">{t("Couldn't load your always-read viewers.")}</SmallPrint>
        <Button size="small" onClick={reload}>
          {t('Retry')}
        </Button>
      </div>
    );
  }
  if (!list) {
    return (
      <div className={styles.list} aria-busy>
        <SkeletonLines />
      </div>
    );
  }
  if (!list.length) {
    return (
      <div className={styles.blank}>
        <EmptyState icon={<TtsIcon name="personPlus" />} title={t('No always-read viewers yet')}>
          {t('Add a mod or a regular and their chat is always read, in any voice you like.')}
        </EmptyState>
      </div>
    );
  }
  return (
    <ul ref={setBox} className={styles.list} aria-label={t('User overrides')}>
      {list.map((viewer) => {
        // The prefix keeps a row's preview apart from those started elsewhere, such as "mix:" or
        // "feed", so only the row that was clicked shows as playing.
        const key = `row:${viewer.id}`;
        // A removed viewer keeps its place, dimmed, for as long as the store has an entry for it.
        // Undo is offered only in the "waiting" state; after that the row stays without it.
        const removal = removing.get(viewer.id);
        return (
          <li key={key} data-dimmed={Boolean(removal) || !viewer.enabled}>
            {removal ? (
              <RemovedRow viewer={viewer} canUndo={removal.state === 'waiting'} />
            ) : (
              <ViewerRow
                viewer={viewer}
                isPlaying={preview.playingKey === key}
                onPreview={() => preview.toggle({ key, voice: voiceFor(viewer, settings) })}
                onChoose={onChoose}
              />
            )}
          </li>
        );
      })}
    </ul>
  );
}

/**
 * Typing clears the last error at once, and while an add is running the button is disabled. The
 * username goes to the chooser along with the voice, so it can tell whom the voice is for.
 */
function AddForm({ viewers: { form, editForm, submitForm }, onChoose }: Pick<Props, 'viewers' | 'onChoose'>) {
  const t = useT();
  const errorId = useId();
  const isTikTok = useActivePlatform() === 'tiktok';
  const { username, voice, error, busy } = form;
  // Null is a choice of its own here, shown as Random with the longer hint as its title.
  const name = voice ? voiceName(voice, t) : t('Random');
  const randomHint = t(
    'Random: each message from this viewer gets a random voice in your text to speech language. Click to pick one voice instead.',
  );
  return (
    <form
      className={styles.add}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault();
        void submitForm();
      }}
    >
      <TextInput
        label={isTikTok ? t('TikTok username') : t('Username')}
        placeholder={t('username')}
        autoComplete="off"
        maxLength={64}
        icon={<span aria-hidden>@</span>}
        invalid={error !== null}
        describedBy={error ? errorId : undefined}
        value={username}
        onChange={(typed) => editForm({ username: typed, error: null })}
      />
      <Button
        look="quiet"
        size="small"
        icon={<VoiceIcon voiceId={voice} />}
        aria-label={t('Voice for this viewer: {voice}', { voice: name })}
        title={voice ? name : randomHint}
        data-opener={ADD_OPENER}
        onClick={() => onChoose({ kind: 'add', username, voice }, ADD_OPENER)}
      >
        <span className="ellipsis">{name}</span>
        <TtsIcon name="down" />
      </Button>
      <Button type="submit" size="small" icon={<TtsIcon name="plus" />} busy={busy} disabled={busy}>
        {t('Add')}
      </Button>
      {error && (
        <SmallPrint tone="bad" id={errorId}>
          {error}
        </SmallPrint>
      )}
    </form>
  );
}
