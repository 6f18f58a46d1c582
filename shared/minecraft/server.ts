/** The Minecraft server that a game has on this machine, as the interface sees it: never with its RCON password. */
export type McServerConfig = {
  serverDir: string;
  /** Empty until the setup has placed the server program. */
  serverJar: string;
  pluginInstalled: boolean;
  pluginVersion: string | null;
  paperJarManaged: boolean;
  eulaAccepted: boolean;
  ramGb: number;
  maxPlayers: number;
  adminAssigned: boolean;
  /** Null: the machine's own Java. */
  javaPath: string | null;
  autoStartOnLive?: boolean;
  admin?: McAdmin;
  pack?: { hasMap: boolean; mapVersion?: number; levelName: string };
  /** Absent on servers that an earlier version set up. */
  stack?: 'v2';
  serverVersion?: string;
  installedMapVersion?: number;
  dismissedMapVersion?: number;
  /** Whether the setup has put it into Minecraft's own list. Absent on servers from before it was noted. */
  isInServerList?: boolean;
};

/** Who may give commands on the server. */
export type McAdmin = { mode: 'first-join' | 'off' } | { mode: 'username'; username: string };

export type McServerIssue = {
  code: 'EULA_NOT_ACCEPTED' | 'WRONG_JAVA' | 'PORT_IN_USE' | 'OUT_OF_MEMORY' | 'PLUGIN_FAILED';
  message: string;
  detail?: {
    requiredMajor?: number;
    currentMajor?: number;
    port?: number;
    kind?: string;
    /** The server was given more memory than the PC has free. */
    exceedsPc?: boolean;
    plugin?: string;
    /** The plugin that failed is none of the game's. */
    otherPlugin?: boolean;
  };
};

export type McServerState = {
  status: 'stopped' | 'starting' | 'running' | 'stopping' | 'error';
  logs: string[];
  error: string | null;
  pid: number | null;
  config: McServerConfig | null;
  issue: McServerIssue | null;
  players: string[];
  /** The streamer is in the world, and the server takes commands. */
  giftsConnected: boolean;
  startedAt: number | null;
  readyAt: number | null;
};

export type McSetupStepKey = 'java' | 'server' | 'plugin' | 'map' | 'via' | 'serversDat';
export type McSetupStep = {
  key: McSetupStepKey;
  state: 'waiting' | 'active' | 'done' | 'skipped' | 'error';
  detail?: string;
  bytesDone?: number;
  bytesTotal?: number;
  /** Counts down while the download's host is busy. */
  busyRetryInSeconds?: number;
};
export type McSetupProgress = {
  gameId: string;
  kind: 'setup' | 'migrate';
  steps: McSetupStep[];
  /** The run has ended, well or not. */
  done: boolean;
  error: { code: string; message: string } | null;
  startedAt: number;
};

export type McSetupPlan = {
  gameId: string;
  serverVersion: string;
  /** `sizeBytes` is null where nobody knows it. */
  items: { key: McSetupStepKey; label: string; sizeBytes: number | null; note?: string }[];
  javaFound: { version: string; path: string } | null;
  recommendedRamGb: number;
  systemRamGb: number;
  defaultDir: string;
  minecraftDirFound: boolean;
};

export type McDefaultLocation = {
  recommendedPath: string;
  recommendedDriveFreeGb: number;
  lowSpace: boolean;
  alternativeDrivePath: string | null;
  alternativeDriveFreeGb: number | null;
  recommendedRamGb: number;
  systemRamGb: number;
};

export type McJava = { installed: boolean; path: string | null; version: string | null };
