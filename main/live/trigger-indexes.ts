import type { AudioUpload, GameCommand } from '#shared/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping, TriggerType } from '#shared/trigger-mapping.ts';
import type { LiveConfig } from './live.ts';

/** What the builders read of a rule, whatever it sets off. */
export interface IndexedRule {
  enabled: boolean;
  /** Absent: TikTok. */
  platform?: LivePlatform | null;
  trigger: string;
  giftId?: string | null;
  chatCommand?: string | null;
}

interface Entry<R> {
  /** The rule's place in the configured list. */
  index: number;
  mapping: R;
}

/** Finds the rules of one gift without walking through all of them. */
export interface GiftTriggerIndex<R> {
  byId: Map<string, Entry<R>[]>;
  /** Rules for any gift. */
  wildcard: Entry<R>[];
}

export const emptyGiftIndex = <R>(): GiftTriggerIndex<R> => ({ byId: new Map(), wildcard: [] });

const always = () => true;

export function buildGiftIndex<R extends IndexedRule>(
  rules: readonly R[],
  accepts: (rule: R) => boolean = always,
): GiftTriggerIndex<R> {
  const built = emptyGiftIndex<R>();
  rules.forEach((mapping, index) => {
    if (!mapping.enabled || mapping.trigger !== 'gift' || !accepts(mapping)) return;
    const { giftId } = mapping;
    if (giftId === null || giftId === undefined) built.wildcard.push({ index, mapping });
    else built.byId.set(giftId, [...(built.byId.get(giftId) ?? []), { index, mapping }]);
  });
  return built;
}

/** The gift's own rules and those for any gift, in the order in which the streamer arranged them. */
export function matchGiftIndex<R>({ byId, wildcard }: GiftTriggerIndex<R>, giftId: string): R[] {
  return [...(byId.get(giftId) ?? []), ...wildcard]
    .sort((a, b) => a.index - b.index)
    .map(({ mapping }) => mapping);
}

export const buildTriggerList = <R extends IndexedRule>(
  rules: readonly R[],
  trigger: string,
  accepts: (rule: R) => boolean = always,
): R[] => rules.filter((rule) => rule.enabled && rule.trigger === trigger && accepts(rule));

/** A whole chat message, trimmed and in lower case, leads to its rules. */
export function buildChatCommandMap<R extends IndexedRule>(rules: readonly R[]): Map<string, R[]> {
  const map = new Map<string, R[]>();
  for (const rule of buildTriggerList(rules, 'chat_command')) {
    const keyword = rule.chatCommand?.trim().toLowerCase();
    if (keyword) map.set(keyword, [...(map.get(keyword) ?? []), rule]);
  }
  return map;
}

export const onPlatform = <R extends IndexedRule>(rules: readonly R[], platform: LivePlatform): R[] =>
  rules.filter((rule) => (rule.platform ?? 'tiktok') === platform);

/** The rules of the running session, ready to be found by what viewers do. */
export interface TriggerIndexes {
  giftMappings: GiftTriggerIndex<TriggerMapping>;
  /** Game rules for everything that has no key of its own: likes, follows, shares, subscriptions. */
  mappings: Record<Exclude<TriggerType, 'gift' | 'chat_command'>, TriggerMapping[]>;
  chatCommands: Map<string, TriggerMapping[]>;
  commandsById: Map<string, GameCommand>;
  /** The first command of each code. */
  commandsByCode: Map<string, GameCommand>;
  audioUploadsById: Map<string, AudioUpload>;
}

export const emptyTriggerIndexes = (): TriggerIndexes => ({
  giftMappings: emptyGiftIndex(),
  mappings: { like: [], follower: [], share: [], subscribe: [] },
  chatCommands: new Map(),
  commandsById: new Map(),
  commandsByCode: new Map(),
  audioUploadsById: new Map(),
});

export function rebuildMappingIndexes(indexes: TriggerIndexes, { mappings, platform }: LiveConfig): void {
  const rules = onPlatform(mappings, platform);
  indexes.giftMappings = buildGiftIndex(rules);
  indexes.chatCommands = buildChatCommandMap(rules);
  for (const trigger of Object.keys(indexes.mappings) as (keyof TriggerIndexes['mappings'])[]) {
    indexes.mappings[trigger] = buildTriggerList(rules, trigger);
  }
}

export function rebuildIdIndexes(indexes: TriggerIndexes, { commands, audioUploads }: LiveConfig): void {
  indexes.commandsById = new Map(commands.map((command) => [command.id, command]));
  indexes.commandsByCode = new Map([...commands].reverse().map((command) => [command.code, command]));
  indexes.audioUploadsById = new Map(audioUploads.map((upload) => [upload.id, upload]));
}
