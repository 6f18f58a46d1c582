import type { CSSProperties, ReactNode } from 'react';
import { useEffect, useState } from 'react';

const RETRY_MS = 60_000;

interface PictureProps {
  src: string | null | undefined;
  /** Shown in place of a picture that is missing or failed to load. */
  fallback: ReactNode;
  /** Wraps the picture, and goes with it when the fallback shows. */
  frame?: (picture: ReactNode) => ReactNode;
  /** Without it the picture is a decoration. */
  alt?: string;
  loading?: 'lazy';
  className?: string;
  style?: CSSProperties;
}

/** One that failed is retried out of sight, because a stream page stays open for hours. */
export function Picture({ src, fallback, frame, alt = '', ...image }: PictureProps) {
  const [failedSrc, setFailedSrc] = useState<string | null>(null);
  const hasFailed = failedSrc === src;
  useEffect(() => {
    if (!src || !hasFailed) return;
    const probe = new Image();
    probe.referrerPolicy = 'no-referrer';
    probe.onload = () => setFailedSrc(null);
    const timer = setInterval(() => probe.setAttribute('src', src), RETRY_MS);
    return () => {
      clearInterval(timer);
      probe.onload = null;
    };
  }, [src, hasFailed]);

  if (!src || hasFailed) return fallback;
  const picture = (
    <img
      {...image}
      src={src}
      alt={alt}
      referrerPolicy="no-referrer"
      draggable={false}
      onError={() => setFailedSrc(src)}
    />
  );
  return frame ? frame(picture) : picture;
}
