import { clampToLimit } from '../limits.ts';
import { truncateText } from '../text.ts';
import { sanitizeLuckyHttpsUrl, sanitizeLuckyImageUrl } from './addresses.ts';
import { distinctById } from './deck.ts';
import type { LuckyKind } from './live-config.ts';
import { formatLuckyOdds, luckyOddsFraction } from './odds.ts';
import { luckyPickWeight, toLuckySeed, totalPickWeight } from './pick.ts';
import { clampPace } from './plan/timing.ts';
import type { LuckyTimeline } from './plan/types.ts';
import type {
  LuckyAttribution,
  LuckyPlayItem,
  LuckyPlayLocalize,
  LuckyPlayMessage,
  LuckyPlayStrings,
} from './play-message.ts';
import { LUCKY_PLAY_CAPS, LUCKY_UP_NEXT_MAX_NAMES, SOURCES, TIERS } from './play-message.ts';
import { sanitizeLuckyStyle } from './style.ts';

const TIMELINE_MAX_MS = 120_000;
const UP_NEXT_MAX_MORE = 99_999;

type Text = string | null | undefined;

/** An entry as a play shows it. */
export interface LuckyItemInput {
  id: string;
  weight: number;
  label?: Text;
  imageUrl?: Text;
  oddsLabel?: Text;
  tier?: Text;
  audioUploadId?: Text;
}

export interface LuckyMessageInput {
  playId: string;
  replacesPlayId?: Text;
  kind: LuckyKind;
  profileGameId: string;
  style: unknown;
  items: readonly LuckyItemInput[];
  /** Of all entries, where the items are only a sample of them. */
  totalWeight?: number;
  winnerId: string;
  seed: number;
  pace: number;
  timeline: LuckyTimeline;
  strings?: Partial<LuckyPlayStrings>;
  attribution?: LuckyAttribution | null;
  manual?: boolean;
  localize?: LuckyPlayLocalize;
  winnerSoundUrl?: Text;
}

const clampId = (id: Text): string => truncateText(id?.trim() ?? '', LUCKY_PLAY_CAPS.id);

/** One line, with an ellipsis where it was cut. */
const clampText = (text: Text, max: number): string =>
  truncateText(text?.trim().replace(/\s+/g, ' ') ?? '', max, true);

const clampOptional = (text: Text): string | null => clampText(text, LUCKY_PLAY_CAPS.strings) || null;

const clampMs = (ms: number, max: number): number => clampToLimit(ms, { min: 0, max });

const utf8ByteLength = (text: string): number => new TextEncoder().encode(text).length;

function clampTimeline(timeline: LuckyTimeline): LuckyTimeline {
  const durationMs = clampMs(timeline.durationMs, TIMELINE_MAX_MS);
  return {
    durationMs,
    landMs: clampMs(timeline.landMs, durationMs),
    fireMs: clampMs(timeline.fireMs, durationMs),
  };
}

function clampAttribution(given: LuckyAttribution): LuckyAttribution {
  const giftName = clampText(given.giftName, LUCKY_PLAY_CAPS.label);
  return {
    nickname: clampText(given.nickname, LUCKY_PLAY_CAPS.nickname),
    avatarUrl: sanitizeLuckyHttpsUrl(given.avatarUrl),
    source: SOURCES.includes(given.source) ? given.source : 'gift',
    ...(giftName && { giftName }),
    ...('giftImageUrl' in given && { giftImageUrl: sanitizeLuckyHttpsUrl(given.giftImageUrl) }),
  };
}

/** Viewers who can't be named are still counted. */
function sanitizeLuckyPlayLocalize(given: LuckyPlayLocalize, itemIds: readonly string[]): LuckyPlayLocalize {
  const upNextNames = given.upNextNames
    .map((name) => clampText(name, LUCKY_PLAY_CAPS.nickname))
    .filter(Boolean)
    .slice(0, LUCKY_UP_NEXT_MAX_NAMES);
  const more = clampToLimit(Math.floor(given.upNextMore), { min: 0, max: UP_NEXT_MAX_MORE });
  return {
    upNextNames,
    upNextMore: Math.min(UP_NEXT_MAX_MORE, more + given.upNextNames.length - upNextNames.length),
    catalogItemIds: [...new Set(given.catalogItemIds.map(clampId))].filter((id) => itemIds.includes(id)),
  };
}

/** The first items that fit, and always the winner. */
function fittingItems(given: readonly LuckyItemInput[], winnerId: string): LuckyItemInput[] {
  const items = distinctById(given.map((item) => ({ ...item, id: clampId(item.id) })));
  const lateWinner = items.slice(LUCKY_PLAY_CAPS.items).filter(({ id }) => id === winnerId);
  return [...items.slice(0, LUCKY_PLAY_CAPS.items - lateWinner.length), ...lateWinner];
}

const playItem = (item: LuckyItemInput, totalWeight: number): LuckyPlayItem => ({
  id: item.id,
  label: clampText(item.label, LUCKY_PLAY_CAPS.label),
  weight: luckyPickWeight(item.weight),
  oddsLabel:
    truncateText(item.oddsLabel?.trim() ?? '', LUCKY_PLAY_CAPS.oddsLabel) ||
    formatLuckyOdds(luckyOddsFraction(item.weight, totalWeight)),
  imageUrl: sanitizeLuckyImageUrl(item.imageUrl),
  tier: TIERS.find((tier) => tier === item.tier) ?? null,
});

/** Brings a play within the caps that the service accepts. */
export function buildPlayMessage(input: LuckyMessageInput): LuckyPlayMessage {
  const { kind, strings = {}, attribution, localize, totalWeight = totalPickWeight(input.items) } = input;
  const style = sanitizeLuckyStyle(kind, input.style);
  const winnerId = clampId(input.winnerId);
  const items = fittingItems(input.items, winnerId);
  const itemIds = items.map(({ id }) => id);
  const winnerAudioUploadId = clampId(items.find(({ id }) => id === winnerId)?.audioUploadId);
  const winnerSoundUrl = sanitizeLuckyHttpsUrl(input.winnerSoundUrl);
  const message: LuckyPlayMessage = {
    type: 'LUCKY_PLAY',
    v: 1,
    playId: clampId(input.playId),
    replacesPlayId: input.replacesPlayId ? clampId(input.replacesPlayId) : null,
    kind,
    profileGameId: clampId(input.profileGameId),
    design: style.design,
    theme: style.theme,
    style,
    items: items.map((item) => playItem(item, totalWeight)),
    winnerId,
    seed: toLuckySeed(input.seed),
    pace: clampPace(input.pace),
    timeline: clampTimeline(input.timeline),
    strings: {
      attribution: clampOptional(strings.attribution),
      plateTitle: clampOptional(strings.plateTitle),
      upNext: clampOptional(strings.upNext),
    },
    attribution: attribution ? clampAttribution(attribution) : null,
    manual: input.manual === true,
    ...(localize && { localize: sanitizeLuckyPlayLocalize(localize, itemIds) }),
    ...(winnerAudioUploadId && { winnerAudioUploadId }),
    ...(winnerSoundUrl && { winnerSoundUrl }),
  };
  if (utf8ByteLength(JSON.stringify(message)) <= LUCKY_PLAY_CAPS.bodyBytes) return message;
  return { ...message, items: message.items.map((item) => ({ ...item, imageUrl: null })) };
}
