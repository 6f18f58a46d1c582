/** What the speech service takes. */
export const TTS_GENERATION_LIMITS = { text: { min: 1, max: 400 }, voice: { min: 1, max: 100 } } as const;
export const TTS_GENERATION_TIMEOUTS = { desktop: 15_000 } as const;
/** What would be said later isn't said at all: by then the chat talks about something else. */
export const LONGEST_SPEECH_WAIT_MS = 20_000;

/** One clip for the interface, which plays them one after another. */
export type TtsPlayMessage = {
  /** MP3. */
  audioBase64: string;
  /** What it says. */
  text: string;
  volume: number;
  /** The pause between two clips. */
  gapMs: number;
};

export const TTS_PLAYBACK_ISSUE_REASONS = ['stalled', 'paused', 'media-error', 'play-rejected'] as const;
/** A clip that stopped playing and was skipped. */
export type TtsPlaybackIssue = {
  reason: (typeof TTS_PLAYBACK_ISSUE_REASONS)[number];
  positionMs: number | null;
  queued: number;
  detail?: string;
};
