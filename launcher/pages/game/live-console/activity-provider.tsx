/*
 * Unpacks the page controller into the lookup context that activity feeds below it read, so that
 * the column and the console supply the same game data.
 */
import type { ReactNode } from 'react';
import { ActivityLookupProvider } from '#launcher/features/activity/activity-lookup.tsx';
import type { GamePageController } from '../use-game-page-controller.ts';

export const ActivityProvider = ({
  ctl: { page, data, engine },
  children,
}: {
  ctl: GamePageController;
  children: ReactNode;
}) => (
  <ActivityLookupProvider
    gameId={page.game.id}
    mappings={data.visibleMappings}
    commands={data.commands}
    gifts={data.gifts}
    isKeyboard={engine.isKeyboard}
  >
    {children}
  </ActivityLookupProvider>
);
