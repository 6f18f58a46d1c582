/*
 * Runs one local HTTP server in front of whichever practice game holds the port. Runs, restarts
 * and stops queue up in turn, so a close has finished before the next open begins. Requests go to
 * the current game with the engine's prefix removed, and its answer is written as JSON, as raw
 * text, or not at all.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import { text } from 'node:stream/consumers';
import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import type { PracticeGame } from './practice-game.ts';

const RESTART_MS = 300;

/** The port of one mod. Games that share it run in turn. */
export class ModPort {
  /**
   * Set once the server listens and cleared after it has closed, so a failed open leaves it null.
   */
  current: PracticeGame | null = null;
  private readonly server = createServer((request, response) => void this.answer(request, response));
  private readonly unanswered = new Set<ServerResponse>();
  /** Starts and stops follow each other, however quickly they were asked for. */
  private turn: Promise<void> = Promise.resolve();

  constructor(
    private readonly port: number,
    private readonly prefix: string,
    private readonly clock: Clock,
  ) {}

  run(mod: PracticeGame | null): Promise<void> {
    return this.inTurn(async () => {
      // Compared inside the turn, so that it sees the outcome of the work queued before it.
      if (this.current === mod) return;
      await this.close();
      if (mod) await this.open(mod);
    });
  }

  restart(): Promise<void> {
    return this.inTurn(async () => {
      // Kept before the close, which clears current.
      const mod = this.current;
      await this.close();
      await wait(this.clock, RESTART_MS);
      if (mod) await this.open(mod);
    });
  }

  stop(): Promise<void> {
    const stopped = this.inTurn(() => this.close());
    // Runs at once, ahead of the queued close, which would otherwise wait for connections still in
    // use.
    this.server.closeAllConnections();
    return stopped;
  }

  private inTurn(work: () => Promise<void>): Promise<void> {
    const result = this.turn.then(work);
    // The caller gets the failure, but the queue swallows it; a rejected turn would keep all later
    // work from running.
    this.turn = result.catch(() => {});
    return result;
  }

  private open(mod: PracticeGame): Promise<void> {
    return new Promise((resolve, reject) => {
      // A taken port is reported through this event, not thrown by listen.
      this.server.once('error', reject);
      this.server.listen(this.port, '127.0.0.1', () => {
        this.server.off('error', reject);
        this.current = mod;
        resolve();
      });
    });
  }

  /** Answers that are under way still go out. */
  private async close(): Promise<void> {
    if (this.server.listening) {
      // Responses left without an answer would keep the close callback from ever coming.
      for (const response of this.unanswered) response.destroy();
      await new Promise<void>((resolve) => this.server.close(() => resolve()));
    }
    // Comes after the close, so requests under way still find the game's state.
    this.current?.forget();
    this.current = null;
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const mod = this.current;
    const path = request.url ?? '/';
    const body = await text(request).catch(() => null);
    if (body === null || !mod) return void response.destroy();
    const known = path.startsWith(`${this.prefix}/`);
    // With prefix /api, /api/health becomes /health; a path outside the prefix reaches the game as
    // an empty string.
    const answer = mod.answer(request.method ?? 'GET', known ? path.slice(this.prefix.length) : '', body);
    if (answer === 'nothing') {
      this.unanswered.add(response);
      response.on('close', () => this.unanswered.delete(response));
      return;
    }
    // A connection that stays open would outlive the game.
    if (!this.server.listening) response.setHeader('connection', 'close');
    if ('raw' in answer) {
      response.writeHead(200, { 'content-type': answer.raw.startsWith('<') ? 'text/html' : 'text/plain' });
      response.end(answer.raw);
    } else {
      response.writeHead(answer.status, { 'content-type': 'application/json' });
      response.end(JSON.stringify(answer.body));
    }
  }
}
