import { join } from 'node:path';
import { isHeld, readJson, writeJsonAtomic } from '#node/files.ts';
import type { AudioOutputPreference } from '#shared/app/settings.ts';
import { keyedQueue } from '#shared/async.ts';
import { isRecord } from '#shared/is-record.ts';
import { isTikTokRegion } from '#shared/live/tiktok-regions.ts';
import type { Locale } from '#shared/locales.ts';
import { isLocale } from '#shared/locales.ts';

const DEFAULTS = {
  jumpscareDisplayMode: 'overlay',
  audioOutputDeviceId: null,
  audioOutputDeviceLabel: null,
  language: null,
  tiktokRegion: null,
  normalizeNicknames: true,
  stripEmoji: true,
};
/** Keys that this version doesn't know stay in the file. */
type Stored = { [K in keyof typeof DEFAULTS]: unknown } & Record<string, unknown>;

const textOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);
const booleanOr = (value: unknown, fallback: boolean): boolean =>
  typeof value === 'boolean' ? value : fallback;

interface Options {
  folder: string;
  /** The system's language tag. */
  systemLocale: string;
}

/** Settings of this machine, not of the account. A change takes effect once it is on the disk. */
export async function openLocalSettings({ folder, systemLocale }: Options) {
  const file = join(folder, 'local-settings.json');
  let settings: Stored = DEFAULTS;
  let isRead = false;
  /** Fails while another program holds the file. In place of a damaged one, the next change writes a whole one. */
  async function read(): Promise<void> {
    const stored = await readJson(file).catch((error) => {
      if (isHeld(error)) throw error;
    });
    settings = { ...DEFAULTS, ...(isRecord(stored) && stored) };
    isRead = true;
  }
  await read().catch(() => {});

  const queue = keyedQueue();
  const change = (changes: Partial<Stored>): Promise<void> =>
    queue(file, async () => {
      // The defaults must not replace what nobody could read.
      if (!isRead) await read();
      const next = { ...settings, ...changes };
      await writeJsonAtomic(file, next);
      settings = next;
    });

  return {
    /** The raw value: the scare window treats anything but "external" as "overlay". */
    getJumpscareDisplayMode: () => settings.jumpscareDisplayMode,
    setJumpscareDisplayMode: (mode: 'overlay' | 'external') => change({ jumpscareDisplayMode: mode }),

    getAudioOutputPreference: (): AudioOutputPreference => ({
      deviceId: textOrNull(settings.audioOutputDeviceId),
      label: textOrNull(settings.audioOutputDeviceLabel),
    }),
    setAudioOutputPreference: ({ deviceId, label }: AudioOutputPreference) =>
      change({ audioOutputDeviceId: deviceId, audioOutputDeviceLabel: label }),

    getAppLanguage(): Locale {
      if (isLocale(settings.language)) return settings.language;
      const system = systemLocale.toLowerCase().split(/[-_]/)[0];
      return isLocale(system) ? system : 'en';
    },
    setAppLanguage: (language: Locale) => change({ language }),

    getTikTokRegion: (): string | null =>
      isTikTokRegion(settings.tiktokRegion) ? settings.tiktokRegion : null,
    setTikTokRegion: (tiktokRegion: string | null) => change({ tiktokRegion }),

    getNicknameSettings: () => ({
      normalizeNicknames: booleanOr(settings.normalizeNicknames, DEFAULTS.normalizeNicknames),
      stripEmoji: booleanOr(settings.stripEmoji, DEFAULTS.stripEmoji),
    }),
    setNormalizeNicknames: (normalizeNicknames: boolean) => change({ normalizeNicknames }),
    setStripEmoji: (stripEmoji: boolean) => change({ stripEmoji }),

    /** Resolves when every change has been written, or has failed. */
    settled: () => queue(file, async () => {}),
  };
}

export type LocalSettings = Awaited<ReturnType<typeof openLocalSettings>>;
