import type { accountRows } from '#shared/channels/account.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { HostedGames } from '../hosted-games/hosted-games.ts';

/**
 * A page that has just loaded or signed in has missed the earlier pushes, so it gets the state of the open web games
 * again.
 */
export const announceHostedGames = (
  channels: HandlersOf<typeof accountRows>,
  games: Pick<HostedGames, 'pushStates'>,
): HandlersOf<typeof accountRows> => ({
  ...channels,
  async AUTH_LOGIN(input) {
    const answer = await channels.AUTH_LOGIN(input);
    games.pushStates();
    return answer;
  },
  async AUTH_GET_ME() {
    const answer = await channels.AUTH_GET_ME();
    games.pushStates();
    return answer;
  },
});
