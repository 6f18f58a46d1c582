/*
 * A dialog that adds a lucky trigger, or edits one when `edited` is given. The picker in the frame
 * and the play settings below it write to one draft, which `save` turns into a request through
 * `triggerInput`. The dialog closes itself only once that request succeeds, so a refused save
 * leaves the draft on screen. A changed draft is also handed to the kept-draft store, from which a
 * later opening for the same place can resume.
 */
import { useMemo, useState } from 'react';
import { useCreateLuckyTrigger, useUpdateLuckyTrigger } from '#launcher/data/lucky-editing.ts';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { SecondsField } from '#launcher/features/pickers/triggers/trigger-fields.tsx';
import { TriggerFrame } from '#launcher/features/pickers/triggers/trigger-frame.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LUCKY_TRIGGER_BOUNDS as BOUNDS } from '#shared/lucky/bounds.ts';
import type { LuckyTrigger } from '#shared/lucky/live-config.ts';
import type { Place } from '../kept-drafts.ts';
import { keptFor, keptTrigger } from '../kept-drafts.ts';
import { SheetError } from '../lucky-sheet.tsx';
import { Warning } from '../warning.tsx';
import type { TriggerDraft } from './trigger-rules.ts';
import { draftOf, giftIdOf, sameBinding, triggerInput, withPicked } from './trigger-rules.ts';
import { MIN_VALUE_WORDS } from './trigger-words.ts';

/**
 * The like counts offered by the picker. `triggerInput` still passes the chosen count through the
 * shared bounds before it is sent.
 */
const LUCKY_LIKE_OPTIONS = [15, 30, 45, 60, 75, 90, 100, 150, 200, 300, 500, 1000];

interface Props {
  place: Place;
  platform: LivePlatform;
  /** None for a new trigger. */
  edited: LuckyTrigger | undefined;
  /** This kind's triggers on the platform. */
  triggers: readonly LuckyTrigger[];
  /** The other kind, with its enabled triggers on the platform. */
  other: { name: string; triggers: readonly LuckyTrigger[] };
  onClose: () => void;
}

/**
 * The two warnings in the body only inform. `save` checks neither, so a trigger that shares its
 * event with another can still be stored.
 */
export function LuckyTriggerModal({ place, platform, edited, triggers, other, onClose }: Props) {
  const { kind } = place;
  const t = useT();
  const create = useCreateLuckyTrigger();
  const update = useUpdateLuckyTrigger();
  // Held in state to stay the same object for as long as the dialog is open. For an edited trigger
  // `draftOf` builds a new object on each call, so computing this during render would make the
  // draft look changed every time.
  const [opened] = useState(() => draftOf(edited));
  // A draft kept for this place wins over a fresh one. Without one, the draft starts as the very
  // object in `opened`, which is what marks it as untouched.
  const [draft, setDraft] = useState(() => keptFor(keptTrigger, place)?.draft ?? opened);
  // "Changed" is decided by identity, not by content: a value altered and then put back still
  // counts, as does a restored draft from its first render. `edited` is stored along with the
  // draft because the triggers panel reads it to reopen the dialog on the right trigger.
  useKeptDraft(keptTrigger, { ...place, edited, draft }, draft !== opened);
  const [lacksCommand, setLacksCommand] = useState(false);
  // Gifts taken by the other triggers of this kind. The edited trigger is skipped so that its own
  // gift isn't reported as used, and `|| []` makes `flatMap` drop triggers without a gift. While
  // editing the rose trigger in a list of rose, lion and Any Gift, the set holds just lion.
  const usedGiftIds = useMemo(
    () => new Set(triggers.flatMap((trigger) => (trigger.id !== edited?.id && giftIdOf(trigger)) || [])),
    [triggers, edited],
  );
  const isSaving = create.isPending || update.isPending;

  // A chat command of nothing but spaces counts as missing: the error appears in the footer and no
  // request goes out.
  function save(): void {
    if (draft.trigger === 'chat_command' && !draft.chatCommand.trim()) return setLacksCommand(true);
    const input = triggerInput(draft, platform, edited);
    if (edited) update.mutate({ kind, triggerId: edited.id, patch: input }, { onSuccess: onClose });
    else create.mutate({ kind, trigger: input }, { onSuccess: onClose });
  }

  return (
    <TriggerFrame
      title={edited ? t('Edit trigger') : t('Add trigger')}
      picker={{
        platform,
        value: draft,
        usedGiftIds,
        usedGiftLabel: t('Already a trigger'),
        likeOptions: LUCKY_LIKE_OPTIONS,
        cooldowns: 'none',
        // Goes through `withPicked` and not a plain merge, since a new trigger type must also
        // bring its default cooldowns. Any pick clears the command error, and the next save checks
        // again.
        onChange(picked) {
          setDraft((before) => withPicked(before, picked));
          setLacksCommand(false);
        },
      }}
      onClose={onClose}
      footer={
        <>
          {lacksCommand && <SheetError>{t('Please enter a chat command (e.g. !jump).')}</SheetError>}
          <Button onClick={onClose}>{t('Cancel')}</Button>
          <Button look="primary" busy={isSaving} disabled={isSaving} onClick={singlePress(save)}>
            {isSaving ? t('Saving…') : t('Save')}
          </Button>
        </>
      }
    >
      <h3>{t('Play settings')}</h3>
      {other.triggers.some((trigger) => sameBinding(trigger, draft)) && (
        <Warning text={t('{kind} uses this trigger too: one event plays both.', { kind: other.name })} />
      )}
      {draft.giftId && usedGiftIds.has(draft.giftId) && (
        <Warning text={t('This gift already has a trigger here.')} />
      )}
      <PlaySettings
        draft={draft}
        platform={platform}
        onChange={(patch) => setDraft((before) => ({ ...before, ...patch }))}
      />
    </TriggerFrame>
  );
}

interface SettingsProps {
  draft: TriggerDraft;
  platform: LivePlatform;
  onChange: (patch: Partial<TriggerDraft>) => void;
}

/**
 * The minimum value is offered only while no particular gift is chosen, and the gift count only
 * for gift triggers. Hidden fields keep their values in the draft, and `triggerInput` sends them
 * for every type.
 */
function PlaySettings({ draft, platform, onChange }: SettingsProps) {
  const t = useT();
  const { unit, hint } = MIN_VALUE_WORDS[platform];
  const isGift = draft.trigger === 'gift';
  // Builds the stepper's props from one name that is a key of both the bounds and the draft, so a
  // field can't be paired with another field's range.
  const number = (name: 'unitsPerPlay' | 'minUnitValue') => ({
    min: BOUNDS[name].min,
    max: BOUNDS[name].max,
    value: draft[name],
    onChange: (value: number) => onChange({ [name]: value }),
    // An emptied field falls back to its default, so the draft always holds a number here.
    onEmpty: () => onChange({ [name]: BOUNDS[name].default }),
  });
  return (
    <>
      {isGift && (
        <Field
          label={t('Gifts per play')}
          hint={t('1 means every gift plays once, so a 10x combo plays 10 times in turn.')}
        >
          <Stepper {...number('unitsPerPlay')} />
        </Field>
      )}
      {isGift && !draft.giftId && (
        <Field label={t('Minimum gift value ({unit})', { unit: t(unit) })} hint={t(hint)}>
          <Stepper {...number('minUnitValue')} decimals={2} />
        </Field>
      )}
      <SecondsField
        label={t('Cooldown (seconds)')}
        hint={t('After a play from this trigger, nobody can start another until it passes.')}
        ms={draft.cooldownMs}
        maxMs={BOUNDS.cooldownMs.max}
        onChange={(cooldownMs) => onChange({ cooldownMs })}
      />
      <SecondsField
        label={t('Per-viewer cooldown (seconds)')}
        hint={t('How long the same viewer waits before their next play.')}
        ms={draft.userCooldownMs}
        maxMs={BOUNDS.userCooldownMs.max}
        onChange={(userCooldownMs) => onChange({ userCooldownMs })}
      />
    </>
  );
}
