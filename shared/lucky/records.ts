import type { LuckyKind } from './live-config.ts';
import type { LuckyPlayConfig } from './play-config.ts';
import type { LuckyStyle } from './style.ts';

type EntryFields = {
  /** Unique within its profile. */
  id: string;
  enabled: boolean;
  /** 0: never shown, never picked. */
  weight: number;
  /** Played when the entry wins. */
  audioUploadId?: string | null;
};

export type LuckyCommandEntry = EntryFields & {
  type: 'command';
  /** Null: the command's own name. */
  label: string | null;
  commandId: string;
  /** Finds the command when its id no longer does. */
  commandCode: string;
  commandParams: Record<string, string>;
  keyboardKeys: readonly string[] | null;
  keyboardDurationMs: number | null;
  recurrence: number;
  /** Between the landing and the first fire. */
  delayMs: number;
};

/** Something that the streamer has to do. It fires nothing. */
export type LuckyChallengeEntry = EntryFields & { type: 'challenge'; label: string };

export type LuckyEntry = LuckyCommandEntry | LuckyChallengeEntry;

/** The entries of one kind for one game. */
export type LuckyProfile = {
  kind: LuckyKind;
  gameId: string;
  enabled: boolean;
  entries: readonly LuckyEntry[];
};

/** Whether a stream page shows the widget. */
export type LuckyWidgetSource = { connected: boolean; lastSeenAt: string | null };

export type LuckyWidget = {
  kind: LuckyKind;
  enabled: boolean;
  obsUrl: string;
  source: LuckyWidgetSource;
  style: LuckyStyle;
  playConfig: LuckyPlayConfig;
};

export type LuckyWidgetChange = Partial<Pick<LuckyWidget, 'enabled' | 'style' | 'playConfig'>>;

/** Null for a kind that was never saved. */
export type LuckyWidgetsResult = { widgets: Record<LuckyKind, LuckyWidget | null> };
export type LuckyProfilesResult = { profiles: LuckyProfile[] };
