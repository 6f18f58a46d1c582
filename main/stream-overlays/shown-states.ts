/*
 * Keeps the newest state of each overlay next to the one last handed out, so that only differences
 * are posted. `take` stores updates, `flush` returns what is due and records it as sent before its
 * delivery is known, and `markUnsent` takes that record back after a failure or for a resync.
 */
import type { StreamOverlaysLiveSnapshot } from '#shared/stream-overlays/live-snapshot.ts';
import type { StreamOverlayProgressItem } from '#shared/stream-overlays/records.ts';
import type { OverlayUpdate } from './engines/type-engine.ts';

const STREAM_OVERLAY_PUSH_MIN_MS = 1000;

interface Entry extends OverlayUpdate {
  /**
   * Counts the updates that completed something; it outlives state changes and goes into the
   * snapshot.
   */
  completions: number;
  /** The state as text, for comparing. */
  stateKey: string;
  /** Empty: to be sent again. */
  sentKey: string;
  sentAt: number;
}

/** Each overlay's newest state, and whether its page has it. */
export class ShownStates {
  private readonly entries = new Map<string, Entry>();
  /** Incremented whenever `overlays` would return something else. */
  version = 0;

  take(update: OverlayUpdate): void {
    const before = this.entries.get(update.overlayId);
    // For a new overlay, `-Infinity` makes the time since the last post infinite, so its first
    // state isn't held back by the throttle.
    const { completions = 0, sentKey = '', sentAt = -Infinity } = before ?? {};
    const stateKey = JSON.stringify(update.state);
    if (stateKey !== before?.stateKey || update.source !== before.source) this.version++;
    this.entries.set(update.overlayId, {
      ...update,
      completions: completions + Number(update.justCompleted),
      stateKey,
      sentKey,
      sentAt,
    });
  }

  keepOnly(overlays: readonly { id: string }[]): void {
    for (const overlayId of this.entries.keys()) {
      if (overlays.some(({ id }) => id === overlayId)) continue;
      this.entries.delete(overlayId);
      this.version++;
    }
  }

  /** What to post now. Throttled, an overlay goes once a second; completions and alerts never wait. */
  flush(now: number, isThrottled: boolean): StreamOverlayProgressItem[] {
    const items: StreamOverlayProgressItem[] = [];
    for (const entry of this.entries.values()) {
      const { overlayId, type, state, justCompleted, stateKey, sentKey, sentAt } = entry;
      const isDue = !isThrottled || type === 'follower_alert' || now - sentAt >= STREAM_OVERLAY_PUSH_MIN_MS;
      // A state sent at 5000 and changed at 5400 waits for a throttled flush at 6000 or later; if
      // it completes a goal, it goes at 5400.
      if (!justCompleted && !(isDue && stateKey !== sentKey)) continue;
      items.push({ overlayId, state, justCompleted });
      // Clearing `justCompleted` here is what keeps a resent state from celebrating again.
      Object.assign(entry, { sentKey: stateKey, sentAt: now, justCompleted: false });
    }
    return items;
  }

  /**
   * `sentAt` stays, so a resend during events still respects the one-second gap.
   */
  markUnsent(isMeant: (entry: OverlayUpdate) => boolean): void {
    for (const entry of this.entries.values()) if (isMeant(entry)) entry.sentKey = '';
  }

  overlays(): StreamOverlaysLiveSnapshot['overlays'] {
    return Object.fromEntries(
      [...this.entries].map(([id, { type, state, source, completions }]) => [
        id,
        { type, state, source, completions },
      ]),
    );
  }
}
