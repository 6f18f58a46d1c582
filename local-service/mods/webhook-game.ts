/*
 * Records each request with a non-empty path as a command, whatever its method, and answers OK.
 */
import type { Clock } from '#shared/clock.ts';
import type { GameAnswer, PracticeGame, RunCommand } from './practice-game.ts';

/** A game that listens to plain web requests: it takes everything. */
export class WebhookGame implements PracticeGame {
  readonly commands: RunCommand[] = [];

  constructor(private readonly clock: Clock) {}

  answer(_method: string, path: string): GameAnswer {
    const { pathname, searchParams } = new URL(path, 'http://game');
    const code = decodeURIComponent(pathname.slice(1));
    // The root path gives an empty code and records nothing. Of repeated query names the last
    // value counts.
    if (code) this.commands.push({ code, params: Object.fromEntries(searchParams), at: this.clock.now() });
    return { raw: 'OK' };
  }

  forget(): void {}
}
