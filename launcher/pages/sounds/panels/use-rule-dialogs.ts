import { useCallback, useState } from 'react';
import type { KeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { KeptRule } from '../editors/kept-drafts.ts';
import type { SoundDraft } from '../model/drafts.ts';
import type { Rule } from '../model/rules.ts';

/** A panel's open editor, and the rule whose deletion is being confirmed. */
export function useRuleDialogs<R extends Rule, Draft extends SoundDraft>(
  rules: readonly R[],
  draftOf: (rule: R) => Draft,
  kept: KeptDraft<KeptRule<Draft>>,
) {
  // Each opening has a key of its own, so that no draft is carried over to another rule.
  const [editor, setEditor] = useState<({ key: number; isStep: boolean } & KeptRule<Draft>) | null>(
    () => kept.current && { key: 0, isStep: false, ...kept.current },
  );
  const [deletingId, setDeletingId] = useState<string | null>(null);
  const open = (opened: Draft) =>
    setEditor((current) => ({
      key: (current?.key ?? 0) + 1,
      isStep: current !== null,
      opened,
      draft: opened,
    }));
  const onEdit = useStableCallback((rule: R) => open(draftOf(rule)));
  const onDelete = useCallback(({ id }: R) => setDeletingId(id), []);
  return {
    editor,
    /** The question ends with its rule. */
    deleting: rules.find(({ id }) => id === deletingId),
    open,
    ruleActions: { onEdit, onDelete },
    /** Closes what is open now: when a deletion is answered, another editor may be. */
    closeEditor: () => setEditor((present) => (present === editor ? null : present)),
    closeQuestion: () => setDeletingId(null),
  };
}

export type RuleDialogs = ReturnType<typeof useRuleDialogs>;
