import type { Page } from 'puppeteer-core';

/** What a sound was told to do; there may be no sound card to play it. */
export interface HeardSound {
  /** The file's name; "speech" for a spoken clip. */
  name: string;
  volume: number;
  device: string;
  /** How it ended; "playing" until then. */
  end: 'playing' | 'ended' | 'paused' | 'failed';
}

/** Runs in the page, also after each reload. */
function listen(): void {
  const heard: HeardSound[] = [];
  Object.assign(window, { heard });
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function () {
    const audio = this as HTMLAudioElement & { sinkId: string };
    const name = audio.src.startsWith('data:')
      ? 'speech'
      : decodeURIComponent(audio.src.split('/').at(-1) ?? '');
    const sound: HeardSound = { name, volume: audio.volume, device: audio.sinkId, end: 'playing' };
    heard.push(sound);
    const endWith = (end: HeardSound['end']) => () => {
      if (sound.end === 'playing') sound.end = end;
    };
    audio.addEventListener('ended', endWith('ended'));
    audio.addEventListener('pause', () => endWith(audio.ended ? 'ended' : 'paused')());
    audio.addEventListener('error', endWith('failed'));
    // A sound that lets go of its file says nothing of the pause before.
    audio.addEventListener('emptied', endWith('paused'));
    return play.call(audio);
  };
}

/** Every sound that the page plays from now on, in order. Asked again after a reload, it begins anew. */
export async function heardSounds(page: Page): Promise<() => Promise<HeardSound[]>> {
  await page.evaluateOnNewDocument(listen);
  await page.evaluate(listen);
  return () => page.evaluate(() => Reflect.get(window, 'heard') as HeardSound[]);
}

/** A synthesized tone, as it was scheduled. */
export interface HeardTone {
  wave: OscillatorType;
  hz: number;
  /** When it is due, by the page's `performance.now()`. */
  atMs: number;
}

/** Runs in the page. */
function listenToTones(): void {
  const tones: HeardTone[] = [];
  Object.assign(window, { tones });
  // The audio clock runs in bursts on a busy machine: it is set against the page's where the page reads it.
  let audioOriginMs = 0;
  const clock = Object.getOwnPropertyDescriptor(BaseAudioContext.prototype, 'currentTime');
  Object.defineProperty(BaseAudioContext.prototype, 'currentTime', {
    get() {
      const seconds: number = clock?.get?.call(this);
      audioOriginMs = performance.now() - seconds * 1000;
      return seconds;
    },
  });
  const { start } = OscillatorNode.prototype;
  OscillatorNode.prototype.start = function (when = 0) {
    tones.push({ wave: this.type, hz: this.frequency.value, atMs: audioOriginMs + when * 1000 });
    start.call(this, when);
  };
}

/** Every tone that the page schedules from now on, in order. */
export async function heardTones(page: Page): Promise<() => Promise<HeardTone[]>> {
  await page.evaluate(listenToTones);
  return () => page.evaluate(() => Reflect.get(window, 'tones') as HeardTone[]);
}
