import type { Api } from '#shared/channels/table.ts';
import { startApp } from './app.ts';

type Answer<M extends keyof Api> = Awaited<ReturnType<Api[M]>>;

/** The application with a signed-in streamer, and what its page can ask of it. */
export async function liveDesk(options: Parameters<typeof startApp>[0] = {}) {
  const app = await startApp({ signedIn: true, ...options });
  await app.screen.sees('Skyward Isles');
  const { page } = app.screen;

  const ask = <M extends keyof Api>(method: M, ...args: Parameters<Api[M]>): Promise<Answer<M>> =>
    page.evaluate(
      (name, sent) => (window.api[name as keyof Api] as (...args: unknown[]) => unknown)(...sent),
      method,
      args as unknown[],
    ) as Promise<Answer<M>>;

  return {
    ...app,
    ask,
    goLive: (gameId?: string) => ask('connectToLive', { handle: 'mira.plays', platform: 'tiktok', gameId }),
    ran: (gameId: string): string[] => app.control.mod(gameId).commands.map(({ code }) => code),
    wasAsked: (path: string) => app.control.requests.some((request) => request.path.includes(path)),
  };
}

/** A window in which the top bar says everything in words. */
export async function wideDesk(options: Parameters<typeof liveDesk>[0] = {}) {
  const desk = await liveDesk(options);
  await desk.screen.page.setViewport({ width: 1920, height: 1080 });
  return desk;
}
