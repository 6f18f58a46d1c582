import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';

/** Which part of a gift event the editor shows first. */
export type EventSection = 'trigger' | 'event' | 'audio';

export interface MappingWindowProps {
  game: CatalogGame;
  platform: LivePlatform;
  target:
    | { mode: 'edit'; mapping: TriggerMapping; section: EventSection }
    | { mode: 'new'; commandId: string | null; params: Record<string, string> | null };
  /** What Back and Next go through. */
  mappings: readonly TriggerMapping[];
  onNavigate: (mapping: TriggerMapping, section: EventSection) => void;
  /** A new gift event is stored, though the window may stay open for more. */
  onAdded: (mappingId: string) => void;
  /** Closes the window when it succeeds, and reports its failure. The focus goes to the neighbour. */
  onDelete: (mappingId: string, neighbourId?: string) => Promise<void>;
  onOpenBannerEditor: (cardId?: string) => void;
  onTestEvent: (commandId: string, params: string | null) => Promise<{ ok: boolean; message: string }>;
  onClose: () => void;
}
