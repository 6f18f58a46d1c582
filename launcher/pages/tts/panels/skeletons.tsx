import type { ReactNode } from 'react';
import { Card } from '#launcher/kit/card.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import styles from './panels.module.css';

const repeat = (count: number, draw: (key: number) => ReactNode) => [...Array(count).keys()].map(draw);

const line = (key: number, first: number, second: number, hasButton: boolean) => (
  <div key={key} className={styles.skeletonRow}>
    <Skeleton width={28} height={28} round />
    <div>
      <Skeleton width={`${first}%`} height={11} />
      <Skeleton width={`${second}%`} height={9} />
    </div>
    {hasButton && <Skeleton width={64} height={26} />}
  </div>
);
const row = (key: number) => line(key, 46, 72, true);
const bar = (key: number) => <Skeleton key={`bar-${key}`} height={34} />;

const SHAPES = {
  flow: [bar(0), ...repeat(5, row)],
  sound: repeat(2, bar),
  feed: [70, 55, 80, 62, 74, 50].map((width, key) => line(key, 30, width, false)),
  ovr: [<Skeleton key="about" width="70%" />, ...repeat(2, row), bar(0)],
  mix: repeat(8, bar),
};
type Kind = keyof typeof SHAPES;

export const SkeletonBody = ({ kind }: { kind: Kind }) => (
  <div className={styles.skeleton} data-kind={kind} aria-hidden>
    {SHAPES[kind]}
  </div>
);

export const SkeletonPanel = ({ title, kind }: { title: string; kind: Kind }) => (
  <Card title={title}>
    <SkeletonBody kind={kind} />
  </Card>
);
