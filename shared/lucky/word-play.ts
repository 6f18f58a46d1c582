/*
 * Rewords a play message into a copy and leaves the given one as it was. The attribution and the
 * up-next line are built again from the nickname and the names in the message, not from their
 * finished English text.
 */
import type { StreamWords } from '../stream-words.ts';
import { localOdds } from './odds.ts';
import { LUCKY_ON_STREAM_TEXT, luckyUpNextNames } from './on-stream-text.ts';
import type { LuckyPlayMessage } from './play-message.ts';

/**
 * The English texts themselves are handed to `t` as keys.
 */
const { spunBy, drawnBy, pickedCard, nextUp } = LUCKY_ON_STREAM_TEXT;

/** A play comes with English texts. Here it gets the streamer's language; what the streamer wrote stays. */
export function wordPlay(
  play: LuckyPlayMessage,
  { t, tCatalog }: Pick<StreamWords, 't' | 'tCatalog'>,
): LuckyPlayMessage {
  // The copy's `catalogItemIds` is emptied, so a second pass doesn't look up labels that are
  // already translated.
  const { kind, style, items, strings, attribution, localize } = play;
  // Needs both the text and the person. A null text stays null, even when the attribution data is
  // there.
  const by = strings.attribution && attribution;
  return {
    ...play,
    items: items.map((item) => ({
      ...item,
      label: localize?.catalogItemIds.includes(item.id) ? tCatalog(item.label) : item.label,
      oddsLabel: localOdds(item.oddsLabel, t),
    })),
    strings: {
      attribution: by ? t(kind === 'wheel' ? spunBy : drawnBy, { name: by.nickname }) : strings.attribution,
      plateTitle: strings.plateTitle && !style.title ? t(pickedCard) : strings.plateTitle,
      upNext: strings.upNext && localize ? t(nextUp, { names: luckyUpNextNames(localize) }) : strings.upNext,
    },
    localize: localize && { ...localize, catalogItemIds: [] },
  };
}
