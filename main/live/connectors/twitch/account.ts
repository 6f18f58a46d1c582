import { join } from 'node:path';
import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { OutsidePlatforms } from '../outside-platforms.ts';
import { createTwitchIdentity } from './identity.ts';
import { TwitchDeviceAuthSession } from './sign-in.ts';
import type { TextCipher } from './token-storage.ts';
import { EncryptedFileTokenStorage } from './token-storage.ts';
import { TwitchTokens } from './tokens.ts';

interface Options {
  outside: Pick<OutsidePlatforms, 'twitch'>;
  userDataDir: string;
  /** Null: the system offers no encryption. */
  cipher: TextCipher | null;
  clock: Clock;
  log: Log;
  fetch?: typeof fetch;
}

/** The streamer's Twitch account: how it is connected, and the tokens for the live connection. One per application. */
export function createTwitchAccount({ outside, userDataDir, cipher, clock, log, fetch }: Options) {
  const { now } = clock;
  const storage = new EncryptedFileTokenStorage({ path: join(userDataDir, 'twitch-auth.json'), cipher, log });
  const identity = createTwitchIdentity({ identityUrl: outside.twitch.identityUrl, now, fetch });
  return {
    signIn: new TwitchDeviceAuthSession({ identity, storage, clock }),
    tokens: new TwitchTokens({ storage, identity, now }),
  };
}

export type TwitchAccount = ReturnType<typeof createTwitchAccount>;
