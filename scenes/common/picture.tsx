import type { CSSProperties, ReactNode } from 'react';
import { useEffect, useState } from 'react';

const RETRY_MS = 60_000;

interface PictureProps {
  src: string | null | undefined;
  /** Shown in place of a picture that is missing or failed to load. */
  fallback: ReactNode;
  /** Wraps the picture, and goes with it when the fallback shows. */
  frame?: (picture: ReactNode) => ReactNode;
  className?: string;
  style?: CSSProperties;
}

/** A decorative picture. One that failed is retried out of sight, because a stream page stays open for hours. */
export function Picture({ src, fallback, frame, className, style }: PictureProps) {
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
      src={src}
      alt=""
      className={className}
      style={style}
      referrerPolicy="no-referrer"
      draggable={false}
      onError={() => setFailedSrc(src)}
    />
  );
  return frame ? frame(picture) : picture;
}
