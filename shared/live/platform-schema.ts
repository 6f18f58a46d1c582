import { z } from 'zod';
import { LIVE_PLATFORMS } from './platforms.ts';

// Apart from the platforms themselves: the window names them without needing to check any.
export const livePlatformSchema = z.enum(LIVE_PLATFORMS);
/** Older records carry no platform; they were all made for TikTok. */
export const platformOrTiktok = livePlatformSchema.catch('tiktok');
