import { useState } from 'react';
import { useSoundOverlapSettings } from '#launcher/data/effects.ts';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import { normalizeParams } from '#launcher/features/pickers/commands/command-params.ts';
import { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { AudioUpload, GameCommand, Gift } from '#shared/games/catalogue.ts';
import { commandPace } from '#shared/games/engines.ts';
import { useBannerValues } from './banner/use-banner-values.ts';
import { poolPatch, startPool } from './draft/event-pool-drafts.ts';
import type { MappingDraft } from './draft/mapping-drafts.ts';
import { buildMappingPayload, changedKeys } from './draft/mapping-drafts.ts';
import { keptGiftEvent } from './kept-draft.ts';
import type { MappingWindowProps } from './props.ts';
import type { Pane, Session } from './session.ts';
import { edited, keyOf, startSession } from './session.ts';
import type { PayloadKey } from './unsaved-changes.ts';
import { changeLabels, listedKeys } from './unsaved-changes.ts';
import { chordText, useOtherRules } from './use-other-rules.ts';

const DEFAULT_PRIORITY = 50;
/** Of these the banner card's label is made. */
const EVENT_KEYS: readonly PayloadKey[] = ['commandId', 'keyboardKeys', 'eventPool'];

export interface EditorProps extends MappingWindowProps {
  commands: readonly GameCommand[];
  gifts: readonly Gift[];
  sounds: readonly AudioUpload[];
}

/** The draft of one gift event, what follows from it, and the ways to edit it. */
export function useEditor({
  game,
  platform,
  target,
  mappings,
  commands,
  gifts,
  sounds,
  onTestEvent,
}: EditorProps) {
  const t = useT();
  const tCatalog = useTCatalog();
  const overlap = useSoundOverlapSettings().data;
  const hasRandomEvents = useFeatureFlag('mappings.random-events');
  const isKeyboard = game.engine === 'keyboard';
  const context = {
    commands,
    isKeyboard,
    minLikes: commandPace(game.engine).minLikes,
    priorityDefault: overlap?.priority_default ?? DEFAULT_PRIORITY,
  };

  const [held, setSession] = useState(() => {
    const kept = keptGiftEvent.current?.session;
    return kept?.key === keyOf(target) ? kept : startSession(target, context);
  });
  const session = held.key === keyOf(target) ? held : startSession(target, context);
  if (session !== held) setSession(session);
  const { draft, baseline } = session;
  /** Bound to this render's gift event, so that work which ends later never lands in another. */
  const change = (next: (newest: Session) => Session) =>
    setSession((newest) => (newest.key === session.key ? next(newest) : newest));
  const update = (patch: Partial<MappingDraft>) => change((newest) => edited(newest, patch));
  const showPane = (pane: Pane) => change((newest) => ({ ...newest, pane }));
  /** A sound that the streamer has chosen meanwhile stays. */
  const replaceSound = (from: string | null, to: string | null) =>
    change((newest) =>
      newest.draft.audioUploadId === from ? edited(newest, { audioUploadId: to }) : newest,
    );
  const upload = useSoundUpload({ onUploaded: ({ id }) => replaceSound(draft.audioUploadId, id) });

  const ownId = target.mode === 'edit' ? target.mapping.id : session.savedId;
  const isNew = ownId === null;
  const gift = draft.trigger === 'gift' ? gifts.find(({ id }) => id === draft.giftId) : undefined;
  const enabledCommand = (id: string | null) =>
    commands.find((command) => command.id === id && command.enabled);
  // The live draw leaves a pool's disabled commands out, so the first enabled one names it.
  const command = [draft, ...(draft.pool?.events ?? [])]
    .map(({ commandId }) => enabledCommand(commandId))
    .find(Boolean);
  const isRandom = !isKeyboard && (draft.pool?.events.length ?? 0) >= 2;
  const eventName = isRandom ? t('Random event') : command && commandName(command, tCatalog);
  const eventLabel = (isKeyboard ? chordText(draft.keyboardKeys) : eventName) || null;

  const payload = buildMappingPayload(draft, context);
  const changed = changedKeys(payload, buildMappingPayload(baseline, context));
  const banner = useBannerValues({
    gameId: game.id,
    mappings,
    session,
    ownId,
    gift,
    command: isRandom ? undefined : command,
    isKeyboard,
    eventLabel,
    isEventChanged: changed.some((key) => EVENT_KEYS.includes(key)),
  });
  const listed = isNew ? [] : listedKeys(changed, payload, command);

  return {
    ...useOtherRules({ mappings, ownId, gifts, commands }),
    session,
    context,
    ownId,
    isNew,
    gift,
    command,
    sound: sounds.find(({ id }) => id === draft.audioUploadId),
    eventLabel,
    banner,
    upload,
    priorityMode: overlap?.mode === 'priority',
    editedKeys: listed,
    changeLabels: isNew ? [] : changeLabels(listed, banner.patch, platform, t),
    isDirty: changed.length > 0 || banner.patch !== null || (isNew && session.giftChosen),
    isTriggerReady: draft.trigger !== 'gift' || session.giftChosen,
    isEventReady: Boolean(draft.audioUploadId || (isKeyboard ? draft.keyboardKeys.length : draft.commandId)),

    change,
    update,
    showPane,
    replaceSound,
    editBanner: (patch: Partial<Pick<Session, 'bannerName' | 'bannerShow'>>) =>
      change((newest) => ({ ...newest, ...patch, bannerError: '' })),
    pickGift(giftId: string | null) {
      const leadsOn = isNew && giftId && !session.giftChosen && !draft.commandId && !isKeyboard;
      change((newest) => ({
        ...edited(newest, { giftId }),
        giftChosen: true,
        ...(leadsOn && { pane: 'event' }),
      }));
    },
    testEvent: (commandId: string, params: CommandValues) =>
      onTestEvent(commandId, normalizeParams(commandId, params, commands)),
    makeRandom:
      hasRandomEvents && !isKeyboard
        ? () => change((newest) => ({ ...edited(newest, poolPatch(startPool(newest.draft))), pane: 'event' }))
        : undefined,
  };
}

export type Editor = ReturnType<typeof useEditor>;
