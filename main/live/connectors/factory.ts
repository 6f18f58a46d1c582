/*
 * Picks the connector class for a platform and builds it with what that platform needs. The outer
 * call fixes the shared dependencies, the inner one runs for every connection attempt and returns
 * a connector that isn't connected yet. Each class is imported inside its branch, so a session
 * loads only the code of its own platform.
 */
import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { CreateConnector } from '../connection.ts';
import type { OutsidePlatforms } from './outside-platforms.ts';
import { outsidePlatforms } from './outside-platforms.ts';
import type { TwitchTokens } from './twitch/tokens.ts';

interface Dependencies {
  service: Pick<ServiceClient, 'post' | 'API_BASE_URL'>;
  clock: Clock;
  log: Log;
  /**
   * Left out, it is read from the environment once, when the factory is made, not at each attempt.
   */
  outside?: OutsidePlatforms;
  /** The streamer's Twitch sign-in; null where there is none. */
  twitchTokens?: TwitchTokens | null;
}

/** Each platform's connector is loaded when it is first needed. */
export const createConnectorFactory =
  ({
    service,
    clock,
    log,
    outside = outsidePlatforms(),
    twitchTokens = null,
  }: Dependencies): CreateConnector =>
  async (platform, options) => {
    const { handle, resume } = options;
    if (platform === 'tiktok') {
      const { TikTokLiveConnector } = await import('./tiktok.ts');
      return new TikTokLiveConnector({ service, clock, log, ...options });
    }
    if (platform === 'twitch') {
      const { TwitchLiveConnector } = await import('./twitch/twitch.ts');
      return new TwitchLiveConnector({ handle, access: outside.twitch, tokens: twitchTokens, clock, log });
    }
    if (platform === 'youtube') {
      const { YouTubeLiveConnector } = await import('./youtube/youtube.ts');
      return new YouTubeLiveConnector({ handle, access: outside.youtube, resume, clock, log });
    }
    // Rejects before there is a connector, so `doConnect` passes this text on without
    // `classifyError`.
    if (platform === 'kick') throw new Error('Kick live ingestion is not available in packaged builds');
    throw new Error(`Unknown live platform: ${platform}`);
  };
