import type { Clock } from '#shared/clock.ts';
import { activityLabel } from '#shared/live/activity-labels.ts';
import type { LiveChatPayload } from '#shared/live/events.ts';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { ttsAudienceAllows } from '#shared/tts/audience.ts';
import type { TtsPlayMessage } from '#shared/tts/generation.ts';
import { checkMessage } from '#shared/tts/message-check.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { voiceFor } from '#shared/tts/voice-for.ts';
import { isRecent } from '../live/cooldowns.ts';
import type { GenerateTts } from './generate-tts.ts';

const PAUSE_BETWEEN_MESSAGES_MS = 500;
const SHOWN_LETTERS = 60;

export interface TtsGateDependencies {
  clock: Pick<Clock, 'now'>;
  /** From 0 up to, but not including, 1. */
  random(): number;
  /** The current settings. */
  settings(): TtsSettings;
  /** The enabled entry of an always-read viewer, by lower-case handle. */
  alwaysRead(handle: string): Pick<TtsUserOverride, 'voice'> | undefined;
  generateTts: GenerateTts;
  play(message: TtsPlayMessage): void;
  logEvent(entry: LiveEventLogEntry): void;
  log: Log;
}

function shorten(text: string): string {
  const letters = [...text];
  return letters.length > SHOWN_LETTERS ? `${letters.slice(0, SHOWN_LETTERS).join('')}…` : text;
}

/** Reads aloud the chat messages that the streamer's rules let through. */
export class TtsGate {
  private lastMessageAt: number | undefined;
  private readonly lastMessageOf = new Map<string, number>();
  /** Speech that was requested in an earlier session is dropped. */
  private session = 0;

  constructor(private readonly deps: TtsGateDependencies) {}

  handleChatForTts(chat: LiveChatPayload): void {
    const settings = this.deps.settings();
    if (!settings.enabled || (settings.blockMentions && chat.atUser)) return;
    const checked = checkMessage(chat.comment, settings);
    if (checked.kind !== 'pass') return;

    const handle = chat.user?.handle?.toLowerCase() ?? '';
    const entry = handle ? this.deps.alwaysRead(handle) : undefined;
    const mayPass = entry || (settings.allowModerators && chat.isModerator === true);
    if (!mayPass && !ttsAudienceAllows(settings, chat)) return;
    if (!this.takeTurn(handle, settings.userCooldownMs)) return;

    void this.speak(checked.spoken, voiceFor(entry, settings, this.deps.random), settings.volume);
  }

  /** For the start and the end of a session: resets the cooldowns, and drops pending speech. */
  clear(): void {
    this.session += 1;
    this.lastMessageAt = undefined;
    this.lastMessageOf.clear();
  }

  /** Removes expired cooldowns. */
  sweep(): void {
    const now = this.deps.clock.now();
    const { userCooldownMs } = this.deps.settings();
    for (const [handle, at] of this.lastMessageOf) {
      if (now - at >= userCooldownMs) this.lastMessageOf.delete(handle);
    }
  }

  /** The global cooldown comes first: a message that it blocks doesn't start its viewer's own. */
  private takeTurn(handle: string, cooldownMs: number): boolean {
    const now = this.deps.clock.now();
    if (isRecent(this.lastMessageAt, now, PAUSE_BETWEEN_MESSAGES_MS)) return false;
    if (handle && cooldownMs > 0) {
      if (isRecent(this.lastMessageOf.get(handle), now, cooldownMs)) return false;
      this.lastMessageOf.set(handle, now);
    }
    this.lastMessageAt = now;
    return true;
  }

  private async speak(text: string, voice: string, volume: number): Promise<void> {
    const { generateTts, play, logEvent, log, clock, settings } = this.deps;
    const { session } = this;
    try {
      const speech = await generateTts(text, voice);
      if (session !== this.session) return;
      if (!speech.ok) return log('warn', 'TTS: generation failed', { error: speech.error });
      play({ audioBase64: speech.base64, volume, gapMs: settings().playbackGapMs });
      logEvent({ trigger: 'chat', label: activityLabel.speech(shorten(text)), timestamp: clock.now() });
    } catch (error) {
      log('warn', 'TTS: unexpected error', { error: errorText(error) });
    }
  }
}
