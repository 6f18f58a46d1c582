import type { ApiClient } from '@twurple/api';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { ConnectFailure } from '../failure-lines.ts';

const loginOf = (handle: string): string => handle.trim().replace(/^@/, '').toLowerCase();

/** The id of a channel that is live and belongs to the token. */
export async function findLiveChannel(api: ApiClient, handle: string): Promise<string> {
  const login = loginOf(handle);
  // Asked for no name at all, Twitch answers with the token's own channel.
  const channel = /^\w+$/.test(login) ? await api.users.getUserByName(login) : null;
  if (!channel) throw new ConnectFailure(`Twitch channel "${login}" not found`, LIVE_FAILURES.twitchNotFound);
  const owner = await api.getTokenInfo();
  if (owner.userId && owner.userId !== channel.id) {
    throw new ConnectFailure(
      `Twitch token belongs to "${owner.userName || owner.userId}" but the target channel is "${login}" — ` +
        'the token must belong to the connected channel',
      LIVE_FAILURES.twitchOtherAccount,
    );
  }
  if (!(await api.streams.getStreamByUserId(channel.id))) {
    throw new ConnectFailure(`Twitch channel "${login}" is not live right now`, LIVE_FAILURES.twitchNotLive);
  }
  return channel.id;
}
