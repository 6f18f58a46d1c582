import { RecentMap } from '../recent-map.ts';

/** Whoever follows again within this time sets off nothing. */
const FOLLOW_TTL_MS = 60 * 60_000;

export const newFirstTimes = () => new RecentMap<number>(FOLLOW_TTL_MS, Number.POSITIVE_INFINITY);
