/*
 * Supplies the wording for who gets read aloud, chosen by audience and by platform. The audience
 * picks the set of texts, and for subscribers the platform then picks the name that its paying
 * viewers go by. The texts are whole translated phrases, so callers place them in sentences
 * without changing them.
 */
import type { Translate } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';

export type Audience = TtsSettings['allowedUsers'];

export interface WhoCopy {
  label: string;
  /** The possessive that begins the summary of the rules. */
  plain: string;
  meaning: string;
  /** Ends the verdict on a message that would be read. */
  ends: string;
  /** Begins the description of the always-read list. */
  overrideLead: string | null;
}

/**
 * YouTube differs in each text, including the lead, so it returns early. TikTok and the remaining
 * platforms share one lead.
 */
function subscriberCopy(t: Translate, platform: LivePlatform): WhoCopy {
  if (platform === 'youtube') {
    return {
      label: t('Members'),
      plain: t("Members'"),
      meaning: t('Only channel members.'),
      ends: t('if a member sends it'),
      overrideLead: t("Their chat is read even if they're not a member."),
    };
  }
  const overrideLead = t("Their chat is read even if they're not a subscriber.");
  if (platform === 'tiktok') {
    return {
      label: t('Super Fans'),
      plain: t("Super Fans'"),
      meaning: t('Only TikTok subscribers.'),
      ends: t('if a Super Fan sends it'),
      overrideLead,
    };
  }
  return {
    label: t('Subscribers'),
    plain: t("Subscribers'"),
    meaning: t('Only your subscribers.'),
    ends: t('if a subscriber sends it'),
    overrideLead,
  };
}

export function whoCopy(t: Translate, audience: Audience, platform: LivePlatform): WhoCopy {
  switch (audience) {
    // Elsewhere the choice keeps its label but takes the texts for all viewers. Its overrideLead
    // is then null, which callers must handle: Followers on YouTube reads "Every viewer."
    case 'followers':
      // Only TikTok's chat says whether its sender is one.
      if (platform !== 'tiktok') return { ...whoCopy(t, 'all', platform), label: t('Followers') };
      return {
        label: t('Followers'),
        plain: t("Followers'"),
        meaning: t('Only viewers who follow you.'),
        ends: t('if a follower sends it'),
        overrideLead: t("Their chat is read even if they're not a follower."),
      };
    case 'fan_club':
      return {
        label: t('Fan club'),
        plain: t("Fan club members'"),
        meaning: t('Only viewers in your TikTok fan club (they join with a Heart Me gift).'),
        ends: t('if a fan club member sends it'),
        overrideLead: t("Their chat is read even if they're not in your fan club."),
      };
    case 'subscribers':
      return subscriberCopy(t, platform);
    // Reached by the "all" audience, where being on the list opens nothing extra, so there is no
    // lead.
    default:
      return {
        label: t('All viewers'),
        plain: t("Everyone's"),
        meaning: t('Every viewer.'),
        ends: t('from any viewer'),
        overrideLead: null,
      };
  }
}
