import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { cx } from '#shared/cx.ts';
import type { GiftDrop } from '../common/gift-drops.ts';
import { BODY, JarBack, JarFront, JarWall } from './art.tsx';
import { Engine } from './engine.ts';
import type { GiftSizing } from './physics/jar.ts';
import { INNER_PATH } from './physics/jar.ts';
import styles from './stage.module.css';

/** Short enough for other sources in the same process, which go on moving. */
const STREAM_REBUILD_MS = 50;

/** A size slider that is being dragged rebuilds the pile only once. */
const RESIZE_DELAY_MS = 200;

/** Pictures are larger than their bodies, and their corners would stick through the glass. Above the lip all is open. */
const WITHIN_GLASS = { clipPath: `path('${INNER_PATH} H800 V0 H0 V92 Z')` };

const WITHIN_BODY = { clipPath: `path('${BODY}')` };

const GLINT_REST_MS = 4900;

/** A light that crosses the glass now and then. Between two glints nothing is animated, so that no frames are drawn. */
function Sheen() {
  const [isResting, setResting] = useState(true);
  useEffect(() => {
    if (!isResting) return;
    const timer = setTimeout(() => setResting(false), GLINT_REST_MS);
    return () => clearTimeout(timer);
  }, [isResting]);
  return (
    <div className={cx(styles.sheen, !isResting && styles.glint)} onAnimationEnd={() => setResting(true)} />
  );
}

interface CoinJarStageProps {
  /** The gifts so far, oldest first. */
  drops: readonly GiftDrop[];
  sizing: GiftSizing;
  /** From 0 to 1. */
  volume: number;
  still?: boolean;
  /** How long a frame may work on a pile that is built anew. A stream page has little else to do. */
  rebuildMs?: number;
}

function useSettled(value: number): number {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), RESIZE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [value]);
  return settled;
}

/** A glass jar on 800 by 600 pixels, into which every gift drops. */
export function CoinJarStage({
  drops,
  sizing,
  volume,
  still = false,
  rebuildMs = STREAM_REBUILD_MS,
}: CoinJarStageProps) {
  const innerCanvas = useRef<HTMLCanvasElement>(null);
  const outerCanvas = useRef<HTMLCanvasElement>(null);
  const engine = useRef<Engine>(null);
  const [isFull, setFull] = useState(false);
  const scale = useSettled(sizing.scale);
  const bigMax = useSettled(sizing.bigMax);
  const latest = useEffectEvent(() => ({ drops, volume, still, rebuildMs }));

  useEffect(() => engine.current?.take(drops), [drops]);

  useEffect(() => {
    const inner = innerCanvas.current?.getContext('2d');
    const outer = outerCanvas.current?.getContext('2d');
    if (!inner || !outer) return;
    const started = new Engine(
      { scale, bigMax },
      { inner, outer, settings: latest, onFull: () => setFull(true) },
    );
    started.take(latest().drops);
    engine.current = started;
    return () => {
      started.dispose();
      engine.current = null;
    };
  }, [scale, bigMax]);

  return (
    <div className={cx('kvrcj', styles.stage, isFull && styles.full, still && styles.still)}>
      <JarBack />
      <canvas ref={innerCanvas} style={WITHIN_GLASS} />
      <JarWall />
      <div style={WITHIN_BODY}>
        <Sheen />
      </div>
      <JarFront />
      <canvas ref={outerCanvas} />
    </div>
  );
}
