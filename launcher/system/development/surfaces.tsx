import { Poster } from '#launcher/kit/art/poster.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import { EmptyState, QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { Progress } from '#launcher/kit/progress.tsx';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';
import styles from './showcase.module.css';

const COLOURS = ['ground', 'bar', 'panel', 'raised', 'lift', 'accent', 'live', 'ok', 'warn', 'bad', 'info'];
const ON_LIGHT = ['accent', 'ok', 'warn', 'bad', 'info'];

export const ColourSamples = () => (
  <Card title="Colours">
    <div className={styles.swatches}>
      {COLOURS.map((name) => (
        <span
          key={name}
          style={{
            background: `var(--${name})`,
            color: ON_LIGHT.includes(name) ? 'var(--accent-ink)' : 'var(--live-ink)',
          }}
        >
          {name}
        </span>
      ))}
    </div>
  </Card>
);

export const StateSamples = () => (
  <>
    <Card title="States">
      <div className={styles.wrap}>
        <Pill tone="ok">Connected</Pill>
        <Pill tone="warn">Waiting</Pill>
        <Pill tone="bad">Failed</Pill>
        <Pill tone="live">LIVE</Pill>
        <Pill tone="off">Off</Pill>
      </div>
      <Progress label="Installing mod" percent={62} detail="62% · 8 s left" />
      <Progress label="Looking for your games" />
      <SkeletonLines />
      <p>
        Press <Keys keys={['Ctrl', 'K']} /> in the game
      </p>
    </Card>
    <Card>
      <EmptyState
        icon={<QlIcon name="gift" />}
        title="No gift events yet"
        action={<Button look="primary">New gift event</Button>}
      >
        Pick a gift and say what it does in the game.
      </EmptyState>
    </Card>
    <Card title="Loading">
      <QsPanelLoading rows={2} />
    </Card>
    <Card>
      <QsPanelError
        title="Your sounds didn’t load"
        error={new Error('fetch failed')}
        onRetry={() => {}}
        retrying={false}
      />
    </Card>
  </>
);

const GAMES: [string, string | null][] = [
  ['Skyward Isles', sunset('#5b3df0', '#38b6d8')],
  ['Rust Harbor', sunset('#e0742f', '#7a2f1d')],
  ['Moss & Mire', sunset('#2fa77a', '#14463a')],
  ['Night Freight', null],
];

function sunset(from: string, to: string): string {
  const stops = `<stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/>`;
  const gradient = `<linearGradient id="a" x2="1" y2="1">${stops}</linearGradient>`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="80" height="100">${gradient}<rect width="80" height="100" fill="url(#a)"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

export const PosterSamples = () => (
  <Card title="Your games" count={GAMES.length}>
    <div className={styles.posters}>
      {GAMES.map(([name, src], index) => (
        <Poster key={name} name={name} src={src} selected={index === 0} />
      ))}
    </div>
  </Card>
);

export const TypeSamples = () => (
  <Card title="Type">
    <div>
      <p className={styles.number}>12,480</p>
      <h2>Sheet title</h2>
      <p>Body text, fourteen on twenty.</p>
      <p className={styles.small}>Small print and hints.</p>
    </div>
  </Card>
);
