import { useState } from 'react';
import type { KeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { KeptRule } from '../editors/kept-drafts.ts';
import type { SoundDraft } from '../model/drafts.ts';
import type { Rule } from '../model/rules.ts';

/** A panel's open editor, and the rule whose deletion is being confirmed. */
export function useRuleDialogs<R extends Rule, Draft extends SoundDraft>(
  draftOf: (rule: R) => Draft,
  kept: KeptDraft<KeptRule<Draft>>,
) {
  // Each opening has a key of its own, so that no draft is carried over to another rule.
  const [editor, setEditor] = useState<({ key: number; isStep: boolean } & KeptRule<Draft>) | null>(
    () => kept.current && { key: 0, isStep: false, ...kept.current },
  );
  const [deleting, setDeleting] = useState<R | null>(null);
  const open = (opened: Draft) =>
    setEditor((current) => ({
      key: (current?.key ?? 0) + 1,
      isStep: current !== null,
      opened,
      draft: opened,
    }));
  const onEdit = useStableCallback((rule: R) => open(draftOf(rule)));
  return {
    editor,
    deleting,
    open,
    ruleActions: { onEdit, onDelete: setDeleting },
    closeEditor: () => setEditor(null),
    cancelDelete: () => setDeleting(null),
    /** Closes what is open now: when a deletion is answered, another editor may be. */
    closeAll(): void {
      setDeleting((present) => (present === deleting ? null : present));
      setEditor((present) => (present === editor ? null : present));
    },
  };
}

export type RuleDialogs = ReturnType<typeof useRuleDialogs>;
