const DETAIL_LIMIT = 300;
const WATCHDOG_INTERVAL_MS = 2000;
const STALL_LIMIT_MS = 10_000;

/** What a failure says of itself, short enough for the log. */
export function errorDetail(error: unknown): string | undefined {
  if (typeof error === 'string') return error.slice(0, DETAIL_LIMIT);
  if (typeof error !== 'object' || error === null || !('message' in error)) return undefined;
  const name = 'name' in error && typeof error.name === 'string' ? `${error.name}: ` : '';
  return `${name}${error.message}`.slice(0, DETAIL_LIMIT);
}

export function mediaErrorDetail({ error }: HTMLAudioElement): string | undefined {
  if (!error) return undefined;
  return [`MediaError ${error.code}`, error.message].filter(Boolean).join(': ').slice(0, DETAIL_LIMIT);
}

/** Stops a sound for good and lets go of its data. */
export function silence(audio: HTMLAudioElement): void {
  try {
    audio.pause();
    audio.removeAttribute('src');
    audio.load();
  } catch {
    // It is silent already.
  }
}

/** Some sounds stall without an error: tells once when one hasn't moved for 10 seconds. Returns what ends the watch. */
export function watchForStall(
  audio: HTMLAudioElement,
  onStall: () => void,
  now = () => performance.now(),
): () => void {
  let position = audio.currentTime;
  let movedAt = now();
  const timer = setInterval(() => {
    if (audio.currentTime !== position) {
      position = audio.currentTime;
      movedAt = now();
    } else if (now() - movedAt >= STALL_LIMIT_MS) {
      clearInterval(timer);
      onStall();
    }
  }, WATCHDOG_INTERVAL_MS);
  return () => clearInterval(timer);
}
