import type { ReactNode } from 'react';
import { Card } from '#launcher/kit/card.tsx';
import type { QgIconName } from '#launcher/kit/icons/game-icons.tsx';
import { QG_ICONS, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import type { QlIconName } from '#launcher/kit/icons/launcher-icons.tsx';
import { PATHS as LAUNCHER, QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import { PATHS as POPUP, PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { FILL, QsIcon, STROKE } from '#launcher/kit/icons/screen-icons.tsx';
import styles from './showcase.module.css';

const FAMILIES: [string, object, (name: string) => ReactNode][] = [
  ['QlIcon', LAUNCHER, (name) => <QlIcon name={name as QlIconName} size={24} />],
  ['PopIcon', POPUP, (name) => <PopIcon name={name as PopIconName} />],
  ['QsIcon', { ...STROKE, ...FILL }, (name) => <QsIcon name={name as QsIconName} />],
  ['QgIcon', QG_ICONS, (name) => <QgIcon name={name as QgIconName} size={24} />],
];

export const IconSamples = () => (
  <div className={styles.column} style={{ gridColumn: '1 / -1' }}>
    {FAMILIES.map(([family, drawings, draw]) => (
      <Card key={family} title={family} className={styles.icons}>
        <ul>
          {Object.keys(drawings).map((name) => (
            <li key={name}>
              {draw(name)}
              {name}
            </li>
          ))}
        </ul>
      </Card>
    ))}
  </div>
);
