/*
 * Draws fixed samples of the kit's parts in cards: the palette, the states, the text sizes. The
 * components take no props and hold no state. The swatches come from two lists of names that must
 * agree with the CSS custom properties; the rest is written out by hand.
 */
import { Button } from '../button.tsx';
import { Card } from '../card.tsx';
import { QlIcon } from '../icons/launcher-icons.tsx';
import { Keys } from '../keys.tsx';
import { EmptyState } from '../panel-states.tsx';
import { Pill } from '../pill.tsx';
import { Progress } from '../progress.tsx';
import { SkeletonLines } from '../skeleton.tsx';
import styles from './showcase.module.css';

/**
 * Each name is caption, React key and custom property at once: "warn" paints with `var(--warn)`.
 * Names must therefore be unique, and one without a property gets no background.
 */
const COLOURS = ['ground', 'bar', 'panel', 'raised', 'lift', 'accent', 'live', 'ok', 'warn', 'bad', 'info'];
/**
 * Swatches whose caption takes `--accent-ink`; the others inherit their text colour. A name counts
 * here only if `COLOURS` has it too.
 */
const ON_LIGHT = ['accent', 'ok', 'warn', 'bad', 'info'];

export const ColourSamples = () => (
  <Card title="Colours">
    <div className={styles.swatches}>
      {COLOURS.map((name) => (
        <span
          key={name}
          style={{
            background: `var(--${name})`,
            color: ON_LIGHT.includes(name) ? 'var(--accent-ink)' : undefined,
          }}
        >
          {name}
        </span>
      ))}
    </div>
  </Card>
);

/**
 * The second `Progress` gets no `percent`, so both ways of calling it are on view.
 */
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
  </>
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
