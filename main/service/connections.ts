/**
 * Chromium opens no more connections to an origin: further requests wait there while their time limits run. Whoever may
 * send more at once keeps them back itself.
 */
export const CONNECTIONS_PER_ORIGIN = 6;
