import { useId } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { isInLibrary } from '#launcher/data/media.ts';
import { useRuleWrites } from '#launcher/data/saving/rule-writes.ts';
import { jumpscareWrites } from '#launcher/data/sounds.ts';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { JumpscareMapping } from '#shared/rules/effects.ts';
import type { ScareDraft } from '../model/drafts.ts';
import { scareDraftOf, scarePayload, scareProblems } from '../model/drafts.ts';
import { secondsText } from '../model/words.ts';
import { Emblem } from '../parts.tsx';
import type { EditorProps } from './editor-sheet.tsx';
import { EditorSheet } from './editor-sheet.tsx';
import { keptScare } from './kept-drafts.ts';
import { PictureQuestion } from './picture-question.tsx';
import { Sentence, SentenceTile } from './sentence.tsx';
import { SoundQuestion } from './sound-question.tsx';
import { TriggerQuestion } from './trigger-question.tsx';
import { useRuleEditor } from './use-rule-editor.ts';

export function ScareEditor({
  opened,
  draft,
  catalog,
  usage,
  ...sheet
}: EditorProps<JumpscareMapping, ScareDraft>) {
  const t = useT();
  const { platform } = catalog;
  const { rules, onClose } = sheet;
  const form = useId();
  const { create, update } = useRuleWrites(jumpscareWrites);
  const editor = useRuleEditor({
    ...{ opened, draft, rules, onClose },
    kept: keptScare,
    draftOf: scareDraftOf,
    problemsOf: (draft) => scareProblems(draft, isInLibrary(draft.audioUploadId)),
    create: (draft) => create({ ...scarePayload(draft), platform }, form),
    update: (draft, change) => update({ ...scarePayload(draft), ...change }),
  });
  const { mediaUrl, displayDurationMs, mediaSize } = editor.draft;
  const isEmpty = editor.shown.includes('media');
  const shared = { editor, catalog };
  return (
    <EditorSheet
      {...sheet}
      kind="scare"
      editor={editor}
      context={
        <>
          {withSlot(t('on {platform}', { platform: SLOT_MARK }), <b>{platformLabel(platform)}</b>)} ·{' '}
          {t('nothing changes on stream until you save')}
        </>
      }
      sentence={
        <Sentence {...shared} verb={t('show')} again={t('before it can show again')}>
          <SentenceTile
            art={<Emblem icon="image" src={mediaUrl} />}
            title={mediaUrl ? t('A picture') : t('No picture')}
            sub={t('{seconds} s · {percent}% size', {
              seconds: secondsText(displayDurationMs),
              percent: mediaSize,
            })}
            missing={isEmpty}
          />
        </Sentence>
      }
    >
      <TriggerQuestion
        {...shared}
        opened={opened}
        words={{
          chatPlaceholder: t('e.g. !scare'),
          chatIdeas: ['!scare', '!boo', '!jump'],
          goesOff: t('shows'),
          wait: t('Wait before it can show again'),
        }}
      />
      <PictureQuestion {...shared} longestMs={opened.displayDurationMs} />
      <SoundQuestion
        {...shared}
        usage={usage}
        allowNone
        title={t('And a sound?')}
        sub={isEmpty ? null : t('Optional')}
        error={isEmpty ? t('Or pick a sound here') : null}
      />
    </EditorSheet>
  );
}
