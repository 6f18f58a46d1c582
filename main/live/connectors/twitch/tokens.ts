import type { AccessTokenWithUserId, AuthProvider } from '@twurple/auth';
import { singleFlight } from '#shared/async.ts';
import { accountMissing } from './failures.ts';
import type { TwitchIdentity, TwitchTokenRecord } from './identity.ts';
import type { EncryptedFileTokenStorage } from './token-storage.ts';

const EXPIRY_MARGIN_MS = 60_000;

interface Dependencies {
  storage: Pick<EncryptedFileTokenStorage, 'load' | 'replace'>;
  identity: Pick<TwitchIdentity, 'refreshTokenRecord'>;
  now(): number;
}

/** The signed-in streamer's tokens, renewed in time. */
export class TwitchTokens {
  constructor(private readonly deps: Dependencies) {}

  /** Fails when nobody is signed in. */
  async load(): Promise<TwitchTokenRecord> {
    const record = await this.deps.storage.load();
    if (!record) throw accountMissing();
    return record;
  }

  async currentToken(): Promise<TwitchTokenRecord> {
    const record = await this.load();
    return this.isWithinExpiryMargin(record) ? this.sharedRefresh(false) : record;
  }

  /** For a token that Twitch has refused before it expired. */
  renewedToken = (): Promise<TwitchTokenRecord> => this.sharedRefresh(true);

  /**
   * All callers share one refresh: the client asks for a token with each of its first requests, all at once, and a
   * refresh token can be used only once.
   */
  private readonly sharedRefresh = singleFlight(async (forced: boolean): Promise<TwitchTokenRecord> => {
    const record = await this.load();
    if (!forced && !this.isWithinExpiryMargin(record)) return record;
    const renewed = await this.deps.identity.refreshTokenRecord(record);
    // The account may have been disconnected, or another one connected.
    return (await this.deps.storage.replace(record, renewed)) ? renewed : this.load();
  });

  private isWithinExpiryMargin = ({ obtainmentTimestamp, expiresIn }: TwitchTokenRecord): boolean =>
    this.deps.now() >= obtainmentTimestamp + expiresIn * 1000 - EXPIRY_MARGIN_MS;
}

/** Hands the tokens to the Twitch client. */
export class TwitchDeviceAuthProvider implements AuthProvider {
  private constructor(
    private readonly tokens: TwitchTokens,
    private record: TwitchTokenRecord,
  ) {}

  static async create(tokens: TwitchTokens): Promise<TwitchDeviceAuthProvider> {
    return new TwitchDeviceAuthProvider(tokens, await tokens.load());
  }

  get clientId(): string {
    return this.record.clientId;
  }

  getCurrentScopesForUser = (): string[] => this.record.scopes;
  getAccessTokenForUser = (): Promise<AccessTokenWithUserId> => this.handOut(this.tokens.currentToken());
  getAnyAccessToken = (): Promise<AccessTokenWithUserId> => this.handOut(this.tokens.currentToken());
  refreshAccessTokenForUser = (): Promise<AccessTokenWithUserId> => this.handOut(this.tokens.renewedToken());

  private async handOut(token: Promise<TwitchTokenRecord>): Promise<AccessTokenWithUserId> {
    this.record = await token;
    const { accessToken, refreshToken, scopes, expiresIn, obtainmentTimestamp, userId } = this.record;
    return { accessToken, refreshToken, scope: scopes, expiresIn, obtainmentTimestamp, userId: userId ?? '' };
  }
}
