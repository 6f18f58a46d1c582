/*
 * Puts syllable marks into the texts that stages show, so that long words can break. Each function
 * takes the marking function of a language and returns a copy, leaving the message, style or frame
 * it was given unchanged.
 */
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import type { MarkSyllables } from './syllables.ts';

// Marks count as characters, so they come last: a limited text would lose its end to them.

export const markCards = <Card extends { eventLabel: string }>(
  cards: readonly Card[],
  mark: MarkSyllables,
): Card[] => cards.map((card) => ({ ...card, eventLabel: mark(card.eventLabel) }));

/**
 * The attribution stays unmarked, since it can hold a viewer's name. A title that is absent or
 * empty is passed on as it is.
 */
export function markPlay(play: LuckyPlayMessage, mark: MarkSyllables): LuckyPlayMessage {
  const { plateTitle } = play.strings;
  return {
    ...play,
    items: play.items.map((item) => ({ ...item, label: mark(item.label) })),
    strings: { ...play.strings, plateTitle: plateTitle && mark(plateTitle) },
  };
}

export function markWheelStyle(style: MuteWheelStyle, mark: MarkSyllables): MuteWheelStyle {
  const texts = Object.entries(style.text).map(([part, text]) => [part, mark(text)]);
  return { ...style, text: Object.fromEntries(texts) };
}

export function markWheelFrame(
  frame: MuteWheelLiveFrame | null,
  mark: MarkSyllables,
): MuteWheelLiveFrame | null {
  // Only a spin has segments to mark; without one the same object, or null, goes back.
  if (!frame?.spin) return frame;
  const segments = frame.spin.segments.map((segment) => ({ ...segment, label: mark(segment.label) }));
  return { ...frame, spin: { ...frame.spin, segments } };
}
