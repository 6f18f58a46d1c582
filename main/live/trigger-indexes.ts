import type { AudioUpload, GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LuckyKind, LuckyLiveConfig, LuckyTrigger } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import { chatCommandKey } from '#shared/rules/chat-command.ts';
import type {
  JumpscareMapping,
  SoundboardMapping,
  TtsUserOverride,
  WebhookMapping,
} from '#shared/rules/effects.ts';
import type { TriggerMapping, TriggerType } from '#shared/rules/trigger-mapping.ts';
import type { LiveConfig } from './live.ts';

/** The members of a rule that the indexes are built from. */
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

const emptyGiftIndex = <R>(): GiftTriggerIndex<R> => ({ byId: new Map(), wildcard: [] });

const always = () => true;

function buildGiftIndex<R extends IndexedRule>(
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

const buildTriggerList = <R extends IndexedRule>(
  rules: readonly R[],
  trigger: string,
  accepts: (rule: R) => boolean = always,
): R[] => rules.filter((rule) => rule.enabled && rule.trigger === trigger && accepts(rule));

/** A whole chat message, trimmed and normalized, leads to its rules. */
function buildChatCommandMap<R extends IndexedRule>(rules: readonly R[]): Map<string, R[]> {
  const map = new Map<string, R[]>();
  for (const rule of buildTriggerList(rules, 'chat_command')) {
    const keyword = chatCommandKey(rule.chatCommand);
    if (keyword) map.set(keyword, [...(map.get(keyword) ?? []), rule]);
  }
  return map;
}

export const onPlatform = <R extends IndexedRule>(rules: readonly R[], platform: LivePlatform): R[] =>
  rules.filter((rule) => (rule.platform ?? 'tiktok') === platform);

/** The rules of one kind, indexed by trigger. */
export interface RuleIndexes<R> extends Record<Exclude<TriggerType, 'gift' | 'chat_command'>, R[]> {
  gifts: GiftTriggerIndex<R>;
  chatCommands: Map<string, R[]>;
}

/** `accepts` leaves out rules that can do nothing; a chat command keeps its place without them. */
function indexRules<R extends IndexedRule>(
  rules: readonly R[],
  platform: LivePlatform,
  accepts: (rule: R) => boolean = always,
): RuleIndexes<R> {
  const own = onPlatform(rules, platform);
  return {
    gifts: buildGiftIndex(own, accepts),
    like: buildTriggerList(own, 'like', accepts),
    follower: buildTriggerList(own, 'follower', accepts),
    share: buildTriggerList(own, 'share', accepts),
    subscribe: buildTriggerList(own, 'subscribe', accepts),
    chatCommands: buildChatCommandMap(own),
  };
}

/** Gift sounds by price: those for any gift that costs so many coins. */
const coinTierKeys = (rules: readonly SoundboardMapping[]): SoundboardMapping[] =>
  buildTriggerList(
    rules,
    'gift_value',
    ({ audioUploadId, minCoins }) => Boolean(audioUploadId) && minCoins !== null,
  );

const sortOrderOf = ({ sortOrder }: LuckyTrigger): number => sortOrder ?? Number.MAX_SAFE_INTEGER;

/** What sets off the plays of each kind, in the streamer's order; nothing does while the kind is switched off. */
function indexLucky(lucky: LuckyLiveConfig | null, platform: LivePlatform) {
  const ofKind = (kind: LuckyKind) => {
    const isOn = lucky?.widgets.some((widget) => widget.kind === kind && widget.enabled);
    const triggers = isOn ? lucky?.triggers.filter((trigger) => trigger.kind === kind) : [];
    return indexRules(
      [...(triggers ?? [])].sort((a, b) => sortOrderOf(a) - sortOrderOf(b)),
      platform,
    );
  };
  return Object.fromEntries(LUCKY_KINDS.map((kind) => [kind, ofKind(kind)])) as LuckyIndexes;
}
export type LuckyIndexes = Record<LuckyKind, RuleIndexes<LuckyTrigger>>;

/** All rules of the running session. */
export interface TriggerIndexes {
  mappings: RuleIndexes<TriggerMapping>;
  sounds: RuleIndexes<SoundboardMapping>;
  coinTierSounds: SoundboardMapping[];
  scares: RuleIndexes<JumpscareMapping>;
  webhooks: RuleIndexes<WebhookMapping>;
  lucky: LuckyIndexes;
  giftsById: Map<string, Gift>;
  /** Viewers who are always read aloud, by their handle in lower case. */
  ttsOverrides: Map<string, TtsUserOverride>;
  commandsById: Map<string, GameCommand>;
  /** The first command of each code. */
  commandsByCode: Map<string, GameCommand>;
  audioUploadsById: Map<string, AudioUpload>;
}

/** Which look-ups depend on which part of the configuration. */
const BUILDERS = {
  mappings: ({ mappings, platform }) => ({ mappings: indexRules(mappings, platform) }),
  soundboardMappings: ({ soundboardMappings: rules, platform }) => ({
    sounds: indexRules(rules, platform, ({ audioUploadId }) => Boolean(audioUploadId)),
    coinTierSounds: coinTierKeys(onPlatform(rules, platform)),
  }),
  jumpscareMappings: ({ jumpscareMappings, platform }) => ({
    scares: indexRules(jumpscareMappings, platform),
  }),
  webhookMappings: ({ webhookMappings, platform }) => ({ webhooks: indexRules(webhookMappings, platform) }),
  lucky: ({ lucky, platform }) => ({ lucky: indexLucky(lucky, platform) }),
  gifts: ({ gifts }) => ({ giftsById: new Map(gifts.map((gift) => [gift.id, gift])) }),
  ttsUserOverrides: ({ ttsUserOverrides }) => ({
    ttsOverrides: new Map(
      ttsUserOverrides
        .filter(({ enabled }) => enabled)
        .map((viewer) => [viewer.tiktokUsername.toLowerCase(), viewer]),
    ),
  }),
  commands: ({ commands }) => ({
    commandsById: new Map(commands.map((command) => [command.id, command])),
    commandsByCode: new Map([...commands].reverse().map((command) => [command.code, command])),
  }),
  audioUploads: ({ audioUploads }) => ({
    audioUploadsById: new Map(audioUploads.map((upload) => [upload.id, upload])),
  }),
} satisfies { [K in keyof LiveConfig]?: (config: LiveConfig) => Partial<TriggerIndexes> };

const INDEXED = Object.keys(BUILDERS) as (keyof typeof BUILDERS)[];

export const buildTriggerIndexes = (config: LiveConfig): TriggerIndexes =>
  Object.assign({}, ...INDEXED.map((part) => BUILDERS[part](config)));

/** Rebuilds only what depends on the changed parts of the configuration. */
export function updateTriggerIndexes(
  indexes: TriggerIndexes,
  config: LiveConfig,
  changed: Iterable<string>,
): void {
  for (const part of changed) {
    if (Object.hasOwn(BUILDERS, part))
      Object.assign(indexes, BUILDERS[part as keyof typeof BUILDERS](config));
  }
}
