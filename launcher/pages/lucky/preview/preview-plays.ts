/*
 * Turns stored events into the items a wheel or card play draws from, and composes a play from
 * such items inside the launcher. The items come from the candidates that the catalogue leaves
 * over, with their labels already translated. `composeTestPlay` then picks with `Math.random` and
 * hands back just the message, ready to be mounted on a stage.
 */
import type { TranslateCatalog } from '#launcher/kit/text.ts';
import { tGift } from '#launcher/kit/text.ts';
import type { LuckyItemInput } from '#shared/lucky/build-message.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { luckyText } from '#shared/lucky/on-stream-text.ts';
import { randomIntFrom } from '#shared/lucky/pick.ts';
import type { LuckyFireOn } from '#shared/lucky/play-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { candidatesOf, entryDisplayLabel } from '../events/entries.ts';

const SAMPLE_VIEWER = 'nightowl';

/**
 * Entries that `candidatesOf` leaves out are missing here too, so the result can be empty although
 * entries exist. A candidate without a command gets no banner image.
 */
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

interface TestPlay {
  kind: LuckyKind;
  gameId: string | undefined;
  style: LuckyStyle;
  fireOn: LuckyFireOn;
  entries: readonly LuckyItemInput[];
}

/** A play that only the preview shows. */
export function composeTestPlay({ gameId = 'preview', ...play }: TestPlay): LuckyPlayMessage | null {
  const { kind, style } = play;
  const randomInt = randomIntFrom(Math.random);
  // A null nickname turns off both the attribution text and the attribution record below, so the
  // two can't disagree.
  const nickname = style.showAttribution ? SAMPLE_VIEWER : null;
  // The fresh UUID keeps two tests of the same items apart as plays. A title of blanks alone trims
  // to an empty string and gives way to the default title of the kind.
  const composed = composeLuckyPlay({
    ...play,
    playId: `preview-${crypto.randomUUID()}`,
    profileGameId: gameId,
    randomInt,
    seed: randomInt(2 ** 32),
    strings: {
      attribution: nickname && luckyText.attribution(kind, nickname),
      plateTitle: style.title.trim() || luckyText.plateTitle(kind),
    },
    attribution: nickname ? { nickname, avatarUrl: null, source: 'gift', giftName: tGift('Rose') } : null,
  });
  // Null means that no play could be composed; the caller then mounts nothing.
  return composed?.message ?? null;
}
