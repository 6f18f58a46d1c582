/*
 * Starts the Twitch sign-in, tells its status and disconnects the account, all through the
 * `signIn` it is given. Starting returns a code for the streamer and opens the matching address,
 * but doesn't wait for the sign-in to be completed; progress is asked for through the status
 * channel.
 */
import type { HandlersOf } from '#shared/channels/table.ts';
import type { twitchAccountRows } from '#shared/channels/twitch-account.ts';
import { fail, ok, toFailure } from '#shared/result.ts';
import type { TwitchAccount } from '../live/connectors/twitch/account.ts';

interface Operations {
  signIn: TwitchAccount['signIn'];
  /** The application's id at Twitch. */
  clientId?: string;
  openExternal(url: string): Promise<void>;
}

export const twitchAccountChannels = ({
  signIn,
  clientId,
  openExternal,
}: Operations): HandlersOf<typeof twitchAccountRows> => ({
  async TWITCH_AUTH_START() {
    if (!clientId) {
      return fail('TWITCH_CLIENT_ID_MISSING', 'Set TWITCH_CLIENT_ID (dev only) to connect Twitch');
    }
    try {
      // Awaited inside the `try`, so that a rejected start becomes a failure answer instead of a
      // rejected call.
      const { userCode, verificationUri, expiresIn } = await signIn.start(clientId);
      // Not fatal: the streamer also sees the code and the address.
      void openExternal(verificationUri).catch(() => {});
      return ok({ userCode, verificationUri, expiresIn });
    } catch (error) {
      return toFailure(error, 'TWITCH_AUTH_START_FAILED');
    }
  },
  TWITCH_AUTH_STATUS: async () => ok({ status: await signIn.getStatus() }),
  async TWITCH_AUTH_DISCONNECT() {
    await signIn.disconnect();
    return ok({ success: true });
  },
});
