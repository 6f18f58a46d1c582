/** How a player comes into games that the service reaches. */
export type RobloxLinkCode = {
  code: string;
  status: 'pending' | 'verified';
  robloxUsername: string | null;
};

export type RemoteMinecraftLink = {
  /** The server's address, as the player types it. */
  address: string;
  gameId: string;
  inGame: boolean;
  minecraftName: string | null;
};
