/** The addresses and credentials of the platforms that are reached without the service. */
export interface OutsidePlatforms {
  twitch: {
    identityUrl: string;
    /** The application's id at Twitch; without it nobody can sign in. */
    clientId?: string;
    /** A fixed token for that id, in place of the streamer's sign-in. */
    oauthToken?: string;
  };
  youtube: {
    apiUrl: string;
    siteUrl: string;
    oauthToken?: string;
    apiKey?: string;
  };
}

export function outsidePlatforms(env: NodeJS.ProcessEnv = process.env): OutsidePlatforms {
  // With this variable the Twitch client packages talk to a port of this machine.
  const twitchPort = env.TWURPLE_MOCK_API_PORT;
  return {
    twitch: {
      identityUrl: twitchPort ? `http://localhost:${twitchPort}` : 'https://id.twitch.tv',
      clientId: env.TWITCH_CLIENT_ID,
      oauthToken: env.TWITCH_OAUTH_TOKEN,
    },
    youtube: {
      apiUrl: 'https://youtube.googleapis.com',
      siteUrl: 'https://www.youtube.com',
      oauthToken: env.YT_OAUTH_TOKEN,
      apiKey: env.YT_API_KEY,
    },
  };
}
