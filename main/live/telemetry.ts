/*
 * Describes the records that a live session reports and the receivers that take them.
 * `emitDomainEvent` adds the time to an event, writes it to the log and then hands the same object
 * to the receiver, if there is one. An event's kind decides both its members and its log level.
 */
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { Log } from '#shared/log.ts';
import { DOMAIN_EVENT } from '#shared/log.ts';
import type { BannerFiredReporter } from './reports/banner-fired-reporter.ts';

export type LiveConnectionEvent = {
  sessionId: string | null;
  eventType: 'connect' | 'reconnect' | 'disconnect' | 'error';
  platform: LivePlatform;
  handle: string | null;
  reason: string | null;
};

/** One effect that ran, for the service's statistics. Unknown members are left out. */
export type CommandExecutionRecord = {
  sessionId: string | null;
  gameId?: string;
  mappingId?: string;
  commandId?: string;
  commandCode: string;
  triggerType: string;
  giftId?: string | null;
  status: 'dispatched' | 'failed';
  error?: string | null;
  engine?: string;
  dispatchStatus?: DispatchStatus;
};
/**
 * Tells several failures apart where `status` above knows only `failed`.
 */
export type DispatchStatus = 'dispatched' | 'unreachable' | 'non_json' | 'failed';

export type DomainEvent = { at: number } & (
  | { kind: 'gift.received'; platform: LivePlatform; units: number }
  | { kind: 'mapping.resolved'; platform: LivePlatform; mappings: number }
  | { kind: 'mapping.unresolved'; platform: LivePlatform; reason: string }
  | { kind: 'command.dispatched'; engine: string; commandCode: string }
  | { kind: 'mod.ack'; engine: string; commandCode: string }
  | { kind: 'mod.error'; engine: string; commandCode: string; status: string; code: string; message: string }
);
/**
 * The condition looks idle, but it makes TypeScript apply `Omit` to each kind in turn. `Omit` on
 * the whole union would keep only what all kinds share, which is `kind`, and lose members such as
 * `reason`.
 */
type WithoutTime<E> = E extends unknown ? Omit<E, 'at'> : never;
export type DomainEventFields = WithoutTime<DomainEvent>;

/** Where records of the session go. None of these fails its caller. */
export interface LiveTelemetry {
  /**
   * Each receiver is optional, so callers use `?.`, and an empty object is a valid telemetry that
   * records nothing.
   */
  connection?(event: LiveConnectionEvent): void;
  command?(record: CommandExecutionRecord): void;
  domain?(event: DomainEvent): void;
  bannerCards?: BannerFiredReporter;
}

const levelOf = (kind: DomainEvent['kind']) =>
  kind === 'mod.error' ? 'error' : kind === 'mapping.unresolved' ? 'warn' : 'info';

export function emitDomainEvent(
  { log, telemetry, now }: { log: Log; telemetry: LiveTelemetry; now: number },
  fields: DomainEventFields,
): void {
  // The time comes after the spread, so it would win over an `at` among the fields.
  const event = { ...fields, at: now } as DomainEvent;
  log(levelOf(event.kind), DOMAIN_EVENT, event);
  telemetry.domain?.(event);
}
