import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { reasonOf } from '#launcher/data/error-words.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import type { KeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { markAccount } from '#launcher/data/sign-in.ts';
import { t } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { Problem, SoundDraft } from '../model/drafts.ts';
import { editsOf, isDirty } from '../model/drafts.ts';
import type { KeptRule } from './kept-drafts.ts';

interface Options<Draft, Stored> extends KeptRule<Draft> {
  kept: KeptDraft<KeptRule<Draft>>;
  rules: readonly Stored[];
  draftOf: (rule: Stored) => Draft;
  problemsOf: (draft: Draft) => Problem[];
  /** The service creates every rule switched on. */
  create: (draft: Draft) => Promise<{ id: string }>;
  update: (draft: Draft, change: { id: string; enabled?: boolean }) => Promise<unknown>;
  onClose: () => void;
}

/** What the parts of a sheet need of its editor. */
export interface RuleEditor<Draft extends SoundDraft = SoundDraft> {
  draft: Draft;
  set(patch: Partial<Draft> | Partial<SoundDraft>): void;
  /** Puts an upload's result into the field, unless another choice was made meanwhile. A save waits for it. */
  setWhenUploaded(field: keyof Draft, upload: Promise<string | undefined>): void;
  dirty: boolean;
  problems: Problem[];
  /** The problems, once a save was tried. */
  shown: Problem[];
  saving: boolean;
  error: string | null;
  submit(): Promise<void>;
}

/** The draft of one open sheet, and its saving. */
export function useRuleEditor<Draft extends SoundDraft, Stored extends { id: string }>(
  options: Options<Draft, Stored>,
): RuleEditor<Draft> {
  const { opened, kept, rules, draftOf, problemsOf, create, update, onClose } = options;
  const [{ draft, base }, setState] = useState({ draft: options.draft, base: opened });
  // Saves and uploads outlast renders, and the sheet itself.
  const newest = useRef({ draft, base });
  const uploads = useRef(new Set<Promise<boolean>>());
  const [tried, setTried] = useState(false);
  const [saving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isMounted = useIsMounted();

  function change(patch: Partial<Draft> | Partial<SoundDraft>, base = newest.current.base): void {
    newest.current = { draft: { ...newest.current.draft, ...patch }, base };
    setState(newest.current);
  }

  // The sheet may have opened before an earlier write was answered: fields that weren't edited follow the answer.
  const stored = rules.find(({ id }) => id === draft.id);
  const follow = useEffectEvent((rule: Stored) => {
    if (saving) return;
    const next = draftOf(rule);
    change({ ...next, ...editsOf(newest.current.draft, newest.current.base) }, next);
  });
  useEffect(() => stored && follow(stored), [stored]);

  function setWhenUploaded(field: keyof Draft, upload: Promise<string | undefined>): void {
    const before = newest.current.draft[field];
    const done = upload.then((value) => {
      uploads.current.delete(done);
      if (value && newest.current.draft[field] === before)
        change({ ...newest.current.draft, [field]: value });
      return Boolean(value);
    });
    uploads.current.add(done);
  }

  async function store(sent: Draft): Promise<Draft> {
    const { id, enabled } = sent;
    if (id) {
      await update(sent, enabled === newest.current.base.enabled ? { id } : { id, enabled });
      return sent;
    }
    const created = { ...sent, id: (await create(sent)).id };
    // From here on the rule exists, even if switching it off fails.
    change({ id: created.id }, { ...created, enabled: true });
    return enabled ? created : store(created);
  }

  async function save(): Promise<void> {
    const isSameAccount = markAccount();
    if (uploads.current.size && (await Promise.all(uploads.current)).includes(false)) return;
    if (!isSameAccount()) return;
    if (problemsOf(newest.current.draft).length) return setTried(true);
    const saved = await store(newest.current.draft);
    if (isDirty(newest.current.draft, saved)) change({}, saved);
    else if (isMounted()) onClose();
  }

  async function submit(): Promise<void> {
    setError(null);
    setSaving(true);
    await save().catch((failure: unknown) =>
      isMounted() ? setError(reasonOf(failure)) : notifyFailure(failure, t('Save failed')),
    );
    setSaving(false);
  }

  const problems = problemsOf(draft);
  const dirty = isDirty(draft, base);
  useKeptDraft(kept, { opened: base, draft }, dirty);
  return {
    ...{ draft, problems, saving, error, setWhenUploaded, submit },
    set: (patch) => change(patch),
    dirty,
    shown: tried ? problems : [],
  };
}
