/*
 * Shows the colour picker in its variants: with text, without, compact, wide and disabled. Two
 * colours feed them all, so a change in one picker shows at once in the others bound to the same
 * colour.
 */
import { useState } from 'react';
import { Card } from '#launcher/kit/card.tsx';
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import styles from '../showcase.module.css';

export function ColorSamples() {
  // Upper case is applied to the shown text alone; a picked #ff5c8a reads #FF5C8A while the value
  // keeps its own spelling. The disabled picker follows this colour too.
  const [fill, setFill] = useState('#FF5C8A');
  const [outline, setOutline] = useState('#050505');
  return (
    <Card title="Colours">
      <div className={styles.wrap}>
        <ColorPick label="Fill" text={fill.toUpperCase()} value={fill} onChange={setFill} />
        <ColorPick label="Outline" text="Outline" value={outline} onChange={setOutline} />
        <ColorPick label="Fill" value={fill} onChange={setFill} />
        <ColorPick label="Fill" compact value={fill} onChange={setFill} />
        <ColorPick label="Outline" compact value={outline} onChange={setOutline} />
      </div>
      <div className={styles.three}>
        <ColorPick label="Text color" text="Text color" value={fill} onChange={setFill} />
        <ColorPick
          label="Right outline"
          text="Outline of the right side"
          value={outline}
          onChange={setOutline}
        />
        <ColorPick label="Border color" text="Border" disabled value={fill} onChange={setFill} />
      </div>
    </Card>
  );
}
