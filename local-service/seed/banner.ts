/*
 * Gives the seeded account a banner for one game, which is also the active one, with a changed
 * text for one rule and another rule hidden, both looked up by rule id.
 */
import { DEFAULT_BANNER_STYLE, withBannerStyleV2 } from '#shared/banner/banner-style.ts';
import type { StoredBanner } from '../records.ts';

const GAME_ID = 'game-skyward-isles';

export const seededBanner = (): StoredBanner => ({
  id: 'banner-mira',
  activeGameId: GAME_ID,
  styleConfig: withBannerStyleV2(null, {
    ...DEFAULT_BANNER_STYLE,
    backgroundMotion: true,
    showCoinValue: true,
  }),
  games: [
    {
      gameId: GAME_ID,
      enabled: true,
      mappingOrder: [],
      mappingOverrides: {
        'rule-skyward-isles-10': { textOverride: 'Your own golem' },
        'rule-skyward-isles-12': { showOnBanner: false },
      },
    },
  ],
});
