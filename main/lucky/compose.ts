import { isNameless } from '#shared/live/events.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import { luckyText, luckyUpNextNames } from '#shared/lucky/on-stream-text.ts';
import { luckyPace } from '#shared/lucky/plan/timing.ts';
import type { LuckyPlayConfig } from '#shared/lucky/play-config.ts';
import type { LuckyAttribution } from '#shared/lucky/play-message.ts';
import { sanitizeLuckyStyle } from '#shared/lucky/style.ts';
import type { LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import type { PlayContext } from './candidates.ts';
import { entryLabel, hasCatalogueName, widgetOf } from './candidates.ts';
import { upNextQueue, waitingCount } from './order.ts';
import type { Lucky, LuckyStageSlot } from './state.ts';

const SEED_RANGE = 2 ** 32 - 1;

const attributionOf = ({ sender, source, gift }: LuckyQueueItem): LuckyAttribution => ({
  nickname: sender.nickname,
  avatarUrl: sender.userPicture,
  source,
  ...(gift && { giftName: gift.name, giftImageUrl: gift.imageUrl }),
});

/** Picks the winner for the play on stage, and makes its message. Null when nothing can be picked. */
export function composeForStage(
  lucky: Lucky,
  { playId, item }: LuckyStageSlot,
  { catalog, eligible }: PlayContext,
  { fastMode, fireOn }: LuckyPlayConfig,
) {
  const { kind } = item;
  const { randomInt } = lucky.host;
  const style = sanitizeLuckyStyle(kind, widgetOf(lucky, item)?.style);
  const isNamed = item.source !== 'test' && !isNameless(item.sender);
  const attribution = style.showAttribution && isNamed ? attributionOf(item) : null;
  const upNext = style.showAttribution ? upNextQueue(lucky, kind) : { upNextNames: [], upNextMore: 0 };
  const names = luckyUpNextNames(upNext);
  return composeLuckyPlay({
    playId,
    replacesPlayId: item.replacesPlayId,
    kind,
    profileGameId: catalog.gameId,
    style,
    entries: eligible.map((candidate) => ({
      ...candidate,
      label: entryLabel(candidate),
      imageUrl: candidate.command?.bannerImageUrl,
      audioUploadId: candidate.entry.audioUploadId,
    })),
    randomInt,
    seed: randomInt(SEED_RANGE),
    pace: luckyPace(waitingCount(lucky), fastMode),
    fireOn,
    strings: {
      attribution: attribution && luckyText.attribution(kind, attribution.nickname),
      plateTitle: style.title || luckyText.plateTitle(kind),
      upNext: names ? luckyText.upNext(names) : null,
    },
    attribution,
    manual: item.manual !== null,
    localize: {
      ...upNext,
      catalogItemIds: eligible.filter(hasCatalogueName).map(({ id }) => id),
    },
  });
}
