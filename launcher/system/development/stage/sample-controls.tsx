/*
 * Holds the choices for a sample play and turns each change into a new play for the parent. Every
 * control passes its one changed field to `play`, which merges, stores and composes. `OneOf` is
 * the small segmented picker that the queue controls and the stage use as well.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { LUCKY_CARD_DESIGNS, LUCKY_WHEEL_DESIGNS } from '#shared/lucky/designs.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { LUCKY_THEMES } from '#shared/lucky/theme-ids.ts';
import type { SampleChoice } from './sample-play.ts';
import { samplePlay } from './sample-play.ts';
import styles from './stage.module.css';

/**
 * Also the state's type: the annotation lets later choices differ from these first values.
 */
const FIRST: SampleChoice = {
  design: 'classic',
  theme: 'midnight-gold',
  count: 8,
  labels: 'short',
  odds: true,
  viewers: true,
};

/**
 * One `V` for all three members, so `onChange` gives back the same type that `values` holds.
 */
interface OneOfProps<V> {
  label: string;
  values: readonly V[];
  value: V;
  onChange: (value: V) => void;
}

/**
 * Only the label becomes text; the value keeps its type. The entry count 8 is shown as "8" but
 * arrives in `onChange` as the number 8.
 */
export const OneOf = <V extends string | number>({ values, ...props }: OneOfProps<V>) => (
  <Segmented size="small" options={values.map((value) => ({ value, label: String(value) }))} {...props} />
);

/** Every change plays at once. */
export function SampleControls({ onPlay }: { onPlay: (play: LuckyPlayMessage) => void }) {
  const [choice, setChoice] = useState(FIRST);
  // Takes just the fields that change: `{ count: 20 }` keeps design and theme, and `{}` plays the
  // present choice again.
  const play = (change: Partial<SampleChoice>) => {
    // The merged choice is kept in a variable because `choice` still has the old values until the
    // next render, and the play would lag one change behind.
    const next = { ...choice, ...change };
    setChoice(next);
    const message = samplePlay(next);
    // Composing can yield nothing. The choice is then stored all the same, and no play is handed
    // over.
    if (message) onPlay(message);
  };
  // Both design pickers write the one `design` field, so choosing a card design replaces the wheel
  // design, and with it the kind of play.
  return (
    <Card
      title="Sample"
      action={
        <Button size="small" onClick={() => play({})}>
          Play sample
        </Button>
      }
    >
      <div className={styles.controls}>
        <OneOf
          label="Wheel design"
          values={LUCKY_WHEEL_DESIGNS}
          value={choice.design}
          onChange={(design) => play({ design })}
        />
        <OneOf
          label="Card design"
          values={LUCKY_CARD_DESIGNS}
          value={choice.design}
          onChange={(design) => play({ design })}
        />
        <OneOf
          label="Theme"
          values={LUCKY_THEMES}
          value={choice.theme}
          onChange={(theme) => play({ theme })}
        />
        <OneOf
          label="Entries"
          values={[1, 2, 8, 20]}
          value={choice.count}
          onChange={(count) => play({ count })}
        />
        <OneOf
          label="Labels"
          values={['short', 'long', 'japanese']}
          value={choice.labels}
          onChange={(labels) => play({ labels })}
        />
        <div className={styles.row}>
          <Switch label="Odds" on={choice.odds} onChange={(odds) => play({ odds })} />
          <Switch label="Title and viewers" on={choice.viewers} onChange={(viewers) => play({ viewers })} />
        </div>
      </div>
    </Card>
  );
}
