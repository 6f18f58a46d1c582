/** Gifts that left the catalogue while rules of one page still use them. */
export type GiftNotice = {
  /** Null: there is nothing to tell. */
  runId: string | null;
  items: {
    mappingId: string;
    name: string;
    imageUrl?: string;
    coinValue: number;
    reason: 'campaign_ended' | 'removed';
  }[];
};

export type GiftNoticeScope = 'soundboard' | 'jumpscare' | 'webhooks' | `game:${string}`;

const SCOPE = /^(soundboard|jumpscare|webhooks|game:[A-Za-z0-9][A-Za-z0-9._-]{0,127})$/;

export const isGiftNoticeScope = (value: unknown): value is GiftNoticeScope =>
  typeof value === 'string' && SCOPE.test(value);
