/*
 * Builds the icon component of the news page from the kit's shapes, under the short names that its
 * other components use; only the filter icon has its path written here.
 */
import type { ComponentProps } from 'react';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';

export const NIcon = iconSet(
  {
    left: shapes.chevronLeft,
    right: shapes.chevronRight,
    down: shapes.chevronDown,
    arrow: shapes.arrowRight,
    check: shapes.check,
    lock: shapes.lock,
    plus: shapes.plus,
    search: shapes.search,
    x: shapes.x,
    mega: shapes.megaphone,
    game: shapes.gamepad,
    alert: shapes.warning,
    wifi: shapes.wifiOff,
    refresh: shapes.refresh,
    inbox: shapes.inbox,
    filter: 'M4 5h16l-6.2 7.5V19l-3.6-1.8v-4.7Z',
    ext: shapes.externalLink,
    gift: shapes.gift,
    bolt: shapes.boltSolid,
    discord: shapes.discord,
  },
  ['bolt', 'discord'],
);

/**
 * Read from the component's own prop, so there is no second list of names to keep in step.
 */
export type NIconName = ComponentProps<typeof NIcon>['name'];
