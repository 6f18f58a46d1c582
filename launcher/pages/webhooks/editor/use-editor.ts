/*
 * Holds the state of one open webhook editor and runs its saves and tests. Every change goes
 * through change, which updates the latest ref before the React state, so that code resuming after
 * an await sees edits made meanwhile. save and test each work on the draft as it was when they
 * started, check it first and stop at a problem, moving focus to its field. Their results are
 * merged into whatever the state has become by then.
 */
import { useId, useRef, useState } from 'react';
import { reasonOf } from '#launcher/data/error-words.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { DraftProblem, WebhookDraft } from '../model/draft.ts';
import { checkAddress, checkDraft, sameDraft } from '../model/draft.ts';
import type { WebhookTestOutcome } from '../request/outcome.ts';
import { outcomeFor, setTestOutcome, useTestOutcomes } from '../request/outcome.ts';
import { keptWebhook } from './kept-draft.ts';

export interface EditorOptions {
  /** Null for a new webhook. */
  mapping: WebhookMapping | null;
  /**
   * The baseline for unsaved changes. It stays the baseline when draft is given too, so a restored
   * draft that differs from it opens as dirty.
   */
  initial: WebhookDraft;
  /** What an expired sign-in has interrupted. */
  draft?: WebhookDraft;
  /** `form` names this editor, so that another try makes no second webhook. */
  onSave: (stored: WebhookMapping | null, draft: WebhookDraft, form: string) => Promise<WebhookMapping>;
  onTest: (draft: WebhookDraft) => Promise<WebhookTestOutcome>;
  onClose: () => void;
}

export type Editor = ReturnType<typeof useEditor>;

export function useEditor(options: EditorOptions, focusField: (field: DraftProblem['field']) => void) {
  const { mapping, initial, onSave, onTest, onClose } = options;
  const t = useT();
  const form = useId();
  const isMounted = useIsMounted();
  const recorded = useTestOutcomes();
  const [state, setState] = useState(() => ({
    draft: options.draft ?? initial,
    stored: mapping,
    /** The draft as it was opened, or last saved. */
    clean: initial,
    problem: null as DraftProblem | null,
    saveError: null as string | null,
    tested: null as WebhookTestOutcome | null,
    saving: false,
    testing: false,
  }));
  // Answers arrive after later edits, and even after the editor has closed.
  const latest = useRef(state);
  // Writing the ref first lets several changes in one tick build on each other, where merging into
  // the rendered state would lose all but the last.
  function change(next: Partial<typeof state>): void {
    latest.current = { ...latest.current, ...next };
    setState(latest.current);
  }

  function set(fields: Partial<WebhookDraft>): void {
    const { draft, problem } = latest.current;
    // A problem lasts until its own field or the trigger is edited. A complaint about chatCommand
    // survives a new url, but goes with a new chatCommand or trigger.
    const stands = problem && !(problem.field in fields) && !('trigger' in fields);
    change({ draft: { ...draft, ...fields }, problem: stands ? problem : null });
  }

  // Passing null clears an earlier problem, so a check that succeeds also tidies up.
  function passes(problem: DraftProblem | null): boolean {
    change({ problem });
    if (problem) focusField(problem.field);
    return !problem;
  }

  /** The row shows the editor's outcome once the tested request is the stored one. */
  function handOnOutcome(): void {
    const { stored, tested } = latest.current;
    if (stored && outcomeFor(stored, tested)) setTestOutcome(stored.id, tested);
  }

  async function save(): Promise<void> {
    // Read from the ref, so a second press before the next render already sees saving and stops.
    const { draft, stored, saving } = latest.current;
    if (saving) return;
    change({ saveError: null });
    if (!passes(checkDraft(draft))) return;
    change({ saving: true });
    try {
      // clean becomes the draft that was sent, not the current one, so anything typed during the
      // save still counts as unsaved.
      change({ stored: await onSave(stored, draft, form), clean: draft, saving: false });
      handOnOutcome();
      // Edits made while the save ran keep the editor open, as closing would drop them.
      if (isMounted() && sameDraft(latest.current.draft, draft)) onClose();
    } catch (error) {
      change({ saveError: reasonOf(error), saving: false });
      // With the editor closed nobody can see saveError, so a toast carries the news instead.
      if (!isMounted()) notifyFailure(error, t("Couldn't save"));
    }
  }

  async function test(): Promise<void> {
    const { draft, testing } = latest.current;
    // Checks only the address, so a webhook that isn't ready to be saved can still be tested.
    if (testing || !passes(checkAddress(draft.url))) return;
    change({ testing: true });
    change({ tested: await onTest(draft), testing: false });
    handOnOutcome();
  }

  const { draft, stored, clean, tested, ...progress } = state;
  const dirty = !sameDraft(draft, clean);
  // Pairs the draft with stored, not with the mapping first passed in, so after a first save it
  // belongs to the webhook just created.
  useKeptDraft(keptWebhook, { mapping: stored, initial: clean, draft }, dirty);
  // Both candidates are matched against the current draft, and a test from this editor goes before
  // the recorded one.
  return {
    ...progress,
    draft,
    stored,
    dirty,
    outcome: outcomeFor(draft, tested) ?? outcomeFor(draft, stored && recorded.get(stored.id)),
    set,
    save,
    test,
  };
}
