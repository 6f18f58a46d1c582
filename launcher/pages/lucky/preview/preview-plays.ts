import type { Translate, TranslateCatalog } from '#launcher/kit/text.ts';
import { tGift } from '#launcher/kit/text.ts';
import type { LuckyItemInput } from '#shared/lucky/build-message.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_ON_STREAM_TEXT } from '#shared/lucky/on-stream-text.ts';
import { randomIntFrom } from '#shared/lucky/pick.ts';
import type { LuckyFireOn } from '#shared/lucky/play-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { candidatesOf, entryDisplayLabel, localOdds } from '../events/entries.ts';

const SAMPLE_VIEWER = 'nightowl';
const { spunBy, drawnBy, pickedCard } = LUCKY_ON_STREAM_TEXT;

export const previewItems = (
  entries: readonly LuckyEntry[],
  catalog: LuckyCatalog,
  tCatalog: TranslateCatalog,
): LuckyItemInput[] =>
  candidatesOf(entries, catalog).map(({ id, weight, entry, command }) => ({
    id,
    weight,
    label: entryDisplayLabel(entry, catalog, tCatalog),
    imageUrl: command?.bannerImageUrl,
    audioUploadId: entry.audioUploadId,
  }));

const wording = (kind: LuckyKind, title: string, name: string | null | undefined, t: Translate) => ({
  attribution: name ? t(kind === 'wheel' ? spunBy : drawnBy, { name }) : null,
  plateTitle: title.trim() || (kind === 'cards' ? t(pickedCard) : null),
});

interface TestPlay {
  kind: LuckyKind;
  gameId: string | undefined;
  style: LuckyStyle;
  fireOn: LuckyFireOn;
  entries: readonly LuckyItemInput[];
}

const withLocalOdds = ({ items }: LuckyPlayMessage, t: Translate) =>
  items.map((item) => ({ ...item, oddsLabel: localOdds(item.oddsLabel, t) }));

/** A play that only the preview shows. */
export function composeTestPlay(
  { gameId = 'preview', ...play }: TestPlay,
  t: Translate,
): LuckyPlayMessage | null {
  const { kind, style } = play;
  const randomInt = randomIntFrom(Math.random);
  const nickname = style.showAttribution ? SAMPLE_VIEWER : null;
  const composed = composeLuckyPlay({
    ...play,
    playId: `preview-${crypto.randomUUID()}`,
    profileGameId: gameId,
    randomInt,
    seed: randomInt(2 ** 32),
    strings: wording(kind, style.title, nickname, t),
    attribution: nickname ? { nickname, avatarUrl: null, source: 'gift', giftName: tGift('Rose') } : null,
  });
  return composed && { ...composed.message, items: withLocalOdds(composed.message, t) };
}

/** A play of the main process, in the interface's language. */
export function localizePlay(
  play: LuckyPlayMessage,
  items: readonly LuckyItemInput[],
  t: Translate,
): LuckyPlayMessage {
  const { kind, style, strings, localize } = play;
  const words = wording(kind, style.title, strings.attribution && play.attribution?.nickname, t);
  const ownLabel = (id: string) =>
    localize?.catalogItemIds.includes(id) && items.find((item) => item.id === id)?.label;
  return {
    ...play,
    localize: localize && {
      ...localize,
      catalogItemIds: localize.catalogItemIds.filter((id) => !ownLabel(id)),
    },
    items: withLocalOdds(play, t).map((item) => ({ ...item, label: ownLabel(item.id) || item.label })),
    strings: {
      ...strings,
      attribution: words.attribution ?? strings.attribution,
      plateTitle: words.plateTitle ?? strings.plateTitle,
    },
  };
}
