import type { TriggerType } from '#shared/rules/trigger-mapping.ts';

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
