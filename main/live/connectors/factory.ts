import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import { notAvailable } from '#shared/result.ts';
import type { ServiceClient } from '../../app/service-client.ts';
import type { CreateConnector } from '../connection.ts';

interface Dependencies {
  service: Pick<ServiceClient, 'post' | 'API_BASE_URL'>;
  clock: Clock;
  log: Log;
}

/** Each platform's connector is loaded when it is first needed. */
export const createConnectorFactory =
  (deps: Dependencies): CreateConnector =>
  async (platform, options) => {
    if (platform === 'tiktok') {
      const { TikTokLiveConnector } = await import('./tiktok.ts');
      return new TikTokLiveConnector({ ...deps, ...options });
    }
    if (platform === 'kick') throw new Error('Kick live ingestion is not available in packaged builds');
    if (platform === 'youtube' || platform === 'twitch') throw new Error(notAvailable().message);
    throw new Error(`Unknown live platform: ${platform}`);
  };
