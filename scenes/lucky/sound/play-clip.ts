const FADE_STEPS = 10;
const FADE_STEP_MS = 30;

export interface LuckyClipPlayback {
  started: boolean;
  /** Fades a clip that has started, and cancels one that hasn't. */
  stop: () => void;
}

function fadeOut(audio: HTMLAudioElement): void {
  const { volume } = audio;
  let left = FADE_STEPS;
  const timer = setInterval(() => {
    audio.volume = (volume * --left) / FADE_STEPS;
    if (left > 0) return;
    clearInterval(timer);
    audio.pause();
  }, FADE_STEP_MS);
}

/** Loads the clip now and plays it after the delay. One that can't be played leaves the landing silent. */
export function playLuckyClip(url: string, delayMs: number, volume: number): LuckyClipPlayback {
  const audio = Object.assign(new Audio(), { preload: 'auto', crossOrigin: 'anonymous', volume, src: url });
  const timer = setTimeout(() => {
    playback.started = true;
    audio.play().catch(() => {});
  }, delayMs);
  let isStopped = false;
  const playback = {
    started: false,
    stop() {
      if (isStopped) return;
      isStopped = true;
      if (playback.started) return fadeOut(audio);
      clearTimeout(timer);
      audio.removeAttribute('src');
      audio.load();
    },
  };
  return playback;
}
