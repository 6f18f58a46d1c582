/*
 * Puts an overlay into words at three levels: a short line of its settings, a sentence on how it
 * behaves, and a large line on what it shows right now. The first two are plain functions that get
 * the translator handed in and read just the overlay's config and style. The large line is a
 * component, since it needs hooks for text and number format, and it works from the preview's
 * content: the stream's own state or the samples. Gift spots are passed on to a component of their
 * own. The switches have no default, so a new overlay type needs a case in all three places.
 */
import type { ReactNode } from 'react';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { rich, slotParams, withSlots } from '#launcher/kit/rich-text.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount, useT, useTGift } from '#launcher/kit/text.ts';
import type { GiftSpotState } from '#shared/stream-overlays/states.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { KindOverlay } from '../families.ts';
import type { KindContent } from './use-kind-preview.ts';
import { countingOf } from './use-kind-preview.ts';

/** The line under the overlay's name. */
export function kindMeta(overlay: KindOverlay, t: Translate): string {
  // Types without these settings get the defaults from countingOf, so the cases below can read
  // them without a check for undefined.
  const { count, keepForDay, popRoses } = countingOf(overlay);
  switch (overlay.type) {
    case 'follower_alert': {
      // The style's fields depend on the overlay type, so they are read inside the case. The
      // seconds are renamed to match the {n} slot: 5 seconds without a sound reads "5 s each · no
      // sound".
      const { sound, displaySeconds: n } = overlay.style;
      return sound ? t('{n} s each · with sound', { n }) : t('{n} s each · no sound', { n });
    }
    case 'coin_jar':
      return overlay.style.sound ? t('Starts empty each stream') : t('Starts empty each stream · no sound');
    case 'gift_rain':
      return t('Rains each new gift');
    case 'balloon_pop':
      return t('About {n} Roses to pop', { n: popRoses });
    // One holder at a time, so the period is enough here. The list types below also name their
    // length: a count of 5 kept for the day gives "Top 5 · today".
    case 'king_of_the_hill':
    case 'top_gifter':
    case 'top_liker':
      return keepForDay ? t('Today') : t('This stream');
    case 'top_gifters':
    case 'top_likers':
      return keepForDay ? t('Top {n} · today', { n: count }) : t('Top {n} · this stream', { n: count });
    case 'top_gift':
      return keepForDay ? t('Biggest gift today') : t('Biggest gift this stream');
    case 'top_streak':
      return t('Biggest combo this stream');
    case 'last_gifter':
      return t('The newest gift');
    case 'last_follower':
    case 'last_sharer':
    case 'last_liker':
      return t('Starts over each stream');
  }
}

/** The small line under the stage. */
export function kindDetail(overlay: KindOverlay, t: Translate): string {
  const { keepForDay, likes } = countingOf(overlay);
  switch (overlay.type) {
    case 'follower_alert':
      // An unset sound picks the other sentence, which also keeps the read of its name from
      // failing.
      return overlay.style.sound
        ? t('One at a time, with {sound}.', { sound: overlay.style.sound.name })
        : t('One at a time, so they never overlap.');
    case 'coin_jar':
      return t("Bigger gifts are bigger. When it's full it overflows down the sides.");
    case 'gift_rain':
      return t('Bigger gifts are bigger. Gifts of 1,000 coins and up bring a golden shower.');
    case 'balloon_pop':
      // countingOf turns a missing setting into true, so the shorter sentence needs a stored
      // false.
      return likes ? t('Bigger gifts add more air. Likes help too.') : t('Bigger gifts add more air.');
    case 'king_of_the_hill':
      return t('Out-gift the king to steal the crown. Starts over when you go LIVE.');
    case 'top_gifter':
    case 'top_liker':
    case 'top_gifters':
    case 'top_likers':
      return keepForDay
        ? t("Today's streams count, kept between streams.")
        : t('Counts this stream. It starts over when you go LIVE.');
    case 'top_gift':
      return t('Only a bigger gift replaces it.');
    case 'top_streak':
      return t('The biggest gift combo this stream.');
    case 'last_gifter':
      return t('Changes with every new gift.');
    case 'last_follower':
      return t('Changes with every new follower.');
    case 'last_sharer':
      return t('Changes with every share.');
    case 'last_liker':
      return t('Changes as viewers tap.');
  }
}

interface LineProps {
  content: KindContent;
  isLive: boolean;
  /**
   * Passed separately because the content destructured in KindLine has type, style and state but
   * no config. It is read just for balloon_pop while isLive is false.
   */
  popRoses: number;
}

/** The large line under the stage: what the overlay shows right now. */
export function KindLine({ content: { type, style, state }, isLive, popRoses }: LineProps): ReactNode {
  const t = useT();
  const format = useNumberFormat();
  // Builds a sentence around a number. The plain n goes to tCount to choose between the two forms,
  // while the slot gets the formatted, bold one: 1 takes the first text, 1200 the second. Callers
  // without a name leave that node empty, and their texts have no {name} slot to show it. The
  // dir="auto" lets a right-to-left name keep its own direction inside the sentence.
  function counted(n: number, one: TextKey, other: TextKey, name?: string): ReactNode {
    const nodes = { n: <b>{format(n)}</b>, name: <b dir="auto">{name}</b> };
    return withSlots(tCount(n, one, other, slotParams(nodes)), nodes);
  }

  // Testing the type also narrows style and state, which is why each case can read fields such as
  // seq or king directly. A type without a case would render nothing, and since ReactNode allows
  // undefined, the return type wouldn't reveal it.
  switch (type) {
    case 'follower_alert':
      // Off stream the state holds samples, so their count would claim followers that never came.
      // The sentence explains the overlay instead; the jar, the rain and the balloon do the same.
      return isLive
        ? counted(
            state.seq,
            textKey('{n} new follower this stream'),
            textKey('{n} new followers this stream'),
          )
        : rich(t('Each new follower shows for {n} seconds'), { n: <b>{style.displaySeconds}</b> });
    case 'coin_jar':
      return isLive
        ? counted(
            state.seq,
            textKey('{n} gift in the jar this stream'),
            textKey('{n} gifts in the jar this stream'),
          )
        : t('Every gift drops in as its own picture');
    case 'gift_rain':
      return isLive
        ? counted(
            state.seq,
            textKey('{n} gift rained down this stream'),
            textKey('{n} gifts rained down this stream'),
          )
        : t('Every gift falls as its own picture');
    case 'balloon_pop':
      return isLive
        ? counted(
            state.pops,
            textKey('{n} balloon popped this stream'),
            textKey('{n} balloons popped this stream'),
          )
        : rich(t('Pops after about {n} Roses'), { n: <b>{format(popRoses)}</b> });
    // From here on isLive isn't asked: the state alone decides, so a sample king gets the same
    // sentence as a real one.
    case 'king_of_the_hill':
      return state.king
        ? counted(
            state.king.score,
            textKey('{name} wears the crown with {n} coin'),
            textKey('{name} wears the crown with {n} coins'),
            state.king.viewer.name,
          )
        : t('No king yet this stream');
    // The leader is taken from the front of the list, so entries must arrive with the highest
    // value first. An empty list gives undefined there and leads to the fallback text.
    case 'top_gifter':
    case 'top_gifters':
      return state.entries[0]
        ? counted(
            state.entries[0].value,
            textKey('{name} leads with {n} coin'),
            textKey('{name} leads with {n} coins'),
            state.entries[0].viewer.name,
          )
        : t('No gifts yet this stream');
    case 'top_liker':
    case 'top_likers':
      return state.entries[0]
        ? counted(
            state.entries[0].value,
            textKey('{name} leads with {n} like'),
            textKey('{name} leads with {n} likes'),
            state.entries[0].viewer.name,
          )
        : t('No likes yet this stream');
    // These types share one state shape, and GiftLine needs the type as well to choose its
    // sentence.
    case 'top_gift':
    case 'top_streak':
    case 'last_gifter':
      return <GiftLine type={type} state={state} />;
    case 'last_follower':
    case 'last_sharer':
    case 'last_liker':
      return state.viewer
        ? rich(t('Now showing {name}'), { name: <b dir="auto">{state.viewer.name}</b> })
        : t('Nobody yet this stream');
  }
}

interface GiftLineProps {
  type: 'top_gift' | 'top_streak' | 'last_gifter';
  state: GiftSpotState;
}

function GiftLine({ type, state }: GiftLineProps): ReactNode {
  const t = useT();
  const tGift = useTGift();
  const format = useNumberFormat();
  // Stays below the hooks, which must run in the same order whether or not there is a gift.
  if (!state.gift) return t('No gifts yet this stream');
  const gift = tGift(state.gift.name);
  const name = state.viewer?.name;
  if (type === 'top_gift') {
    const { value } = state.gift;
    // Here {n} is the gift's worth in coins, and it also decides between "coin" and "coins". The
    // bdi keeps a right-to-left name from reordering the words and numbers around it.
    const nodes = { gift: <b>{gift}</b>, name: <bdi>{name}</bdi>, n: <b>{format(value)}</b> };
    const text = tCount(
      value,
      '{gift} from {name}, worth {n} coin',
      '{gift} from {name}, worth {n} coins',
      slotParams(nodes),
    );
    return withSlots(text, nodes);
  }
  // For a streak {n} is the number of gifts sent, so a count of 12 ends in "x12". The last_gifter
  // text has no {n} slot, so the count passed below doesn't show there.
  const text = type === 'top_streak' ? t('{name} sent {gift} x{n}') : t('{name} sent {gift}');
  return rich(text, { gift, name: <b dir="auto">{name}</b>, n: <b>{format(state.gift.count)}</b> });
}
