/*
 * Holds the form in which the editors change soundboard and jumpscare rules, and the ways into and
 * out of it. soundDraftOf and scareDraftOf open a stored rule as a draft, and byValue and
 * withTrigger give patches to spread over it. editsOf compares it with its base, and the problem
 * functions list what is wrong with it. The payload functions turn it back into what a rule
 * stores, without the values that its trigger doesn't use.
 */
import type { CoinRange } from '#launcher/features/rules/coin-range.ts';
import type { JumpscareMapping, SoundboardMapping } from '#shared/rules/effects.ts';
import { USUAL_LIKES } from '#shared/rules/trigger-mapping.ts';
import type { Rule, Trigger } from './rules.ts';
import { rangeOf } from './rules.ts';

/** What a rule and its draft hold alike. */
type Alike = Omit<
  SoundboardMapping,
  'id' | 'platform' | 'trigger' | 'giftId' | 'audioUploadId' | 'chatCommand' | 'minCoins' | 'maxCoins'
>;

/** A stored "gift_value" rule is a "gift" draft in "value" mode. */
export type SoundDraft = Alike & {
  /** Null until the rule is stored. */
  id: string | null;
  trigger: Trigger;
  giftId: string | null;
  audioUploadId: string | null;
  /**
   * An empty string where the stored rule has null.
   */
  chatCommand: string;
  giftMode: 'one' | 'value';
  minCoins: number;
  /**
   * Null means that the range has no upper end.
   */
  maxCoins: number | null;
};

/**
 * What a jumpscare has on top of a soundboard rule.
 */
type Picture = Omit<JumpscareMapping, keyof SoundboardMapping>;
export type ScareDraft = SoundDraft & Picture;

export type Problem = 'coins' | 'chat' | 'likes' | 'sound' | 'media';

/**
 * The preset is spread last and wins over the defaults, also where it sets a field to null.
 */
export const newSoundDraft = (preset?: Partial<SoundDraft>): SoundDraft => ({
  id: null,
  trigger: 'gift',
  giftId: null,
  audioUploadId: null,
  volume: 1,
  likesRequired: USUAL_LIKES,
  chatCommand: '',
  cooldownMs: 0,
  enabled: true,
  giftMode: 'one',
  minCoins: 100,
  maxCoins: 499,
  ...preset,
});

export const newScareDraft = (preset?: Partial<ScareDraft>): ScareDraft => ({
  ...newSoundDraft(),
  mediaUrl: null,
  mediaType: 'image',
  displayDurationMs: 3000,
  mediaSize: 100,
  ...preset,
});

export const byValue = ({ min, max }: CoinRange) =>
  ({ giftMode: 'value', minCoins: min, maxCoins: max }) as const;

export function soundDraftOf(rule: Rule): SoundDraft {
  const { id, trigger, giftId, audioUploadId, volume, likesRequired, chatCommand, cooldownMs, enabled } =
    rule;
  // The type makes a forgotten field an error here. Otherwise it would quietly get its default
  // from newSoundDraft.
  const alike: Alike = { volume, likesRequired, cooldownMs, enabled };
  // A "gift_value" rule from 5000 coins up becomes `giftMode` 'value' with 5000 and null. Its
  // trigger and gift are not copied, so they stay at the defaults 'gift' and null.
  return newSoundDraft({
    ...alike,
    id,
    audioUploadId,
    chatCommand: chatCommand ?? '',
    ...(trigger === 'gift_value' ? byValue(rangeOf(rule)) : { trigger, giftId }),
  });
}

/**
 * Picks the picture fields alone. Spreading a whole rule over the draft in scareDraftOf would
 * bring back its stored trigger and a null `chatCommand`.
 */
function pictureOf({ mediaUrl, mediaType, displayDurationMs, mediaSize }: Picture): Picture {
  return { mediaUrl, mediaType, displayDurationMs, mediaSize };
}

export const scareDraftOf = (rule: JumpscareMapping): ScareDraft => ({
  ...soundDraftOf(rule),
  ...pictureOf(rule),
});

/**
 * Leaves `giftMode` and the coins as they are, so a price range is still there after switching
 * away and back. A chosen gift is not.
 */
export const withTrigger = ({ giftId }: SoundDraft, trigger: Trigger): Partial<SoundDraft> => ({
  trigger,
  giftId: trigger === 'gift' ? giftId : null,
});

/** The fields in which a draft differs from its base. */
export function editsOf<Draft extends SoundDraft>(draft: Draft, base: Draft): Partial<Draft> {
  const edits: Partial<Draft> = {};
  // Compares by identity, so a field holding an equal but new object would count as an edit.
  for (const field in draft) if (draft[field] !== base[field]) edits[field] = draft[field];
  return edits;
}

export const isDirty = <Draft extends SoundDraft>(draft: Draft, base: Draft): boolean =>
  Object.keys(editsOf(draft, base)).length > 0;

/**
 * Both parts are needed, since `giftMode` outlives a change of trigger.
 */
export const isByValue = ({ trigger, giftMode }: SoundDraft): boolean =>
  trigger === 'gift' && giftMode === 'value';

/**
 * 500 to 100 fails, 100 to 100 is a range of one price, and a null `maxCoins` passes with any
 * valid start.
 */
const coinRangeOk = ({ minCoins, maxCoins }: SoundDraft): boolean =>
  Number.isInteger(minCoins) && minCoins >= 1 && (maxCoins === null || maxCoins >= minCoins);

const lacksChatWord = ({ trigger, chatCommand }: SoundDraft) =>
  trigger === 'chat_command' && !chatCommand.trim();

/**
 * Keeps the order of the checks, so the problems come out in a fixed order.
 */
const found = (...problems: (Problem | false)[]): Problem[] =>
  problems.filter((problem) => problem !== false);

/** `hasSound`: the draft's sound is in the library. One that was deleted counts as none. */
export const soundProblems = (draft: SoundDraft, hasSound: boolean): Problem[] =>
  found(
    isByValue(draft) && !coinRangeOk(draft) && 'coins',
    lacksChatWord(draft) && 'chat',
    draft.trigger === 'like' && !(draft.likesRequired >= 1) && 'likes',
    !hasSound && 'sound',
  );

/**
 * A picture or a sound is enough, so 'media' is reported only when both are missing.
 */
export const scareProblems = (draft: ScareDraft, hasSound: boolean): Problem[] =>
  found(lacksChatWord(draft) && 'chat', !draft.mediaUrl && !hasSound && 'media');

/** The ranges of the other rules that share a price with the draft's. */
export function coinOverlaps(draft: SoundDraft, rules: readonly SoundboardMapping[]): CoinRange[] {
  const top = ({ max }: CoinRange) => max ?? Number.POSITIVE_INFINITY;
  const own = rangeOf(draft);
  // Two ranges share a price when each starts no later than the other ends. Rules with a null or
  // zero `minCoins` drop out before their range is read. A new draft has a null id, so it is
  // compared with all stored ranges.
  return rules
    .filter(({ id, trigger, minCoins }) => trigger === 'gift_value' && id !== draft.id && minCoins)
    .map(rangeOf)
    .filter((other) => own.min <= top(other) && other.min <= top(own));
}

/**
 * Values that belong to another trigger are sent as null, not left out. `enabled` is not part of
 * the payload, which the type of `alike` spells out.
 */
function commonPayload(draft: SoundDraft) {
  const { trigger, giftId, volume, likesRequired, cooldownMs, chatCommand } = draft;
  const alike: Omit<Alike, 'enabled'> = { volume, likesRequired, cooldownMs };
  return {
    ...alike,
    trigger,
    giftId: trigger === 'gift' ? giftId : null,
    chatCommand: trigger === 'chat_command' ? chatCommand.trim() : null,
  };
}

export function soundPayload(draft: SoundDraft) {
  const { minCoins, maxCoins, audioUploadId } = draft;
  // Undefined leaves the sound out once the payload is written as JSON. scarePayload keeps the
  // null, as a scare can do without a sound.
  const payload = { ...commonPayload(draft), audioUploadId: audioUploadId ?? undefined };
  // The reverse of soundDraftOf: 'gift' in 'value' mode goes back to 'gift_value'. Other drafts
  // are sent without coin fields.
  return isByValue(draft)
    ? { ...payload, trigger: 'gift_value' as const, giftId: null, minCoins, maxCoins }
    : payload;
}

export const scarePayload = (draft: ScareDraft) => ({
  ...commonPayload(draft),
  ...pictureOf(draft),
  audioUploadId: draft.audioUploadId,
});
