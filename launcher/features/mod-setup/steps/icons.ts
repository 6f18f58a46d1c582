/*
 * Builds the icon component for the setup steps from shared shapes and three drawings of its own.
 * StepIconName is read back from the component's props, so the names need no second list.
 */
import type { ComponentProps } from 'react';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';

export const StepIcon = iconSet({
  folder: shapes.folder,
  shield: shapes.shield,
  check: shapes.check,
  warning: shapes.warning,
  info: shapes.info,
  launch: shapes.play,
  puzzle:
    'M5 7h4.2a2.5 2.5 0 1 1 3.6 0H17v4.2a2.5 2.5 0 1 1 0 3.6V19h-4.2a2.5 2.5 0 1 0-3.6 0H5v-4.2a2.5 2.5 0 1 0 0-3.6z',
  package: 'M12 3l8 4.5v9L12 21l-8-4.5v-9zM4 7.5l8 4.5 8-4.5M12 12v9',
  up: 'M12 19V5M6 11l6-6 6 6',
});
export type StepIconName = ComponentProps<typeof StepIcon>['name'];
