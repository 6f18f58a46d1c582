/*
 * Reads and writes the sound overlap settings through the effect settings. A failure from there is
 * returned as it is.
 */
import type { soundOverlapRows } from '#shared/channels/sound-overlap.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { ok } from '#shared/result.ts';
import { parseSoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import type { EffectSettings } from '../live/go-live/effect-settings.ts';

/** The interface plays the sounds and applies the policy; here it is only stored. */
export const soundOverlapChannels = ({
  effectSettings: { soundOverlap },
}: {
  effectSettings: Pick<EffectSettings, 'soundOverlap'>;
}): HandlersOf<typeof soundOverlapRows> => ({
  async GET_SOUND_OVERLAP_SETTINGS() {
    const stored = await soundOverlap.read();
    // What was stored is parsed before it goes out, so the interface gets the parsed form and not
    // the raw data.
    return stored.ok ? ok(parseSoundOverlapSettings(stored.data)) : stored;
  },
  async SET_SOUND_OVERLAP_SETTING({ key, value }) {
    // One key is written at a time, and its value as text: a `true` goes out as `'true'`.
    const saved = await soundOverlap.write({ key, value: String(value) });
    return saved.ok ? ok({ success: true }) : saved;
  },
});
