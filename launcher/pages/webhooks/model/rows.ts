/*
 * Derives what the page shows from stored webhooks and profiles. For each webhook, rowOf joins the
 * mapping with its gift, its sound, the outcome of its test and whether a test is running;
 * profileViews does the like for profiles. The functions keep no state, so new data simply means
 * new rows. They tell a catalogue that hasn't loaded from one that lacks a gift, so that a late
 * catalogue doesn't make webhooks look broken.
 */
import { t, tGift } from '#launcher/kit/text.ts';
import type { AudioUpload, Gift } from '#shared/games/catalogue.ts';
import type { WebhookMapping, WebhookProfile } from '#shared/rules/effects.ts';
import { profileOf } from '#shared/rules/effects.ts';
import type { WebhookTestOutcome } from '../request/outcome.ts';
import { outcomeFor } from '../request/outcome.ts';

// Whoever shows these words follows the language with `useT`.

/** Undefined while the catalogue is late, or couldn't be read. */
export type Catalogue = readonly Gift[] | undefined;

export interface WebhookRow {
  mapping: WebhookMapping;
  title: string;
  gift: Gift | null;
  giftLabel: string;
  audio: AudioUpload | null;
  /** Nobody can send its gift any more. */
  gone: boolean;
  outcome: WebhookTestOutcome | null;
  testing: boolean;
}

export interface ProfileView extends Pick<WebhookProfile, 'id' | 'isDefault'> {
  name: string;
  storedName: string | null;
  active: boolean;
  /** Its webhooks on the active platform. */
  count: number;
}

type GiftRule = { trigger: string; giftId: string | null };

/**
 * Null has several causes: another trigger, a rule for any gift, a catalogue that hasn't loaded,
 * or a gift it doesn't list. Callers that need to tell them apart look at the rule and the
 * catalogue themselves.
 */
export const giftOf = ({ trigger, giftId }: GiftRule, gifts: Catalogue): Gift | null =>
  (trigger === 'gift' && gifts?.find(({ id }) => id === giftId)) || null;

/**
 * Rows get this label whatever their trigger, so a follower webhook without a gift id carries "Any
 * gift" too. It means something only for the gift trigger.
 */
function giftLabelOf(rule: GiftRule, gifts: Catalogue): string {
  if (!rule.giftId) return t('Any gift');
  const gift = giftOf(rule, gifts);
  if (gift) return tGift(gift.name);
  // Only a loaded catalogue can show that the gift is missing; before that the wording stays
  // neutral.
  return gifts ? t('Unavailable') : t('A gift');
}

function isGiftGone(mapping: WebhookMapping, gifts: Catalogue): boolean {
  // A rule for any gift can't lose its gift, and without a catalogue nothing is known, so both
  // count as not gone.
  if (mapping.trigger !== 'gift' || !mapping.giftId || !gifts) return false;
  const gift = giftOf(mapping, gifts);
  // A gift may drop out of the catalogue or stay in it marked as unavailable; both mean the same
  // here.
  return !gift || gift.availability === 'unavailable';
}

export function triggerTitle(
  rule: Pick<WebhookMapping, 'trigger' | 'giftId' | 'chatCommand'>,
  gifts: Catalogue,
): string {
  switch (rule.trigger) {
    case 'gift':
      return giftLabelOf(rule, gifts);
    case 'chat_command':
      return rule.chatCommand || t('Chat command');
    case 'follower':
      return t('New follower');
    case 'share':
      return t('Share event');
  }
}

/**
 * An empty name falls through to the trigger's title just as null does.
 */
export const titleOf = (mapping: WebhookMapping, gifts: Catalogue): string =>
  mapping.name || triggerTitle(mapping, gifts);

interface RowSources {
  gifts: Catalogue;
  sounds: readonly AudioUpload[] | undefined;
  outcomes: ReadonlyMap<string, WebhookTestOutcome>;
  /** The ids of the webhooks whose test runs. */
  testing: readonly string[];
}

export const rowOf = (
  mapping: WebhookMapping,
  { gifts, sounds, outcomes, testing }: RowSources,
): WebhookRow => ({
  mapping,
  title: titleOf(mapping, gifts),
  gift: giftOf(mapping, gifts),
  giftLabel: giftLabelOf(mapping, gifts),
  audio: sounds?.find(({ id }) => id === mapping.audioUploadId) ?? null,
  gone: isGiftGone(mapping, gifts),
  outcome: outcomeFor(mapping, outcomes.get(mapping.id)),
  testing: testing.includes(mapping.id),
});

/**
 * Covers the webhook alone; the master switch isn't part of a row and has to be weighed
 * separately.
 */
export const isFiring = ({ mapping, gone }: WebhookRow): boolean => mapping.enabled && !gone;

/**
 * A profile without a name is called by its place, so the third is "Profile 3" and becomes
 * "Profile 2" when one before it is deleted. storedName keeps the difference between such a name
 * and one that was typed.
 */
export const profileViews = (
  profiles: readonly WebhookProfile[],
  activeProfileId: string,
  onPlatform: readonly WebhookMapping[],
): ProfileView[] =>
  profiles.map(({ id, name, isDefault }, at) => ({
    id,
    isDefault,
    name: name || t('Profile {n}', { n: at + 1 }),
    storedName: name,
    active: id === activeProfileId,
    count: onPlatform.filter((mapping) => profileOf(mapping) === id).length,
  }));

/** The gift of the examples: the rose, or else the cheapest one. */
export function sampleGiftOf(gifts: Catalogue = []): Gift | null {
  // The filter makes a new array, so sorting in place leaves the shared catalogue alone. Gifts at
  // 20, 1 and 5 coins become 1, 5, 20, and the one at 1 is taken if there is no rose.
  const onSale = gifts.filter(({ isActive }) => isActive).sort((a, b) => a.coinValue - b.coinValue);
  return onSale.find(({ name }) => name.toLowerCase() === 'rose') ?? onSale[0] ?? null;
}
