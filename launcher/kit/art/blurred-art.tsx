import { useLayoutEffect, useState } from 'react';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { cx } from '#shared/cx.ts';
import { retryImageOnce } from './art.tsx';
import styles from './blurred-art.module.css';

/** Draws the picture as its styles would show it: covering its box, and filtered. */
function paint(canvas: HTMLCanvasElement, image: HTMLImageElement): void {
  const { naturalWidth, naturalHeight, clientWidth: width, clientHeight: height } = image;
  if (!naturalWidth || !naturalHeight || !width || !height) return;
  // A canvas on the graphics processor would be a layer of its own, and blended anew with each frame.
  const c = canvas.getContext('2d', { willReadFrequently: true });
  if (!c) return;
  canvas.width = width;
  canvas.height = height;
  c.filter = getComputedStyle(image).filter;
  c.imageSmoothingQuality = 'medium';
  const scale = Math.max(width / naturalWidth, height / naturalHeight);
  const drawn = { width: naturalWidth * scale, height: naturalHeight * scale };
  c.drawImage(image, (width - drawn.width) / 2, (height - drawn.height) / 2, drawn.width, drawn.height);
}

function Blurred({ src }: { src: string }) {
  const [image, setImage] = useState<HTMLImageElement | null>(null);
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null);
  const [loads, setLoads] = useState(0);
  const { width, height } = useBoxSize(image);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new size or a loaded picture has to be painted.
  useLayoutEffect(() => {
    if (canvas && image) paint(canvas, image);
  }, [canvas, image, loads, width, height]);
  return (
    <>
      <img
        ref={setImage}
        src={src}
        alt=""
        draggable={false}
        onLoad={() => setLoads((count) => count + 1)}
        onError={({ currentTarget }) => retryImageOnce(currentTarget)}
      />
      <canvas ref={setCanvas} />
    </>
  );
}

/**
 * A picture's colours, filling the positioned parent. A small copy is blurred into a bitmap and then enlarged: a filter
 * on the page would be computed anew with each frame, whatever moves elsewhere in the window. `--blur` is the radius
 * before the eightfold enlargement, `--light` the brightness.
 */
export const BlurredArt = ({ src, className }: { src: string; className?: string }) => (
  <span className={cx(styles.blurred, className)} aria-hidden>
    <Blurred key={src} src={src} />
  </span>
);
