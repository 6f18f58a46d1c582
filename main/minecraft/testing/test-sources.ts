import { createHash } from 'node:crypto';
import { onTestFinished, vi } from 'vitest';

export const digestOf = (content: string | Uint8Array): string =>
  createHash('sha256').update(content).digest('hex');

/**
 * Stubs `fetch`: a URL that contains one of these keys gets its response, all others get 404. Returns the requested
 * URLs.
 */
export function serve(answers: Record<string, object | string>): string[] {
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    asked.push(url);
    const answer = Object.entries(answers).find(([part]) => url.includes(part))?.[1];
    if (answer === undefined) return new Response('', { status: 404 });
    if (typeof answer === 'function') return answer(init);
    return typeof answer === 'string' ? new Response(answer) : Response.json(answer);
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  return asked;
}

export const paperBuild = (id: number, version: string, channel = 'STABLE') => ({
  id,
  channel,
  downloads: {
    'server:default': {
      url: 'https://files.example/paper',
      name: `paper-${version}-${id}.jar`,
      size: 'paper'.length,
      checksums: { sha256: digestOf('paper') },
    },
  },
});
