import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useGiftEventWriters } from '#launcher/data/mapping-changes.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { errorText } from '#shared/result.ts';
import type { MappingDraft } from './draft/mapping-drafts.ts';
import { buildMappingPayload, changedKeys, draftFromMapping } from './draft/mapping-drafts.ts';
import type { SaveOutcome } from './draft/save-gift-event.ts';
import { saveGiftEvent } from './draft/save-gift-event.ts';
import { amendKept, keptGiftEvent } from './kept-draft.ts';
import type { Session } from './session.ts';
import { withSwitch } from './session.ts';
import type { Editor, EditorProps } from './use-editor.ts';

type FollowUp = () => void;

/** Saves the draft. Success runs the follow-up, unless the streamer has gone on editing meanwhile. */
export function useSave(editor: Editor, { game, platform, target, mappings, onAdded }: EditorProps) {
  const t = useT();
  const { session, context, ownId, banner, upload, change } = editor;
  const writers = useGiftEventWriters();
  const [submitted, setSubmitted] = useState<Session | null>(null);
  const [afterUpload, setAfterUpload] = useState<{ followUp: FollowUp } | null>(null);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  useKeptDraft(
    keptGiftEvent,
    { game, target, session: { ...session, error: '', bannerError: '' } },
    editor.isDirty,
  );

  const payloadOf = (draft: MappingDraft) => buildMappingPayload(draft, context);
  const differsFrom = (sent: Session): boolean =>
    changedKeys(payloadOf(session.draft), payloadOf(sent.draft)).length > 0 ||
    session.bannerName !== sent.bannerName ||
    session.bannerShow !== sent.bannerShow;

  /** What is stored by now, on which the rest of the draft is an edit. */
  function storedBy(sent: Session, outcome: SaveOutcome): Partial<Session> {
    if (outcome.ok || outcome.stage === 'banner') return { savedId: outcome.mappingId, baseline: sent.draft };
    const { mapping } = outcome;
    return mapping ? { savedId: mapping.id, baseline: draftFromMapping(mapping, context) } : {};
  }

  function failureOf(outcome: SaveOutcome): Partial<Session> {
    if (outcome.ok) return {};
    if (outcome.stage === 'mapping')
      return { error: errorText(outcome.error, t('Failed to save. Please try again.')) };
    const bannerError = outcome.mapping
      ? t("Saved the gift event, but the banner name didn't save. Try again.")
      : t("Your banner name didn't save. Try again.");
    return { bannerError };
  }

  const settle = useStableCallback((sent: Session, outcome: SaveOutcome, followUp: FollowUp) => {
    setSubmitted(null);
    const stored = storedBy(sent, outcome);
    if (target.mode === 'new' && !sent.savedId && stored.savedId) onAdded(stored.savedId);
    // The sign-in has expired meanwhile.
    if (amendKept(sent.key, stored)) return;
    if (!isOpen.current || session.key !== sent.key) {
      if (!outcome.ok) notifyFailure(outcome.error, t('Failed to save. Please try again.'));
      return;
    }
    if (outcome.ok && !differsFrom(sent)) return followUp();
    change((newest) => ({ ...newest, ...stored, ...failureOf(outcome) }));
  });

  const send = useStableCallback(async (followUp: FollowUp) => {
    const { draft, baseline } = session;
    if (draft.trigger === 'chat_command' && !draft.chatCommand.trim()) {
      return change((newest) => ({ ...newest, pane: 'trigger', chatRefusals: newest.chatRefusals + 1 }));
    }
    if (ownId && !editor.isDirty) return followUp();
    setSubmitted(session);
    change((newest) => ({ ...newest, error: '', bannerError: '' }));
    const outcome = await saveGiftEvent({
      ...writers,
      gameId: game.id,
      platform,
      existing: ownId ? { id: ownId, baseline: payloadOf(baseline) } : null,
      payload: payloadOf(draft),
      payloadOf: (mapping) => payloadOf(draftFromMapping(mapping, context)),
      banner:
        banner.patch && banner.overlayId ? { bannerOverlayId: banner.overlayId, patch: banner.patch } : null,
      patchBanner: banner.write,
    });
    settle(session, outcome, followUp);
  });

  // A sound on its way belongs to what is saved.
  const resume = useStableCallback((followUp: FollowUp) =>
    upload.error ? editor.showPane('sound') : void send(followUp),
  );
  useEffect(() => {
    if (!afterUpload || upload.busy) return;
    setAfterUpload(null);
    resume(afterUpload.followUp);
  }, [afterUpload, upload.busy, resume]);

  const isSaving = submitted !== null || afterUpload !== null;
  // The list's own switch may be answered while this window is open.
  const storedSwitch = mappings.find(({ id }) => id === ownId)?.enabled;
  const follow = useEffectEvent((enabled: boolean) => change((newest) => withSwitch(newest, enabled)));
  useEffect(() => {
    if (!isSaving && storedSwitch !== undefined) follow(storedSwitch);
  }, [isSaving, storedSwitch]);
  return {
    isSaving,
    /** What closing now would lose. */
    hasUnsent: submitted ? differsFrom(submitted) : editor.isDirty || afterUpload !== null,
    save(followUp: FollowUp): void {
      if (isSaving) return;
      if (upload.busy) setAfterUpload({ followUp });
      else void send(followUp);
    },
  };
}
