/*
 * Runs a streaming session from its start through status and game changes to its stop, and takes
 * in the gifts reported for it. Each handler with a session id first gets the session through
 * `service.sessions.of` with the account. Starting and changing the game both end in `begin`,
 * which prepares the game and may add credentials. Status changes, game changes and relay tickets
 * are refused once a session is stopped; gift reports are still taken.
 */
import { z } from 'zod';
import { MINUTE_MS } from '#shared/clock.ts';
import { livePlatformSchema } from '#shared/live/platform-schema.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { issueCredentials } from '../credentials.ts';
import { refuse } from '../errors.ts';
import type { Service } from '../service.ts';
import type { StreamingSession } from '../sessions.ts';
import { signedIn } from './route.ts';

const EVENTS_PER_CALL = 50;
/** A PC that slept over night would go on with yesterday's stream. */
const FORGOTTEN_MS = 60 * MINUTE_MS;
/**
 * The field has to be present, even if its value is null.
 */
const nullableText = z.string().nullable();

/**
 * Events are checked one by one with this schema. Units are whole numbers from 1, and both times
 * must be ISO date-times in UTC with a final Z, since Zod refuses offsets by default.
 */
const giftEventSchema = z.object({
  clientEventId: z.string().min(1).max(64),
  platform: livePlatformSchema,
  platformGiftId: z.union([z.string(), z.number()]),
  giftId: z.string(),
  giftName: nullableText,
  units: z.number().int().min(1),
  value: z.object({ amount: z.number(), unit: z.string() }).nullable(),
  sender: z.object({ platformId: nullableText, handle: nullableText, displayName: nullableText }).nullable(),
  occurredAt: z.iso.datetime(),
  endedAt: z.iso.datetime(),
});

/** The session as the application sees it, and what its game's mod is told to trust. */
async function begin(service: Service, session: StreamingSession) {
  const answer = { session: { id: session.id } };
  // A session may start without a game; it then gets only its id, and a later game change calls
  // `begin` again.
  if (!session.gameId) return answer;
  const game = service.catalogue.game(session.gameId);
  // Awaited, so the answer goes out only after `play` has finished, and a failure there fails the
  // request.
  await service.mods.play(game.id);
  return game.hmacEnabled ? { ...answer, ...issueCredentials(service.catalogue, game.id) } : answer;
}

function mustBeOpen(session: StreamingSession): void {
  if (session.status === 'stopped') refuse('SESSION_NOT_ACTIVE', LIVE_FAILURES.sessionOver);
}

function stop(service: Service, session: StreamingSession): void {
  session.status = 'stopped';
  service.relay.endSession(session.id);
}

export const sessionRoutes = [
  signedIn(
    'POST /sessions/start',
    z.object({
      gameId: z.string().nullish(),
      deviceId: z.string().max(200).default(''),
      platform: livePlatformSchema,
    }),
    ({ service, account, body }) => {
      // Looks the game up before the session is started. Null, absent and empty ids all become
      // null, and the spread below lets this value replace the one from the body.
      const gameId = body.gameId ? service.catalogue.game(body.gameId).id : null;
      return begin(service, service.sessions.start(account, { ...body, gameId }));
    },
  ),

  signedIn('POST /sessions/stop', z.object({ sessionId: z.string() }), ({ service, account, body }) =>
    stop(service, service.sessions.of(account, body.sessionId)),
  ),

  signedIn(
    'PATCH /sessions/:id/status',
    z.object({ status: z.literal('active') }),
    ({ service, account, params, body }) => {
      const session = service.sessions.of(account, params.id);
      // A stopped session can't be made active again; the user has to start a new one.
      mustBeOpen(session);
      session.status = body.status;
    },
  ),

  signedIn(
    'POST /sessions/:id/game',
    z.object({ gameId: z.string() }),
    ({ service, account, params, body }) => {
      const session = service.sessions.of(account, params.id);
      mustBeOpen(session);
      // Must be set before `begin`, which reads the game from the session.
      session.gameId = service.catalogue.game(body.gameId).id;
      return begin(service, session);
    },
  ),

  signedIn('POST /sessions/:id/live-relay-ticket', null, ({ service, account, params }) => {
    const session = service.sessions.of(account, params.id);
    const { heardAt } = session;
    // Stopping comes before `mustBeOpen`, so the same request is already refused. A session last
    // heard at 10:00 still gets a ticket at 10:59 but is stopped at 11:00. One never heard has no
    // `heardAt` and isn't forgotten.
    if (heardAt !== undefined && service.clock.now() - heardAt >= FORGOTTEN_MS) stop(service, session);
    mustBeOpen(session);
    // A handle for some other platform isn't enough; it has to be the session's own.
    if (!account.liveIdentities.some((identity) => identity.platform === session.platform)) {
      refuse('LIVE_HANDLE_REQUIRED', 'Add your live handle first.');
    }
    return { ticket: service.relay.ticket(session), provider: 'kvr' };
  }),

  signedIn(
    'POST /sessions/:id/gift',
    z.object({ giftName: nullableText, gifterName: nullableText, giftId: z.string() }),
    ({ service, account, params }) => void service.sessions.of(account, params.id),
  ),

  signedIn(
    'POST /sessions/:id/gift-events',
    z.object({ events: z.array(z.unknown()).min(1).max(EVENTS_PER_CALL) }),
    ({ service, account, params, body }) => {
      const session = service.sessions.of(account, params.id);
      // The body schema takes the events unchecked, so that one malformed event doesn't cost the
      // whole batch.
      const checked = body.events.map((event) => ({ event, result: giftEventSchema.safeParse(event) }));
      for (const { data } of checked.map(({ result }) => result)) {
        // The first report of a `clientEventId` counts, so sending a batch again doesn't change
        // it. Failed events have no `data` and are skipped; a null value is stored as amount 0.
        if (data && !session.reported.has(data.clientEventId))
          session.reported.set(data.clientEventId, { units: data.units, amount: data.value?.amount ?? 0 });
      }
      // Returns the failed events as they were sent. Of 50 events with 2 malformed, those 2 come
      // back; duplicates aren't among the rejected.
      return { rejected: checked.filter(({ result }) => !result.success).map(({ event }) => event) };
    },
  ),
];
