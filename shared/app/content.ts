/** What the service publishes for every streamer. */
export type NewsPost = { id: string; title: string; body: string; imageUrl?: string; publishedAt: string };

export type ReleaseNote = { type: 'feature' | 'improvement' | 'fix'; text: string };
export type Changelog = {
  id: string;
  /** "desktop" or a game's id. */
  target?: string;
  version: string;
  date: string;
  publishedAt?: string;
  entries: ReleaseNote[];
  /** Markdown. */
  body?: string;
};

export type AppBanner = { message: string; type: 'critical' | 'warning' | 'info'; dismissible: boolean };

export type AppStatus = {
  maintenance: { active: boolean; startedAt: string | null; until: string | null; message: string | null };
  minDesktopVersion: string;
};
