/*
 * Joins the shared rule editor to the soundboard: how its drafts are made, checked, created and
 * updated. The one editor returned by useRuleEditor goes to the sentence and to the questions, so
 * a change made in one shows in the others. Saving itself runs inside that editor.
 */
import { useId } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { isInLibrary } from '#launcher/data/media.ts';
import { useRuleWrites } from '#launcher/data/saving/rule-writes.ts';
import { soundboardWrites } from '#launcher/data/sounds.ts';
import { useT } from '#launcher/kit/text.ts';
import type { SoundboardMapping } from '#shared/rules/effects.ts';
import type { SoundDraft } from '../model/drafts.ts';
import { isByValue, soundDraftOf, soundPayload, soundProblems } from '../model/drafts.ts';
import { playsByValue } from '../model/rules.ts';
import type { EditorProps } from './editor-sheet.tsx';
import { EditorSheet } from './editor-sheet.tsx';
import { keptSound } from './kept-drafts.ts';
import { KeyQuestion } from './key-question.tsx';
import { Sentence } from './sentence.tsx';
import { SoundQuestion } from './sound-question.tsx';
import { TriggerQuestion } from './trigger-question.tsx';
import { useRuleEditor } from './use-rule-editor.ts';

type Props = EditorProps<SoundboardMapping, SoundDraft> & { onOpenAudioSettings: () => void };

export function SoundEditor({ opened, draft, catalog, usage, onOpenAudioSettings, ...sheet }: Props) {
  const t = useT();
  const { platform, caps } = catalog;
  // Read without being taken out of sheet, so EditorSheet still receives both through the spread.
  const { rules, onClose } = sheet;
  // Stays the same for as long as this sheet is mounted, so a create that is tried again carries
  // the same id.
  const form = useId();
  const { create, update } = useRuleWrites(soundboardWrites);
  const editor = useRuleEditor({
    ...{ opened, draft, rules, onClose },
    kept: keptSound,
    draftOf: soundDraftOf,
    // The parameter hides the outer draft on purpose: the editor checks its newest draft, also
    // after a save has waited for an upload.
    problemsOf: (draft) => soundProblems(draft, isInLibrary(draft.audioUploadId)),
    create: (draft) => create({ ...soundPayload(draft), platform }, form),
    // The change is spread last, so its id, and enabled when that was switched, win over the
    // payload. Unlike a create, an update adds no platform.
    update: (draft, change) => update({ ...soundPayload(draft), ...change }),
  });
  const shared = { editor, catalog };
  // The coin rules depend on the rule as opened, not on the current draft. A stored rule by coin
  // value therefore keeps that choice on a platform that doesn't play by value, even while another
  // choice is being tried.
  return (
    <EditorSheet
      {...sheet}
      kind="sound"
      editor={editor}
      context={
        <>
          {t('for your Soundboard on')} <b>{platformLabel(platform)}</b>
        </>
      }
      sentence={<Sentence {...shared} verb={t('play')} again={t('before it can play again')} />}
    >
      <TriggerQuestion
        {...shared}
        opened={opened}
        coinRules={playsByValue(caps) || isByValue(opened) ? rules : undefined}
        words={{
          chatPlaceholder: t('e.g. !airhorn'),
          chatIdeas: ['!airhorn', '!hype', '!fail'],
          goesOff: t('plays'),
          wait: t('Wait before it can play again'),
        }}
      />
      <KeyQuestion draft={editor.draft} catalog={catalog} onOpenAudioSettings={onOpenAudioSettings} />
      <SoundQuestion
        {...shared}
        usage={usage}
        title={t('Which sound?')}
        error={editor.shown.includes('sound') ? t('Pick a sound to play.') : null}
      />
    </EditorSheet>
  );
}
