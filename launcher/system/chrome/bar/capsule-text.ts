import { platformLabel } from '#launcher/data/live.ts';
import { statusWords } from '#launcher/features/live/status-words.ts';
import { formatNumber } from '#launcher/kit/format.ts';
import { getLocale, useT } from '#launcher/kit/text.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { CapsuleKind } from './capsule-kind.ts';

export interface CapsuleText {
  t1: string;
  t2: string;
  /** What the callout says, for errors. */
  call?: string;
}

export function useCapsuleText(
  kind: CapsuleKind,
  platformId: string,
  name: string | null,
  error: string | null,
): CapsuleText {
  const t = useT();
  const platform = platformLabel(platformId);
  const handle = name && `@${name}`;
  switch (kind) {
    case 'nohandle':
      return { t1: t('Not live'), t2: t('Add your {platform} first', { platform }) };
    case 'connecting':
      return {
        t1: t('Finding your LIVE'),
        t2: handle ? t('On {platform} as {handle}', { platform, handle }) : t('On {platform}', { platform }),
      };
    case 'err-offline':
      return {
        t1: t("You're not LIVE on {platform}", { platform }),
        t2: t('Start your LIVE, then try again'),
        call: t('Start your LIVE in the {platform} app, then press Try again.', { platform }),
      };
    case 'err-notfound':
      return {
        t1: handle ? t("Can't find {handle}", { handle }) : t("Couldn't connect"),
        t2: t('Check the username is right'),
        call: t('Check it matches your {platform} profile, then press Fix username.', { platform }),
      };
    case 'err-generic': {
      const reason = statusWords(error ?? '', t) || t('Failed to connect');
      return { t1: t("Couldn't connect"), t2: reason, call: reason };
    }
    case 'reconnecting':
      return { t1: t('Reconnecting…'), t2: t('Your LIVE is still going') };
    default:
      return { t1: t('Not live'), t2: t('Start your {platform} LIVE first', { platform }) };
  }
}

const FIRST_SHORTENED = 100_000;

export const formatGiftValue = (value: number): string => formatNumber(getLocale(), value, FIRST_SHORTENED);

const UNIT_KEYS: ReadonlyMap<string, TextKey> = new Map([
  ['jewels', textKey('Jewels this stream')],
  ['bits', textKey('Bits this stream')],
  ['kicks', textKey('Kicks this stream')],
  ['currency', textKey('Gift value this stream')],
]);

/** The tooltip of the gift value, to be looked up. */
export const giftUnitKey = (unit: string): TextKey => UNIT_KEYS.get(unit) ?? textKey('Diamonds this stream');
