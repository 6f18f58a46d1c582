import type { SyntheticEvent } from 'react';
import { useLayoutEffect, useRef, useState } from 'react';
import { retryImageOnce } from './art.tsx';

const naturalRatio = (image: HTMLImageElement | null): number | null =>
  image?.complete && image.naturalWidth && image.naturalHeight
    ? image.naturalWidth / image.naturalHeight
    : null;

/**
 * A picture's width by its height, null until it has loaded. Spread `frame` on the image, and key the component by
 * the address. A broken picture is tried once more before `onFailed`.
 */
export function useMeasuredArt(onFailed: () => void) {
  const ref = useRef<HTMLImageElement>(null);
  const [measured, setMeasured] = useState<number | null>(null);
  const onLoad = () => setMeasured(naturalRatio(ref.current));
  // A cached image may have loaded before `onLoad` was attached.
  useLayoutEffect(() => setMeasured(naturalRatio(ref.current)), []);
  const onError = ({ currentTarget }: SyntheticEvent<HTMLImageElement>) =>
    currentTarget.dataset.cbRetried ? onFailed() : retryImageOnce(currentTarget);
  return { measured, frame: { ref, onLoad, onError } };
}
