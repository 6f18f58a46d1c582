import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { giftOpts, triggerMappingOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { ticketOpts } from '#launcher/data/tickets.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { workWhenIdle } from '../idle-work.ts';
import { lazyPages } from './lazy-pages.ts';

/** Brings the code of pages that nobody has opened yet. Returns what stops it. */
const preloadLazyViews = (): (() => void) =>
  workWhenIdle(Object.values(lazyPages).map(({ preload }) => preload));

/** Uses idle moments, so that the first visit of a page doesn't wait. */
export function useIdlePrefetch(platform: LivePlatform, libraryIds: ReadonlySet<string>): void {
  const queryClient = useQueryClient();

  useEffect(
    () =>
      workWhenIdle([
        () => queryClient.prefetchQuery(giftOpts.list(platform)),
        () => queryClient.prefetchQuery(giftOpts.list()),
        () => queryClient.prefetchQuery(mediaOpts.userAudio),
        () => queryClient.prefetchQuery(ticketOpts.list),
        () => queryClient.prefetchQuery(mediaOpts.bugReportCategories),
      ]),
    [queryClient, platform],
  );

  useEffect(preloadLazyViews, []);

  // One game after another: a large library must not flood the service.
  const gameIds = [...libraryIds].join();
  useEffect(
    () =>
      workWhenIdle(
        (gameIds ? gameIds.split(',') : []).map(
          (gameId) => () =>
            Promise.all([
              queryClient.prefetchQuery(triggerMappingOpts.list(gameId)),
              queryClient.prefetchQuery(gameCommandOpts.list(gameId)),
            ]),
        ),
      ),
    [queryClient, gameIds],
  );
}
