/** A stream page stays open for hours, so a failure must not last. */
const RETRY_MS = 60_000;

interface CachedPicture {
  image: HTMLImageElement;
  isLoaded: boolean;
  retryAt: number;
}

const pictures = new Map<string, CachedPicture>();
const listeners = new Set<() => void>();

function load(address: string): void {
  const entry = { image: new Image(), isLoaded: false, retryAt: Number.POSITIVE_INFINITY };
  const { image } = entry;
  image.decoding = 'async';
  image.referrerPolicy = 'no-referrer';
  image.onload = () => {
    entry.isLoaded = image.naturalWidth > 0;
    for (const listener of listeners) listener();
  };
  image.onerror = () => {
    entry.retryAt = performance.now() + RETRY_MS;
  };
  image.src = address;
  pictures.set(address, entry);
}

/** The picture once it has loaded. The first call starts the load; all stages of the page share it. */
export function picture(address: string | null): HTMLImageElement | null {
  if (!address) return null;
  const entry = pictures.get(address);
  if (entry?.isLoaded) return entry.image;
  if (!entry || performance.now() >= entry.retryAt) load(address);
  return null;
}

export function onPictureLoad(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
