import type { NumberedScare } from '#shared/app/scare-window.ts';
import type { Cancel, Clock } from '#shared/clock.ts';

const DEFAULT_DURATION_MS = 3000;
/** As long as the style sheet lets the picture vanish. */
const FADE_OUT_MS = 300;

interface Dependencies {
  /** The middle of the window. */
  holder: HTMLElement;
  /** Completes when the picture can be drawn. */
  loadPicture(address: string): Promise<HTMLImageElement>;
  /** The same, for a picture whose animation has begun: the new one begins at its beginning. */
  renewPicture(address: string): Promise<HTMLImageElement>;
  /** The scare with this number is over. */
  onOver(id: number): void;
  clock: Clock;
}

/** Shows one picture at a time; a new one always wins over the one on screen. */
export function createScareStage({ holder, loadPicture, renewPicture, onOver, clock }: Dependencies) {
  const pictures = new Map<string, Promise<HTMLImageElement>>();
  const renewing = new Set<string>();
  let current: NumberedScare | null = null;
  let cancelTimer: Cancel = () => {};

  /** Each picture is loaded once, unless it failed. */
  function pictureAt(address: string): Promise<HTMLImageElement> {
    const known = pictures.get(address);
    if (known) return known;
    const loading = loadPicture(address);
    pictures.set(address, loading);
    loading.catch(() => pictures.delete(address));
    return loading;
  }

  /** Ahead of its next turn, which mustn't wait. Until then, or when it fails, the old one is shown again. */
  async function renew(address: string): Promise<void> {
    if (renewing.has(address)) return;
    renewing.add(address);
    const picture = await renewPicture(address).catch(() => null);
    if (picture) pictures.set(address, Promise.resolve(picture));
    renewing.delete(address);
  }

  function clear(): void {
    cancelTimer();
    holder.removeAttribute('data-phase');
    holder.replaceChildren();
  }

  function end({ id }: NumberedScare): void {
    clear();
    onOver(id);
  }

  function present(scare: NumberedScare, picture: HTMLImageElement): void {
    picture.style.transform = `scale(${(scare.mediaSize || 100) / 100})`;
    holder.replaceChildren(picture);
    holder.dataset.phase = 'shown';
    cancelTimer = clock.after(scare.displayDurationMs || DEFAULT_DURATION_MS, () => {
      holder.dataset.phase = 'leaving';
      cancelTimer = clock.after(FADE_OUT_MS, () => end(scare));
    });
  }

  return async (scare: NumberedScare): Promise<void> => {
    current = scare;
    clear();
    if (!scare.mediaUrl) return;
    const picture = await pictureAt(scare.mediaUrl).catch(() => null);
    if (current !== scare) return;
    if (!picture) return end(scare);
    present(scare, picture);
    void renew(scare.mediaUrl);
  };
}
