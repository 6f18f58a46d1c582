import type { z } from 'zod';
import type { LivePlatform } from '../live/platforms.ts';
import type { credentialsSchema, loginSchema } from './account-schema.ts';

export type Credentials = z.output<typeof credentialsSchema>;
export type LoginInput = z.output<typeof loginSchema>;

export type AccountUser = {
  id: string;
  email: string;
  emailVerifiedAt?: string;
  role: string;
  roles: string[];
};

export type LiveIdentity = { platform: LivePlatform; handle: string };

export type GiftChange = {
  platformGiftId: string;
  logicalGiftId: string;
  name: string;
  imageUrl?: string;
  coinValue: number;
};

export type Account = {
  user: AccountUser;
  /** The first one is the primary. */
  liveIdentities: LiveIdentity[];
  giftSettings: {
    enabled: boolean;
    needsSetup: boolean;
    dismissedAt?: string;
    marketCode?: string;
    availableMarkets: { code: string; name: string; searchTerms?: string[] }[];
    catalogVersion: string;
  };
  giftCatalogChanges: { runId: string; added: GiftChange[]; removed: GiftChange[] } | null;
};
