import { z } from 'zod';
import { open, signedIn } from './route.ts';

/** What the application reports about itself. Nobody reads it here; tests see it among the requests. */
const reportsSchema = z.array(z.record(z.string(), z.unknown())).min(1).max(100);

const text = z.string();
const logsSchema = z.object({
  sessionId: text,
  appVersion: text,
  platform: text,
  crashed: z.boolean(),
  userId: text.nullish(),
  streamingSessionId: text.nullish(),
  distributors: z.array(text).nullish(),
  entries: z.array(z.unknown()).max(200),
});

const FAMILIES = ['command-executions', 'tts-usage', 'live-connection-events', 'desktop/events'];

export const telemetryRoutes = [
  ...FAMILIES.map((family) => signedIn(`POST /${family}`, reportsSchema, () => {})),
  open('POST /desktop/logs', logsSchema, () => {}),
];
