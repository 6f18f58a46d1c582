/*
 * Works out the state that a stream page is sent, with the link's page choosing the function.
 * Records of the account and what was posted are the sources. For some pages the texts are then
 * marked by the syllables of the account's language.
 */
import { markCards, markPlay, markWheelFrame, markWheelStyle } from '#scenes/syllables/stage-texts.ts';
import { syllablesOf } from '#scenes/syllables/syllables.ts';
import type { BannerStreamState } from '#shared/banner/banner-overlay.ts';
import type { LuckyStreamState } from '#shared/lucky/stream-state.ts';
import { wordPlay } from '#shared/lucky/word-play.ts';
import type { StoredAccount } from './accounts.ts';
import { bannerStreamState } from './banner-cards.ts';
import type { StreamLink, StreamPage } from './links.ts';
import { luckyStreamState } from './lucky-plays.ts';
import { muteWheelStreamState, overlayStreamState } from './overlay-pages.ts';
import type { Service } from './service.ts';
import { streamWords } from './stream-words.ts';
import type { StreamState } from './streams.ts';

export interface StreamSource {
  service: Service;
  account: StoredAccount;
  link: StreamLink;
}

function luckyState(source: StreamSource, posted: StreamState): LuckyStreamState {
  const { play } = luckyStreamState(source, posted);
  // Without a play there is no message to put into words, and the page still gets a state.
  if (!play) return { play };
  const { language } = source.account;
  // The words come first, so that the marks are set in the text of the account's language. The
  // play's other fields, such as its age, stay as they are.
  const message = markPlay(wordPlay(play.message, streamWords(language)), syllablesOf(language));
  return { play: { ...play, message } };
}

function muteWheelState(source: StreamSource, posted: StreamState): StreamState {
  const { style, frame, ageMs } = muteWheelStreamState(source, posted);
  const mark = syllablesOf(source.account.language);
  // A missing style is passed on as it is, while the frame is marked either way.
  return { style: style && markWheelStyle(style, mark), frame: markWheelFrame(frame, mark), ageMs };
}

function bannerState(source: StreamSource): BannerStreamState {
  const { style, items } = bannerStreamState(source);
  return { style, items: markCards(items, syllablesOf(source.account.language)) };
}

type StateOf = (source: StreamSource, posted: StreamState) => StreamState;

/**
 * What a page is sent, worked out anew for every event: stored records, which a restart doesn't lose, and ages.
 * A page without a row is sent what was posted to it.
 */
const STREAM_STATES: Partial<Record<StreamPage, StateOf>> = {
  overlay: overlayStreamState,
  // The stored overlay comes last and so replaces a posted one, while posted goals and completed
  // ids pass through. If the link's overlay no longer exists, it is undefined and the page draws
  // no bars.
  classic: ({ account, link }, posted) => ({
    ...posted,
    overlay: account.classicOverlays.find(({ id }) => id === link.target),
  }),
  'mute-wheel': muteWheelState,
  banner: bannerState,
  wheel: luckyState,
  cards: luckyState,
};

/**
 * The posted state also stands in when a row's function returns null or undefined.
 */
export const streamStateOf: StateOf = (source, posted) =>
  STREAM_STATES[source.link.page]?.(source, posted) ?? posted;
