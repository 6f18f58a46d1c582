import { useLayoutEffect, useState } from 'react';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { cx } from '#shared/cx.ts';
import { retryImageOnce } from './art.tsx';
import styles from './blurred-art.module.css';

/** How far a picture's mirrored edges are drawn out. */
const STRETCH = 16;

/** Draws the picture where its styles place it, then applies their filter to the whole canvas. */
function paint(canvas: HTMLCanvasElement, image: HTMLImageElement, isContinued: boolean): void {
  const { naturalWidth, naturalHeight, clientWidth, clientHeight } = image;
  if (!naturalWidth || !naturalHeight || !clientWidth || !clientHeight) return;
  // A canvas on the graphics processor would be a layer of its own, and blended anew with each frame.
  const c = canvas.getContext('2d', { willReadFrequently: true });
  if (!c) return;
  canvas.width = canvas.clientWidth;
  canvas.height = canvas.clientHeight;
  c.imageSmoothingQuality = 'medium';
  const [place, whole] = [getComputedStyle(image), getComputedStyle(canvas)];
  const [boxWidth, boxHeight] = [Number.parseFloat(place.width), Number.parseFloat(place.height)];
  const scale = Math.max(boxWidth / naturalWidth, boxHeight / naturalHeight);
  const [width, height] = [naturalWidth * scale, naturalHeight * scale];
  const x = Number.parseFloat(place.left) - Number.parseFloat(whole.left) + (boxWidth - width) / 2;
  const y = Number.parseFloat(place.top) - Number.parseFloat(whole.top) + (boxHeight - height) / 2;
  if (isContinued) {
    // A pixel below the picture, or its soft edge would show as a seam.
    c.setTransform(-STRETCH, 0, 0, 1, x + 1, 0);
    c.drawImage(image, 0, y, width, height);
    c.setTransform(-STRETCH, 0, 0, 1, x + width - 1, 0);
    c.drawImage(image, -width, y, width, height);
    c.resetTransform();
  }
  c.drawImage(image, x, y, width, height);
  if (isContinued) {
    const { width: across, height: down } = canvas;
    const last = Math.floor(y + height) - 1;
    c.drawImage(canvas, 0, y, across, 1, 0, 0, across, y);
    c.drawImage(canvas, 0, last, across, 1, 0, last, across, down - last);
  }
  c.globalCompositeOperation = 'copy';
  c.filter = place.filter;
  c.drawImage(canvas, 0, 0);
}

interface CopyProps {
  src: string;
  /** Mirrors the picture's edges to both sides, and draws out its first and last row. */
  isContinued?: boolean;
}

/**
 * A picture with its filter, as a bitmap: a filter on the page would be computed anew with each frame, whatever moves
 * elsewhere in the window. The image itself is hidden; its styles say where and how the canvas shows it.
 */
export function FilteredCopy({ src, isContinued = false }: CopyProps) {
  const [image, setImage] = useState<HTMLImageElement | null>(null);
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null);
  const [loads, setLoads] = useState(0);
  const picture = useBoxSize(image);
  const whole = useBoxSize(canvas);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new size or a loaded picture has to be painted.
  useLayoutEffect(() => {
    if (canvas && image) paint(canvas, image, isContinued);
  }, [canvas, image, isContinued, loads, picture, whole]);
  return (
    <>
      <img
        ref={setImage}
        className={styles.source}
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
 * A picture's colours, filling the positioned parent. A small copy is blurred and then enlarged, which costs a fraction
 * of a blur at full size. `--blur` is the radius before the eightfold enlargement, `--light` the brightness.
 */
export const BlurredArt = ({ src, className }: { src: string; className?: string }) => (
  <span className={cx(styles.blurred, className)} aria-hidden>
    <FilteredCopy key={src} src={src} />
  </span>
);
