/*
 * Plays wheel and card messages on a preview screen. They arrive by two ways, from the sample
 * controls and as pushes for manual plays, and both end in `show`. The layers live in
 * `useLuckyLayers`: a finished one is taken out through `remove`, and the queue's stopping buttons
 * call `preemptAll`.
 */
import { useState } from 'react';
import { useServiceUrl } from '#launcher/data/system.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { LuckyLayers, useLuckyLayers } from '#scenes/lucky/stage-layers.tsx';
import { QueueControls } from '../stage/queue-controls.tsx';
import { OneOf, SampleControls } from '../stage/sample-controls.tsx';
import styles from '../stage/stage.module.css';

/** The wheel and the cards: samples of every design, and the plays that the streamer starts. */
export default function Stage() {
  const { layers, show, preemptAll, remove } = useLuckyLayers();
  // Only sets the `data-picture` attribute behind the layers; the plays themselves do not depend
  // on it.
  const [picture, setPicture] = useState('dark');
  const [reduced, setReduced] = useState(false);
  // Off at first, and passed on inverted as `muted`, so plays are silent until it is switched on.
  const [sound, setSound] = useState(false);
  const serviceUrl = useServiceUrl();
  // The push wraps the play, and `show` takes the bare message, as it does from the sample
  // controls.
  usePush('onLuckyManualPlay', ({ message }) => show(message));
  return (
    <div className={styles.page}>
      <div className={styles.controls}>
        <div className={styles.row}>
          <OneOf label="Picture" values={['dark', 'bright']} value={picture} onChange={setPicture} />
          <Switch label="Reduced effects" on={reduced} onChange={setReduced} />
          <Switch label="Sound" on={sound} onChange={setSound} />
        </div>
        <div className={styles.screen} data-picture={picture}>
          <LuckyLayers
            layers={layers}
            onDone={remove}
            preview
            serviceUrl={serviceUrl}
            muted={!sound}
            reducedEffects={reduced}
          />
        </div>
      </div>
      <div className={styles.controls}>
        <SampleControls onPlay={show} />
        <QueueControls onStop={preemptAll} />
      </div>
    </div>
  );
}
