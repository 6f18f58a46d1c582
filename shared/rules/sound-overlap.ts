import { leadingWholeNumber } from '../tts/stored-numbers.ts';

/** What happens when a sound comes while others play. The names are those under which the service stores them. */
export type SoundOverlapSettings = {
  mode: 'off' | 'bouncer' | 'priority' | 'cooldown';
  bouncer_max: number;
  bouncer_overflow: 'stop-oldest' | 'drop-new';
  priority_default: number;
  priority_overlap: 'duck' | 'skip';
  cooldown_ms: number;
  cooldown_scope: 'category' | 'same-sound';
};

type Stored = Readonly<Record<string, string | undefined>>;

const oneOf = <T extends string>(choices: readonly [T, ...T[]], stored: string | undefined): T =>
  choices.find((choice) => choice === stored) ?? choices[0];
const within = (min: number, max: number, value: number) => Math.min(max, Math.max(min, value));

export const parseSoundOverlapSettings = (stored: Stored): SoundOverlapSettings => ({
  mode: oneOf(['off', 'bouncer', 'priority', 'cooldown'], stored.mode),
  // No sound at all would be no choice.
  bouncer_max: within(1, 10, leadingWholeNumber(stored.bouncer_max) || 3),
  bouncer_overflow: oneOf(['stop-oldest', 'drop-new'], stored.bouncer_overflow),
  priority_default: within(0, 100, leadingWholeNumber(stored.priority_default) ?? 50),
  priority_overlap: oneOf(['duck', 'skip'], stored.priority_overlap),
  cooldown_ms: within(0, 5000, leadingWholeNumber(stored.cooldown_ms) ?? 500),
  cooldown_scope: oneOf(['category', 'same-sound'], stored.cooldown_scope),
});
