import type { LiveViewerEvents } from '#shared/live/events.ts';
import type { YouTubeChatPosition } from './youtube/chat-position.ts';

const RELAYED_EVENTS = ['gift', 'like', 'follow', 'share', 'chat'] as const;
type RelayedEvent = (typeof RELAYED_EVENTS)[number];

export type RelayFrame =
  | { type: 'ready'; relayId?: unknown; resumed?: unknown }
  | { type: 'ended' | 'fatal'; message: string; retryable?: unknown }
  | { type: 'event'; event: RelayedEvent; payload: LiveViewerEvents[RelayedEvent]; sequence?: unknown };

/** Null for everything that this version doesn't know. */
export function parseRelayEvent(text: string): RelayFrame | null {
  let frame: Record<string, unknown> | null;
  try {
    frame = JSON.parse(text);
  } catch {
    return null;
  }
  if (typeof frame !== 'object' || frame === null || frame.protocolVersion !== 1) return null;
  const known =
    frame.type === 'ready' ||
    ((frame.type === 'ended' || frame.type === 'fatal') && typeof frame.message === 'string') ||
    (frame.type === 'event' && RELAYED_EVENTS.includes(frame.event as RelayedEvent) && 'payload' in frame);
  return known ? (frame as RelayFrame) : null;
}

/** How far a stream was received. Every connector of one live session shares it. */
export interface RelayResumeState {
  relayId: string | null;
  lastSequence: number;
  /** The same for YouTube, which has no relay. */
  youtube?: YouTubeChatPosition;
}
export const newRelayResumeState = (): RelayResumeState => ({ relayId: null, lastSequence: 0 });

const RESUME_HEADER = 'X-Relay-Resume';
export const resumeHeaders = ({ relayId, lastSequence }: RelayResumeState): Record<string, string> =>
  relayId === null ? {} : { [RESUME_HEADER]: `${relayId}.${lastSequence}` };

export function noteRelay(resume: RelayResumeState, relayId: unknown): void {
  const id = typeof relayId === 'string' && relayId ? relayId : null;
  if (id === resume.relayId) return;
  resume.relayId = id;
  resume.lastSequence = 0;
}

export function noteSequence(resume: RelayResumeState, sequence: unknown): void {
  if (resume.relayId !== null && Number.isSafeInteger(sequence)) {
    resume.lastSequence = Math.max(resume.lastSequence, sequence as number);
  }
}
