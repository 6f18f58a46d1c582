import type { CDPSession, Protocol } from 'puppeteer-core';
import { isBelow } from '../address.ts';
import type { Content } from '../content.ts';
import { CONTENT_PATTERN, contentHost } from './content-address.ts';

interface Fence {
  /** Null: nowhere. */
  staysIn: string | null;
  /** Where the application itself sends the page. */
  sentTo?: string;
  onLeave: (url: string) => void;
}
/** Where the pages of a browser may go by themselves, by the id of their target. */
export type Fences = Map<string, Fence>;

const withoutHash = (url: string | undefined) => url?.split('#')[0];

/**
 * Answers content addresses, and keeps pages inside their fences. Both hold for every frame and worker. What a page
 * makes by itself ("about:blank", "blob:") needs no request: it may go there, but has no bridge.
 */
export async function watchRequests(root: CDPSession, content: Content, fences: Fences): Promise<void> {
  async function decide({ requestId, request, resourceType, frameId }: Protocol.Fetch.RequestPausedEvent) {
    // The main frame bears its target's id.
    const fence = resourceType === 'Document' ? fences.get(frameId) : undefined;
    const address = new URL(request.url);
    const host = contentHost(address);
    const isSent = request.url === withoutHash(fence?.sentTo);
    if (fence && !isSent && !(fence.staysIn && isBelow(request.url, fence.staysIn))) {
      await root.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      fence.onLeave(request.url);
    } else if (host !== null) {
      const { status, headers, body } = await content.answer(host, address.pathname);
      await root.send('Fetch.fulfillRequest', {
        requestId,
        responseCode: status,
        responseHeaders: Object.entries(headers).map(([name, value]) => ({ name, value })),
        body: Buffer.from(body).toString('base64'),
      });
    } else await root.send('Fetch.continueRequest', { requestId });
  }

  root.on('Fetch.requestPaused', (event) => {
    // The page may be gone by the time the answer is there.
    decide(event).catch(() => {});
  });
  await root.send('Fetch.enable', {
    patterns: [{ urlPattern: CONTENT_PATTERN }, { urlPattern: '*', resourceType: 'Document' }],
  });
}
