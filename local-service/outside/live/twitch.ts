/*
 * Serves a small imitation of Twitch on one local port: sign-in, users, streams and event
 * subscriptions over HTTP, and the event sockets at /ws. `answer` logs each request and passes
 * sign-in calls to `identity`; everything after the activation page needs a valid access token.
 * Subscriptions go to `events`, which shares its sessions with the sockets accepted on the same
 * server. The caller gets both objects back, so it can approve a sign-in, send events or cause
 * trouble while clients are connected.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { WebSocketServer } from 'ws';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { sendJson } from '../../misbehave.ts';
import { TwitchEventSockets } from './twitch-event-sockets.ts';
import type { TwitchUser } from './twitch-identity.ts';
import { TwitchIdentityService } from './twitch-identity.ts';

const STREAMER: TwitchUser = { id: '41245072', login: 'miraplays', display_name: 'MiraPlays' };
/** Points a minute; the client packages send nothing more when they don't hear of any. */
const RATE_LIMIT = 800;
const OTHERS: TwitchUser[] = [{ id: '90210001', login: 'telescope', display_name: 'Telescope' }];

const activatePage = (code: string) => `<!doctype html><title>Activate your device</title>
<h1>Activate your device</h1><form method="post"><input name="code" value="${code}"><button>Authorize</button></form>`;

/** Twitch on a port of its own, as its client packages expect it: one streamer, whose audience a test plays. */
export async function startTwitch({ port = 0, clock = realClock }: { port?: number; clock?: Clock } = {}) {
  let live = true;
  /** "GET /mock/users", and what a form asked for: "POST /oauth2/token refresh_token". */
  const requests: string[] = [];
  // A function rather than a value, because `origin` exists only once the server has its port.
  const identity = new TwitchIdentityService(clock, STREAMER, () => origin);
  const events = new TwitchEventSockets(clock);

  const refuse = (response: ServerResponse, status: number, error: string, message: string) =>
    sendJson(response, status, { error, status, message });

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { pathname, searchParams } = new URL(request.url ?? '/', origin);
    // Read once, before any branch, because the log, the forms and the subscription JSON all need
    // it.
    const body = await text(request);
    const form = new URLSearchParams(body);
    const call = `${request.method} ${pathname}`;
    // Only the part after the last colon is kept, so a grant type ending in ":device_code" is
    // logged as "device_code". Without one, `trim` removes the trailing space.
    requests.push(`${call} ${form.get('grant_type')?.split(':').at(-1) ?? ''}`.trim());
    const send = (sent: { status: number; body: object }) => sendJson(response, sent.status, sent.body);

    // The sign-in calls come before the token check, since a client has no access token yet when
    // it makes them.
    if (call === 'POST /oauth2/device') return send(identity.device(form));
    if (call === 'POST /oauth2/token') return send(identity.token(form));
    if (call === 'GET /oauth2/validate' || call === 'GET /auth/validate') {
      return send(identity.validate(request.headers.authorization));
    }
    if (pathname === '/activate') {
      // Only a POST decides anything; opening the page with GET just shows the form.
      const approved = request.method === 'POST' && identity.decide('approved', form.get('code') ?? '');
      // The code is put into the HTML as it is, so only word characters pass; any other text
      // leaves the field empty.
      const code = /^\w*$/.exec(searchParams.get('device-code') ?? '')?.[0] ?? '';
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' });
      return void response.end(approved ? 'Your device is connected.' : activatePage(code));
    }

    // Set before the token check, so a 401 carries these headers too.
    response.setHeader('ratelimit-limit', RATE_LIMIT);
    response.setHeader('ratelimit-remaining', RATE_LIMIT);
    // In whole seconds, a minute ahead: at 1500 ms the value is 2 + 60 = 62.
    response.setHeader('ratelimit-reset', Math.ceil(clock.now() / 1000) + 60);
    if (!identity.tokenOf(request.headers.authorization)) {
      return refuse(response, 401, 'Unauthorized', 'Invalid OAuth token');
    }
    if (call === 'GET /mock/users') {
      // Users are found by login only, and unknown logins are simply left out.
      const logins = searchParams.getAll('login');
      return sendJson(response, 200, {
        data: [STREAMER, ...OTHERS].filter((user) => logins.includes(user.login)),
      });
    }
    if (call === 'GET /mock/streams') {
      const { id, login, display_name } = STREAMER;
      const stream = { id: '1', user_id: id, user_login: login, user_name: display_name, type: 'live' };
      // The list is empty when the streamer is offline, and also when the request doesn't name the
      // streamer's id.
      const isLive = live && searchParams.getAll('user_id').includes(id);
      return sendJson(response, 200, { data: isLive ? [stream] : [], pagination: {} });
    }
    if (call === 'POST /eventsub/subscriptions') {
      const asked = JSON.parse(body);
      const trouble = events.troubles.get(asked.type);
      // Leaves the request open without an answer, and no subscription is made.
      if (trouble === 'silent') return;
      if (typeof trouble === 'number') return refuse(response, trouble, 'Refused', 'subscription refused');
      // Checked before subscribing, because `subscribe` itself would add a duplicate.
      if (events.has(asked)) return refuse(response, 409, 'Conflict', 'subscription already exists');
      const subscribed = events.subscribe(asked);
      // By now the subscription exists and only the answer is lost, so a client that asks again in
      // the same session gets a 409.
      if (trouble === 'lost') return void request.socket.destroy();
      if (subscribed) return sendJson(response, 202, subscribed);
      return refuse(response, 400, 'Bad Request', 'websocket transport session does not exist');
    }
    refuse(response, 404, 'Not Found', '');
  }

  const server = createServer((request, response) => void answer(request, response));
  const sockets = new WebSocketServer({ server, path: '/ws' });
  sockets.on('connection', (socket) => events.accept(socket));
  // Waits until the server listens, since its address isn't known earlier. A port already in use
  // rejects here and fails the start.
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });
  // With port 0 the system picks a free one, and this reads which.
  const taken = (server.address() as AddressInfo).port;
  const origin = `http://localhost:${taken}`;

  return {
    port: taken,
    streamer: STREAMER,
    requests,
    identity,
    events,
    setLive(on: boolean): void {
      // Changed before the event goes out, so a client that reacts by asking for streams sees the
      // new state.
      live = on;
      const { id, login, display_name } = STREAMER;
      const event = {
        broadcaster_user_id: id,
        broadcaster_user_login: login,
        broadcaster_user_name: display_name,
      };
      // Only going offline sends an event; going live shows in the next answer about streams.
      if (!on) events.notify('stream.offline', event);
    },
    stop(): Promise<void> {
      // Event sockets are cut explicitly because closing the WebSocket server leaves its clients
      // connected, and `closeAllConnections` doesn't cover upgraded ones.
      events.cut();
      sockets.close();
      return new Promise((resolve) => {
        // The callback waits for connections to end, so the next line drops open requests,
        // including ones left without an answer.
        server.close(() => resolve());
        server.closeAllConnections();
      });
    },
  };
}
