import type { ReactNode } from 'react';
import { useState } from 'react';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';

interface Props {
  url: string | null | undefined;
  /** In pixels; a class may size it instead. */
  size?: number;
  className?: string;
  /** Stands in for the gift icon. */
  fallback?: ReactNode;
}

/** A gift's picture, or the gift icon when it has none or it doesn't load. */
export function GiftArt({ url, size, className, fallback }: Props) {
  const [failedUrl, setFailedUrl] = useState<string>();
  if (!url || url === failedUrl)
    return fallback ?? <Glyph drawing={shapes.gift} size={size} className={className} />;
  return (
    <img
      src={url}
      alt=""
      width={size}
      height={size}
      className={className}
      draggable={false}
      loading="lazy"
      decoding="async"
      onError={() => setFailedUrl(url)}
    />
  );
}
