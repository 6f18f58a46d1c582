/*
 * Holds the value that the trigger picker edits, the patch function its fields share, and the like
 * counts offered when the caller gives none.
 */
import type { TriggerType } from '#shared/rules/trigger-mapping.ts';

export const LIKE_PRESETS = [15, 30, 45, 60, 75, 90, 105, 120, 150, 300] as const;

export interface TriggerPickerValue {
  trigger: TriggerType;
  /** Null: any gift. */
  giftId: string | null;
  likesRequired: number;
  chatCommand: string;
  subscribersOnly: boolean;
  cooldownMs: number;
  userCooldownMs: number;
}

export interface TriggerFieldsProps {
  value: TriggerPickerValue;
  update: (patch: Partial<TriggerPickerValue>) => void;
}
