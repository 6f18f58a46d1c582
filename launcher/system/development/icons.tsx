/*
 * Lists all exports of the shapes module with their names, so a new shape appears without a change
 * here, in the alphabetical order of a module namespace.
 */
import { Card } from '#launcher/kit/card.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import styles from './showcase.module.css';

/**
 * Holds the exported drawings themselves, not their names, so a renamed export can't silently lose
 * its fill.
 */
const SOLID = new Set([shapes.boltSolid, shapes.discord, shapes.pause, shapes.tiktok]);

export const IconSamples = () => (
  <div className={styles.column} style={{ gridColumn: '1 / -1' }}>
    <Card title="Shapes" className={styles.icons}>
      <ul>
        {Object.entries(shapes).map(([name, drawing]) => (
          <li key={name}>
            <Glyph drawing={drawing} filled={SOLID.has(drawing)} size={24} />
            {name}
          </li>
        ))}
      </ul>
    </Card>
  </div>
);
