import { randomUUID } from 'node:crypto';
import type { WebSocket } from 'ws';
import type { Cancel } from '#shared/clock.ts';

export type RelayEvent = 'gift' | 'like' | 'follow' | 'share' | 'chat';

export const MAX_FRAME_BYTES = 65_536;
const KEPT_EVENTS = 5000;

export const frame = (type: string, members: Record<string, unknown>): string =>
  JSON.stringify({ protocolVersion: 1, type, ...members });

/** One live stream's events, numbered and kept, so that a lost connection can go on where it stopped. */
export class RelayStream {
  readonly id = randomUUID();
  socket: WebSocket | null = null;
  /** Ends the stream when nobody comes back. */
  expiry: Cancel = () => {};
  private sequence = 0;
  private kept: string[] = [];

  send(event: RelayEvent, payload: unknown): void {
    const text = frame('event', { event, payload, sequence: this.sequence + 1 });
    if (Buffer.byteLength(text) > MAX_FRAME_BYTES) throw new Error(`This ${event} is larger than a frame`);
    this.sequence += 1;
    this.kept.push(text);
    if (this.kept.length > KEPT_EVENTS) this.kept.shift();
    this.socket?.send(text);
  }

  /** What came after a position; null when it isn't all there any more. */
  after(position: number): string[] | null {
    const missed = this.sequence - position;
    if (missed < 0 || missed > this.kept.length) return null;
    return missed ? this.kept.slice(-missed) : [];
  }
}
