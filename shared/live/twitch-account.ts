/** How far the connection to the streamer's Twitch account is. */
export type TwitchAuthStatus =
  /** The streamer types the code at the address. */
  | { state: 'pending'; userCode: string; verificationUri: string }
  | { state: 'connected'; login: string | null }
  | { state: 'disconnected' | 'expired' | 'denied' }
  | { state: 'error'; message: string };
