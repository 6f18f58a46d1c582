import type { Session, WebContents } from 'electron';
import { net } from 'electron';
import type { Content } from '../content.ts';
import type { AppWindow, WebSession } from '../runtime.ts';
import { CONTENT_SCHEME } from './content-scheme.ts';
import { sendRequest } from './web-request.ts';

interface Options {
  content: Content;
  windowOf: (contents: WebContents) => AppWindow | null;
}

/** One of Electron's sessions: what the application does through it, and how its pages are served. */
export function createPartition(find: () => Session, { content, windowOf }: Options) {
  let decide: Parameters<WebSession['allowPermissions']>[0] = () => false;

  function prepare(session: Session): Session {
    // Left alone, Electron grants whatever a page asks for.
    session.setPermissionRequestHandler((contents, permission, answer) =>
      answer(decide(permission, windowOf(contents))),
    );
    session.setPermissionCheckHandler((contents, permission) =>
      decide(permission, contents && windowOf(contents)),
    );
    session.protocol.handle(CONTENT_SCHEME, async ({ url }) => {
      const { host, pathname } = new URL(url);
      const { body, ...init } = await content.answer(host, pathname);
      return new Response(body, init);
    });
    // Otherwise cookies reach the disk only now and then: a sign-in would be lost with a killed process.
    session.cookies.on('changed', () => void session.cookies.flushStore().catch(() => {}));
    return session;
  }
  // Electron has no sessions before it is ready.
  let prepared: Session | null = null;
  const session = () => {
    prepared ??= prepare(find());
    return prepared;
  };

  const web: WebSession = {
    async fetch(url, given) {
      const init: RequestInit = { credentials: 'include', ...given };
      const { method, credentials } = init;
      const request = net.request({ url, method, credentials, session: session(), redirect: 'manual' });
      return sendRequest(request, url, init);
    },
    hasCookie: async (url, name) => (await session().cookies.get({ url, name })).length > 0,
    setCookie: async (url, { expiresAt, ...cookie }) =>
      session().cookies.set({
        ...cookie,
        url,
        ...(expiresAt === undefined ? {} : { expirationDate: expiresAt / 1000 }),
      }),
    removeCookie: async (url, name) => session().cookies.remove(url, name),
    clearCache: async () => session().clearCache(),
    dropConnections: async () => session().closeAllConnections(),
    allowPermissions(decision) {
      decide = decision;
    },
  };
  return { session, web };
}

export type Partition = ReturnType<typeof createPartition>;
