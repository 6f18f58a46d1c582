import type { TtsPlaybackIssue, TtsPlayMessage } from '#shared/tts/generation.ts';
import { LONGEST_SPEECH_WAIT_MS } from '#shared/tts/generation.ts';
import { errorDetail, mediaErrorDetail, silence, watchForStall } from './audio-element.ts';
import { playOnConfiguredAudioOutput } from './audio-output.ts';
import { clampVolume } from './remote-sound.ts';

/** A busy chat is faster than any voice. What was said longest ago is missed least. */
const MAX_WAITING = 30;

interface Dependencies {
  createAudio?: (url: string) => HTMLAudioElement;
  play?: (audio: HTMLAudioElement) => Promise<void>;
  /** Asked as a clip's turn comes: the streamer may have blocked one of its words meanwhile. */
  mayBegin?: (text: string) => boolean;
  /** Hears of each clip that was skipped. */
  onIssue?: (issue: TtsPlaybackIssue) => void;
  now?: () => number;
}

interface Ending {
  /** Absent when the clip played to its end. */
  reason?: TtsPlaybackIssue['reason'];
  detail?: string;
}

/** Speaks one clip after another, with the streamer's pause between them. A clip that gets stuck holds up no other. */
export function createTtsPlayer({
  createAudio = (url) => new Audio(url),
  play = playOnConfiguredAudioOutput,
  mayBegin = () => true,
  onIssue = () => {},
  now = () => performance.now(),
}: Dependencies = {}) {
  let waiting: (TtsPlayMessage & { since: number })[] = [];
  let gapMs = 0;
  /** Ends the clip that is being spoken. */
  let finish: ((ending: Ending) => void) | null = null;
  let gapTimer: ReturnType<typeof setTimeout> | undefined;
  let isDisposed = false;

  function report({ reason, detail }: Ending, position: number): void {
    if (!reason) return;
    const positionMs = Number.isFinite(position) ? Math.round(position * 1000) : 0;
    try {
      onIssue({ reason, positionMs, queued: waiting.length, detail });
    } catch {
      // The next clip matters more.
    }
  }

  function pauseThenNext(): void {
    finish = null;
    if (isDisposed) return;
    if (gapMs > 0) gapTimer = setTimeout(next, gapMs);
    else next();
  }

  function next(): void {
    clearTimeout(gapTimer);
    gapTimer = undefined;
    let clip = waiting.shift();
    while (clip && (now() - clip.since >= LONGEST_SPEECH_WAIT_MS || !mayBegin(clip.text)))
      clip = waiting.shift();
    if (clip) speak(clip);
  }

  function speak({ audioBase64, volume }: TtsPlayMessage): void {
    let audio: HTMLAudioElement;
    try {
      audio = createAudio(`data:audio/mp3;base64,${audioBase64}`);
      audio.volume = clampVolume(volume);
    } catch (error) {
      report({ reason: 'media-error', detail: errorDetail(error) }, 0);
      return pauseThenNext();
    }

    const listening = new AbortController();
    const unwatch = watchForStall(audio, () => end({ reason: 'stalled' }), now);
    function end(ending: Ending): void {
      if (listening.signal.aborted) return;
      listening.abort();
      unwatch();
      report(ending, audio.currentTime);
      if (ending.reason || isDisposed) silence(audio);
      pauseThenNext();
    }
    const on = (event: string, ending: () => Ending) =>
      audio.addEventListener(event, () => end(ending()), { signal: listening.signal });
    on('ended', () => ({}));
    on('error', () => ({ reason: 'media-error', detail: mediaErrorDetail(audio) }));
    // The platform also pauses a clip that has reached its end.
    on('pause', () => (audio.ended ? {} : { reason: 'paused' }));

    finish = end;
    const refused = (error: unknown) => end({ reason: 'play-rejected', detail: errorDetail(error) });
    try {
      play(audio).catch(refused);
    } catch (error) {
      refused(error);
    }
  }

  return {
    enqueue(clip: TtsPlayMessage): void {
      if (isDisposed) return;
      waiting = [...waiting, { ...clip, since: now() }].slice(-MAX_WAITING);
      gapMs = Number.isFinite(clip.gapMs) ? Math.max(0, clip.gapMs) : 0;
      if (!finish && gapTimer === undefined) next();
    },

    /** Stops for good. */
    dispose(): void {
      isDisposed = true;
      waiting = [];
      clearTimeout(gapTimer);
      finish?.({});
    },
  };
}
