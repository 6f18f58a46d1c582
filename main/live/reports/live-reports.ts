/*
 * Builds the reporters that carry a stream's records to the service, one batch for each kind of
 * record, and hands back the functions that feed them. Callers put records in through `telemetry`
 * and the `report…` functions, and the two flushes send what is queued. Domain events pass a
 * filter first, so part of them never reaches a batch. Gift events have a flush of their own,
 * which lets the caller time it separately.
 */
import type { DesktopEvent } from '../../mods/operations/reports.ts';
import type { TtsUsageRecord } from '../../tts/generate-tts.ts';
import type {
  CommandExecutionRecord,
  DomainEvent,
  LiveConnectionEvent,
  LiveTelemetry,
} from '../telemetry.ts';
import { createBannerFiredReporter } from './banner-fired-reporter.ts';
import type { ReporterDependencies } from './batch-reporter.ts';
import { BatchReporter } from './batch-reporter.ts';
import { GiftEventReporter } from './gift-event-reporter.ts';

/** Everything else is only logged. */
function toDomainEventReport(event: DomainEvent) {
  // The units and the time are left out of the report.
  if (event.kind === 'gift.received') return { kind: event.kind, platform: event.platform };
  // Past this line the type is narrowed to an unresolved mapping, so `reason` can be read. Null
  // tells the caller that there is nothing to send.
  if (event.kind !== 'mapping.unresolved') return null;
  const { kind, platform, reason } = event;
  return { kind, platform, reason };
}
/**
 * Derived from the filter, so the batch's record type follows whatever the filter lets through.
 */
type DomainEventReport = NonNullable<ReturnType<typeof toDomainEventReport>>;

/** All reports about a stream to the service. They outlive the session: what is queued is still sent after its end. */
export function createLiveReports(deps: ReporterDependencies) {
  const commands = new BatchReporter<CommandExecutionRecord>(
    '/api/command-executions',
    'CommandTelemetry',
    deps,
  );
  // Shares its path with the command executions, but has a batch of its own.
  const domainEvents = new BatchReporter<DomainEventReport>(
    '/api/command-executions',
    'DomainEventTelemetry',
    deps,
  );
  const speech = new BatchReporter<TtsUsageRecord>('/api/tts-usage', 'TtsTelemetry', deps);
  const connections = new BatchReporter<LiveConnectionEvent>(
    '/api/live-connection-events',
    'LiveConnectionTelemetry',
    deps,
  );
  const desktopEvents = new BatchReporter<DesktopEvent>('/api/desktop/events', 'DesktopEventTelemetry', deps);
  const gifts = new GiftEventReporter(deps);

  const telemetry: LiveTelemetry = {
    connection: (event) => connections.enqueue(event),
    command: (record) => commands.enqueue(record),
    domain(event) {
      const report = toDomainEventReport(event);
      if (report) domainEvents.enqueue(report);
    },
    bannerCards: createBannerFiredReporter(deps),
  };

  return {
    telemetry,
    reportGiftEvent: gifts.enqueue.bind(gifts),
    reportTtsGeneration: speech.enqueue.bind(speech),
    reportDesktopEvent: desktopEvents.enqueue.bind(desktopEvents),
    /** At the end of the application or of a sign-in, once the live session is over. */
    async flushTelemetry(): Promise<void> {
      // Gift events and banner cards aren't in this list. The flushes run side by side; if one
      // rejects, the whole promise does, while the others still go on.
      await Promise.all([commands, domainEvents, speech, connections, desktopEvents].map((r) => r.flush()));
    },
    flushGiftEvents: (): Promise<void> => gifts.flush(),
  };
}
