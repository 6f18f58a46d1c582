/*
 * Holds the state and the actions behind the list of gift events: add, switch, delete, copy and
 * test, and which event the editor shows. Requests go through the mutation hooks, and one that
 * fails is reported to the streamer, so callers needn't catch it. Adding ends with the editor open
 * on the new event. Deleting closes the editor if it showed that event, and then asks the list to
 * show a neighbour.
 */
import { useRef, useState } from 'react';
import {
  useCreateTriggerMapping,
  useDeleteTriggerMapping,
  useSwitchTriggerMapping,
} from '#launcher/data/mapping-changes.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import type { WantedRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { keptGiftEvent } from '../gift-event-editor/kept-draft.ts';
import type { EventSection } from '../gift-event-editor/props.ts';
import type { TestOptions } from './use-mapping-tests.ts';
import { useMappingTests } from './use-mapping-tests.ts';

interface Options extends TestOptions {
  game: { id: string };
  platform: LivePlatform;
}

/**
 * Exactly one shape at a time, so a stored event and a new one can't be open together. The code
 * tells them apart by whether `mapping` or `params` is present.
 */
type EditorTarget =
  | { mapping: TriggerMapping; section: EventSection }
  | { commandId: string | null; params: Record<string, string> | null };

/** What the editor shows: a stored gift event, or a new one. */
function useEditorTarget(gameId: string) {
  // Runs once, on mount: a draft kept from this game opens again, and another game's is ignored.
  const [target, setTarget] = useState<EditorTarget | null>(() => {
    const kept = keptGiftEvent.current;
    return kept?.game.id === gameId ? kept.target : null;
  });
  const edited = target && 'mapping' in target ? target : null;
  const close = () => setTarget(null);
  return {
    editingMapping: edited?.mapping ?? null,
    editInitialSection: edited?.section ?? 'trigger',
    newMapping: target && 'params' in target ? target : null,
    // The parameters are copied, so edits don't reach the caller's object.
    openNewMapping: (commandId: string | null = null, params: Record<string, string> | null = null) =>
      setTarget({ commandId, params: params && { ...params } }),
    closeNewMapping: close,
    handleEditMapping: (mapping: TriggerMapping, section: EventSection) => setTarget({ mapping, section }),
    closeEditModal: close,
    /** Returns whether it was open. */
    closeEditorOf: useStableCallback((mappingId: string): boolean => {
      // The caller asks after its deletion has gone through, so this has to compare with the
      // editor as it is then, not as it was at the click.
      const isOpen = edited?.mapping.id === mappingId;
      if (isOpen) close();
      return isOpen;
    }),
  };
}

/**
 * Counted from the end of the last copy, not from the click.
 */
const COPY_COOLDOWN_MS = 2000;

/** What a copy takes over. It is new, so the service switches it on. */
const IS_COPIED: Record<Exclude<keyof TriggerMapping, 'id' | 'gameId' | 'platform'>, boolean> = {
  trigger: true,
  giftId: true,
  commandId: true,
  commandParams: true,
  keyboardKeys: true,
  keyboardDurationMs: true,
  audioUploadId: true,
  volume: true,
  priority: true,
  likesRequired: true,
  recurrence: true,
  delayMs: true,
  repeatSoundOnCombo: true,
  chatCommand: true,
  cooldownMs: true,
  userCooldownMs: true,
  subscribersOnly: true,
  eventPool: true,
  enabled: false,
};
/**
 * Fields that are false or absent in the table drop out. That covers `enabled`, but also `id`,
 * `gameId` and `platform`, which the table's type leaves out; the caller sets the last two itself.
 */
const copyOf = (mapping: TriggerMapping): Partial<TriggerMapping> =>
  Object.fromEntries(Object.entries(mapping).filter(([field]) => Reflect.get(IS_COPIED, field)));

/** The actions on gift events, and the editor's state. */
export function useMappingsController(options: Options) {
  const { game, platform } = options;
  const t = useT();
  const gameId = game.id;
  const create = useCreateTriggerMapping();
  const toggle = useSwitchTriggerMapping();
  const remove = useDeleteTriggerMapping();
  const { closeEditorOf, ...editor } = useEditorTarget(gameId);
  const tests = useMappingTests(options);
  const [addingMapping, setAdding] = useState(false);
  const [wantedRows, showRows] = useState<WantedRows | null>(null);
  // A ref, since two clicks can come before a render. The infinite past lets the first copy
  // through: now minus that is never below the cooldown.
  const copying = useRef({ isRunning: false, endedAt: Number.NEGATIVE_INFINITY });

  return {
    ...tests,
    ...editor,
    addingMapping,
    wantedRows,
    showRows,
    // A new set each time, so asking for the same row twice still counts as a change.
    showRow: (id: string) => showRows({ ids: new Set([id]) }),

    async handleAddMapping() {
      setAdding(true);
      try {
        // The new event has a trigger and nothing else, which is why the editor opens on that
        // section.
        const trigger = platform === 'youtube' ? 'gift' : 'follower';
        editor.handleEditMapping(await create.mutateAsync({ gameId, platform, trigger }), 'trigger');
      } catch (error) {
        notifyFailure(error, t('Failed to add mapping'));
      }
      // Reached after a failure too, as the error is caught above.
      setAdding(false);
    },

    handleToggleEnabled: ({ id, enabled }: TriggerMapping): Promise<unknown> =>
      toggle
        .mutateAsync({ id, gameId, enabled: !enabled })
        .catch((error) => notifyFailure(error, t('Failed to toggle mapping'))),

    async handleDeleteMapping(id: string, neighbourId?: string): Promise<void> {
      try {
        // The editor closes after the service has agreed, so a failed deletion leaves it open with
        // its contents.
        await remove.mutateAsync({ id, gameId });
        // Whoever has left the editor meanwhile keeps the focus.
        if (closeEditorOf(id) && neighbourId) showRows({ ids: new Set([neighbourId]), takesFocus: true });
      } catch (error) {
        notifyFailure(error, t('Failed to delete mapping'));
      }
    },

    /** Resolves to the copy, or to null when none was made. */
    async handleDuplicateMapping(mapping: TriggerMapping): Promise<TriggerMapping | null> {
      const { isRunning, endedAt } = copying.current;
      // A double click makes one copy.
      if (isRunning || Date.now() - endedAt < COPY_COOLDOWN_MS) return null;
      // Set before the request starts, so that a second click meets it at once.
      copying.current.isRunning = true;
      try {
        return await create.mutateAsync({
          ...copyOf(mapping),
          gameId,
          platform: mapping.platform ?? platform,
        });
      } catch (error) {
        notifyFailure(error, t('Failed to duplicate mapping'));
        return null;
      } finally {
        // Failures start the cooldown as well. A copy that ends at 5000 ms blocks others until
        // 7000 ms.
        copying.current = { isRunning: false, endedAt: Date.now() };
      }
    },
  };
}
