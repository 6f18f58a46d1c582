import type { CDPSession } from 'puppeteer-core';
import { errorText } from '#shared/result.ts';
import type { AppWindow, WindowAnswers } from '../runtime.ts';
import type { FromPage, ToPage } from './page-transport.ts';
import { pack, unpack } from './wire.ts';

const BINDING = 'kelvoriBinding';
const toBase64 = (bytes: Uint8Array) =>
  Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64');
const fromBase64 = (text: string) => new Uint8Array(Buffer.from(text, 'base64'));

interface Options {
  window: AppWindow;
  /** The built script that gives the page its object. */
  script: string;
  /** The origin or folder whose pages get it. */
  home: string;
  answers: () => WindowAnswers | null;
}

/** The main process's end of a page's bridge; returns the function that sends a push. */
export async function hostBridge(session: CDPSession, { window, script, home, answers }: Options) {
  const { frameTree } = await session.send('Page.getFrameTree');
  // The binding appears in every frame: only the page itself is heard.
  let page: { id: number; uniqueId: string } | null = null;

  // An answer goes to the document that asked: the next one counts its requests from 1 again.
  const deliver = (to: typeof page, message: ToPage) => {
    if (!to) return;
    session
      .send('Runtime.callFunctionOn', {
        functionDeclaration: 'function (text) { window.kelvoriDeliver?.(text); }',
        arguments: [{ value: pack(message, toBase64) }],
        uniqueContextId: to.uniqueId,
      })
      .catch(() => {});
  };

  session.on('Runtime.executionContextCreated', ({ context }) => {
    const { isDefault, frameId } = context.auxData ?? {};
    if (isDefault && frameId === frameTree.frame.id) page = context;
  });
  session.on('Runtime.bindingCalled', async ({ name, executionContextId, payload }) => {
    const asker = page;
    if (name !== BINDING || executionContextId !== asker?.id) return;
    const { id, channel, args } = unpack(payload, fromBase64) as FromPage;
    if (id === undefined) {
      answers()?.notice(window, channel, args);
      return;
    }
    try {
      const answering = answers()?.request(window, channel, args);
      if (!answering) throw new Error('Nobody answers.');
      deliver(asker, { id, answer: await answering });
    } catch (error) {
      deliver(asker, { id, error: errorText(error) });
    }
  });

  // Frames and pages from elsewhere lose the binding before anything of theirs runs.
  const guard = `if (window !== window.top || !location.href.startsWith(${JSON.stringify(home)})) delete window.${BINDING};`;
  await session.send('Runtime.enable');
  await session.send('Runtime.addBinding', { name: BINDING });
  await session.send('Page.enable');
  await session.send('Page.addScriptToEvaluateOnNewDocument', { source: `${guard}\n${script}` });

  return (channel: string, payload: unknown) => deliver(page, { channel, payload });
}
