import type { LuckyPlayMessage } from './play-message.ts';

/** What the stream page of a kind is sent: its newest play, repeated in every event until it is over. */
export type LuckyStreamState = {
  play: { message: LuckyPlayMessage; ageMs: number; cancelled: boolean } | null;
};
