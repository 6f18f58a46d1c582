/*
 * Keeps track of which gift event is being edited: an existing mapping, opened at a given section,
 * or a new one that may start with a command and its parameters. The two are separate states, but
 * opening either clears the other, so at most one is set after each opening.
 */
import { useState } from 'react';
import type { AudioUpload, CatalogGame, GameCommand } from '#shared/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import type { SendGameCommand } from '../controller/use-command-tester.ts';
import type { EventSection } from '../slots.ts';
import type { KeyboardSettings } from './use-keyboard-settings.ts';

interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
  platform: LivePlatform;
  visibleMappings: readonly TriggerMapping[];
  commandsById: ReadonlyMap<string, GameCommand>;
  audioUploadsById: ReadonlyMap<string, AudioUpload>;
  isKeyboard: boolean;
  keyboard: KeyboardSettings;
  sendGameCommand: SendGameCommand;
  showActionError: (message: string) => void;
}

/**
 * Both fields may be null in an open, blank event; that differs from newMapping itself being null,
 * which means that none is being made.
 */
type NewMapping = { commandId: string | null; params: Record<string, string> | null };

/** The list of gift events, and what can be done with it. */
export function useMappingsController(_options: Options) {
  // Mapping and section share one state, so they change together. When it is null, the section
  // reads as "trigger".
  const [editing, setEditing] = useState<{ mapping: TriggerMapping; section: EventSection } | null>(null);
  const [newMapping, setNewMapping] = useState<NewMapping | null>(null);
  return {
    editingMapping: editing?.mapping ?? null,
    editInitialSection: editing?.section ?? 'trigger',
    newMapping,
    openNewMapping(commandId: string | null = null, params: Record<string, string> | null = null) {
      setEditing(null);
      setNewMapping({ commandId, params });
    },
    closeNewMapping: () => setNewMapping(null),
    handleEditMapping(mapping: TriggerMapping, section: EventSection) {
      setNewMapping(null);
      setEditing({ mapping, section });
    },
    closeEditModal: () => setEditing(null),
    handleDeleteMapping: async (_mappingId: string): Promise<void> => {},
    handleTestCommand: async (_commandId: string, _params: string | null) => ({ ok: false, message: '' }),
  };
}
