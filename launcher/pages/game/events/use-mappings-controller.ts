import { useRef, useState } from 'react';
import {
  useCreateTriggerMapping,
  useDeleteTriggerMapping,
  useUpdateTriggerMapping,
} from '#launcher/data/mapping-changes.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { EventSection } from '../slots.ts';
import { useMappingDrag } from './use-mapping-drag.ts';
import type { TestOptions } from './use-mapping-tests.ts';
import { useMappingTests } from './use-mapping-tests.ts';

interface Options extends TestOptions {
  game: { id: string };
  platform: LivePlatform;
  visibleMappings: readonly TriggerMapping[];
}

type EditorTarget =
  | { mapping: TriggerMapping; section: EventSection }
  | { commandId: string | null; params: Record<string, string> | null };

/** What the editor shows: a stored gift event, or a new one. */
function useEditorTarget() {
  const [target, setTarget] = useState<EditorTarget | null>(null);
  const edited = target && 'mapping' in target ? target : null;
  const close = () => setTarget(null);
  return {
    editingMapping: edited?.mapping ?? null,
    editInitialSection: edited?.section ?? 'trigger',
    newMapping: target && 'params' in target ? target : null,
    openNewMapping: (commandId: string | null = null, params: Record<string, string> | null = null) =>
      setTarget({ commandId, params: params && { ...params } }),
    closeNewMapping: close,
    handleEditMapping: (mapping: TriggerMapping, section: EventSection) => setTarget({ mapping, section }),
    closeEditModal: close,
    closeEditorOf: (mappingId: string) =>
      setTarget((present) =>
        present && 'mapping' in present && present.mapping.id === mappingId ? null : present,
      ),
  };
}

const COPY_PAUSE_MS = 2000;

const COPIED = [
  'trigger',
  'giftId',
  'commandId',
  'commandParams',
  'keyboardKeys',
  'keyboardDurationMs',
  'audioUploadId',
  'volume',
  'priority',
  'likesRequired',
  'recurrence',
  'delayMs',
  'repeatSoundOnCombo',
  'chatCommand',
  'cooldownMs',
  'userCooldownMs',
  'subscribersOnly',
  'eventPool',
] as const satisfies (keyof TriggerMapping)[];
const copyOf = (mapping: TriggerMapping): Partial<TriggerMapping> =>
  Object.fromEntries(COPIED.map((field) => [field, mapping[field]]));

/** The list of gift events, and what can be done with it. */
export function useMappingsController(options: Options) {
  const { game, platform, visibleMappings, showActionError } = options;
  const t = useT();
  const gameId = game.id;
  const create = useCreateTriggerMapping();
  const update = useUpdateTriggerMapping();
  const remove = useDeleteTriggerMapping();
  const { closeEditorOf, ...editor } = useEditorTarget();
  const tests = useMappingTests(options);
  const drag = useMappingDrag({ visibleMappings, gameId, platform });
  const [addingMapping, setAdding] = useState(false);
  const copying = useRef({ isRunning: false, endedAt: Number.NEGATIVE_INFINITY });

  return {
    ...tests,
    ...editor,
    drag,
    addingMapping,

    async handleAddMapping() {
      setAdding(true);
      try {
        const trigger = platform === 'youtube' ? 'gift' : 'follower';
        editor.handleEditMapping(await create.mutateAsync({ gameId, platform, trigger }), 'trigger');
      } catch {
        showActionError(t('Failed to add mapping'));
      }
      setAdding(false);
    },

    handleToggleEnabled: ({ id, enabled }: TriggerMapping): Promise<unknown> =>
      update
        .mutateAsync({ id, gameId, enabled: !enabled })
        .catch(() => showActionError(t('Failed to toggle mapping'))),

    async handleDeleteMapping(id: string): Promise<void> {
      try {
        await remove.mutateAsync({ id, gameId });
        closeEditorOf(id);
      } catch {
        showActionError(t('Failed to delete mapping'));
      }
    },

    async handleDuplicateMapping(mapping: TriggerMapping): Promise<void> {
      const { isRunning, endedAt } = copying.current;
      // A double click wants one copy.
      if (isRunning || Date.now() - endedAt < COPY_PAUSE_MS) return;
      copying.current.isRunning = true;
      await create
        .mutateAsync({ ...copyOf(mapping), gameId, platform: mapping.platform ?? platform })
        .catch(() => showActionError(t('Failed to duplicate mapping')));
      copying.current = { isRunning: false, endedAt: Date.now() };
    },
  };
}
