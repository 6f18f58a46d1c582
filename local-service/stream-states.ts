import type { StoredAccount } from './accounts.ts';
import { bannerStreamState } from './banner-cards.ts';
import type { StreamLink, StreamPage } from './links.ts';
import { luckyStreamState } from './lucky-plays.ts';
import { muteWheelStreamState, overlayStreamState } from './overlay-pages.ts';
import type { Service } from './service.ts';
import type { StreamState } from './streams.ts';

export interface StreamSource {
  service: Service;
  account: StoredAccount;
  link: StreamLink;
}

type StateOf = (source: StreamSource, posted: StreamState) => StreamState;

/**
 * What a page is sent, worked out anew for every event: stored records, which a restart doesn't lose, and ages.
 * A page without a row is sent what was posted to it.
 */
const STREAM_STATES: Partial<Record<StreamPage, StateOf>> = {
  overlay: overlayStreamState,
  classic: ({ account, link }, posted) => ({
    ...posted,
    overlay: account.classicOverlays.find(({ id }) => id === link.target),
  }),
  'mute-wheel': muteWheelStreamState,
  banner: bannerStreamState,
  wheel: luckyStreamState,
  cards: luckyStreamState,
};

export const streamStateOf: StateOf = (source, posted) =>
  STREAM_STATES[source.link.page]?.(source, posted) ?? posted;
