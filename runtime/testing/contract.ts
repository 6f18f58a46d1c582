/*
 * Holds a table of named checks, each of which drives a live runtime and passes by resolving or
 * fails by rejecting. Checks that need a page open one through `pages`, send it code as text with
 * `run`, and compare what comes back with what window events and the outside server's visits say.
 * The runner hands the same tools to each check in turn, so channels, cookies and visits from
 * earlier checks are still there in later ones. An event is waited for together with the act that
 * causes it, and `next` stands first so that its listener is in place before the act begins.
 */
import assert from 'node:assert/strict';
import type { Runtime } from '../runtime.ts';
import type { Elsewhere } from './elsewhere.ts';
import { startElsewhere } from './elsewhere.ts';
import type { Pages } from './steered-pages.ts';
import { HOST, next } from './steered-pages.ts';

export interface Tools {
  runtime: Runtime;
  pages: Pages;
  /**
   * Its `visits` keep growing from check to check, so a check looks at the last visit or searches
   * by path, and does not rely on the length.
   */
  server: Elsewhere;
}
type Check = (tools: Tools) => Promise<void>;

/** What every adapter must do. The checks need no test runner: they also run inside Electron's own process. */
export const contract: Record<string, Check> = {
  'a page and the main process reach each other, with bytes both ways': async ({ pages }) => {
    // The handler stays in the shared map after this check. It passes on whatever follows the
    // bytes, which shows that an `undefined` argument keeps its place between the others.
    pages.channels.set('reverse', (_from, bytes, ...others) => [
      Uint8Array.from(bytes as Uint8Array).reverse(),
      ...others,
    ]);
    const { window, run } = await pages.open();
    // The code travels as text, so the doubled backslash here becomes `\0` in the page's own
    // source: a NUL character, followed by "b x". The bytes 1, 2, 255 come back as 255, 2, 1.
    const answer = await run<unknown[]>(`(async () => {
      const [bytes, absent, text] = await main.request('reverse', new Uint8Array([1, 2, 255]), undefined, '\\0b x');
      return [bytes instanceof Uint8Array, ...bytes, absent === undefined, text];
    })()`);
    assert.deepEqual(answer, [true, 255, 2, 1, true, '\0b x']);
    // The refusal starts as an error thrown in the main process, and its message must survive the
    // way back into the page's rejected promise.
    assert.match(await run(`main.request('nobody').catch(String)`), /No such channel: nobody/);

    // `void` matters: `run` waits for the value of the code, and this promise settles only after
    // the `send` below, so handing it back would block the check here.
    await run(`void (window.heard = new Promise((resolve) => main.subscribe('news', resolve)))`);
    window.send('news', { picture: Buffer.from([7]) });
    // Strict comparison also looks at prototypes: the Buffer that was sent must come out as a
    // plain Uint8Array.
    assert.deepEqual(await run('heard.then(({ picture }) => picture)'), new Uint8Array([7]));
    window.close();
    await next(window, 'closed');
    assert.equal(window.isOpen(), false);
    // Sending to a closed window must do nothing; an exception here would fail the check.
    window.send('news', null);
  },

  'an answer never reaches the page that came after the one that asked': async ({ pages }) => {
    // Collects the resolvers in the order of the requests: index 0 belongs to the page before the
    // reload, 1 and 2 to the page after it.
    const late: ((answer: string) => void)[] = [];
    pages.channels.set('late', () => new Promise((resolve) => late.push(resolve)));
    const { window, run } = await pages.open();
    await run(`void main.request('late')`);
    await Promise.all([next(window, 'loaded'), window.reload()]);
    await run(`void (window.answers = [main.request('late'), main.request('late')])`);
    // The old answer goes out first, while both new requests are open. If requests were told apart
    // only by a count that starts anew with each page, "old" would settle the first of them.
    late[0]?.('old');
    late[1]?.('first');
    late[2]?.('second');
    assert.deepEqual(await run('Promise.all(answers)'), ['first', 'second']);
    window.close();
  },

  'nothing of the bridge reaches frames, foreign pages or other windows': async ({
    runtime,
    pages,
    server,
  }) => {
    // Whatever follows the question mark becomes the name under which the spy page reports, so
    // that each place can be asked for by itself.
    const spy = `${server.origin}/spy?`;
    const { window, run } = await pages.open();
    // Three degrees of distance: a frame from another origin, a sandboxed one without an origin of
    // its own, and one nested inside a sandboxed document.
    const frames = [
      `{ src: '${spy}frame' }`,
      `{ src: '${spy}sandboxed', sandbox: 'allow-scripts' }`,
      `{ srcdoc: '<iframe src="${spy}nested"></iframe>', sandbox: 'allow-scripts' }`,
    ];
    for (const frame of frames) {
      // The properties are set before the frame joins the document, because the sandbox has to be
      // in force when its content starts loading.
      await run(`void document.body.append(Object.assign(document.createElement('iframe'), ${frame}))`);
    }
    for (const who of ['frame', 'sandboxed', 'nested']) assert.equal(await server.spied(who), '');
    // A frame without a source shares the page's origin, so the page can look into it directly.
    // Going through the property descriptors also finds names that are not enumerable.
    const inside = await run(`(() => {
      const frame = document.createElement('iframe');
      document.body.append(frame);
      return Object.keys(Object.getOwnPropertyDescriptors(frame.contentWindow)).filter((name) => /^(main|kelvori)/.test(name));
    })()`);
    assert.deepEqual(inside, []);

    // This page was opened without `staysIn`, so it may leave. The window stays the same while its
    // content becomes foreign.
    await Promise.all([next(window, 'loaded'), run(`void (location = '${spy}gone-elsewhere')`)]);
    assert.equal(await server.spied('gone-elsewhere'), '');
    window.close();
    const plain = await runtime.openWindow({ url: `${spy}plain`, title: 'Plain', width: 300, height: 200 });
    assert.equal(await server.spied('plain'), '');
    plain.close();
  },

  'a page stays where it belongs, and opens no windows': async ({ runtime, pages, server }) => {
    const { window, run } = await pages.open({ staysIn: runtime.contentUrl(HOST, '') });
    // Compared with the count at the end rather than with a fixed number, since other windows may
    // be open.
    const before = runtime.windows().length;
    // Pairs of code to run and the path it tries to reach: by navigation, by a popup, and by a
    // click on a link that asks for a new window.
    const wishes = [
      [`location = '${server.origin}/leave'`, '/leave'],
      [`open('${server.origin}/popup')`, '/popup'],
      [
        `document.body.append(Object.assign(document.createElement('a'), { href: '${server.origin}/link', target: '_blank', id: 'go' })), document.querySelector('#go').click()`,
        '/link',
      ],
    ];
    for (const [code, path] of wishes) {
      const [link] = await Promise.all([next(window, 'open-link'), run(`void (${code})`)]);
      // The event carries the full address, so the application can decide what to do with the
      // link.
      assert.equal(link, server.origin + path);
    }
    assert.equal(await run('document.title'), 'Steered');
    assert.equal(runtime.windows().length, before);
    // The server must not have seen the paths either: a request that was sent and then cancelled
    // would still show up in its visits.
    assert.deepEqual(
      server.visits.filter(({ path }) => wishes.some(([, wish]) => wish === path)),
      [],
    );
    window.close();
  },

  'a page that crashed or hangs can be brought back': async ({ pages }) => {
    const { window, run } = await pages.open();
    for (const fault of ['', 'for (;;) {}']) {
      // Not before the page has taken it: the next page would get it instead.
      if (fault) await run(`void setTimeout(() => { ${fault} })`);
      // The page may be stuck in an endless loop by now, so ending it must not depend on its
      // cooperation.
      const [{ reason }] = await Promise.all([next(window, 'gone'), window.endPage()]);
      assert.ok(reason);
      await Promise.all([next(window, 'loaded'), window.reload()]);
      // When the new page asks for its first order, its entry replaces the one the dead page left
      // in `idle`, so this code reaches the new page.
      assert.equal(await run('document.title'), 'Steered');
    }
    window.close();
  },

  'a page that is left may send its last words, and one that hangs keeps no window open': async ({
    pages,
  }) => {
    const heard: unknown[] = [];
    pages.channels.set('last-words', (_from, words) => void heard.push(words));
    const { window, run } = await pages.open();
    await run(`void addEventListener('beforeunload', () => void main.request('last-words', 'bye'))`);
    window.leave();
    // The request sent while unloading has to be delivered before "closed" fires, because nothing
    // waits for it afterwards.
    await next(window, 'closed');
    assert.deepEqual(heard, ['bye']);

    const hung = await pages.open();
    // Not awaited, since a page caught in this loop never reports back. The empty `catch` keeps a
    // late rejection from counting as unhandled.
    hung.run('(() => { for (;;); })()').catch(() => {});
    hung.window.leave();
    await next(hung.window, 'closed');
  },

  'a window says how its page loaded': async ({ runtime, pages, server }) => {
    const { window } = await pages.open();
    // Takes the status from the "loaded" event, not from what `load` returns.
    const visit = async (url: string) => {
      const [{ status }] = await Promise.all([next(window, 'loaded'), window.load(url)]);
      return status;
    };
    assert.equal(await visit(runtime.contentUrl(HOST, 'index.html')), 200);
    assert.equal(await visit(runtime.contentUrl(HOST, 'missing.html')), 404);
    // Decoded, the path reads `../../etc/passwd` and climbs out of the served folder. It must be
    // refused with 403, not merely reported as missing.
    assert.equal(await visit(runtime.contentUrl(HOST, '%2e%2e%2f%2e%2e%2fetc/passwd')), 403);
    // An error status still counts as a loaded page, because the server did answer.
    assert.equal(await visit(`${server.origin}/broken`), 502);
    // The listener is attached before the load starts, and its promise is kept for later because
    // `load` itself rejects.
    const failed = next(window, 'load-failed');
    await assert.rejects(window.load('http://127.0.0.1:1/'));
    assert.equal((await failed).url, 'http://127.0.0.1:1/');
    window.close();
  },

  'a window says when its page is being replaced, and when it stays after all': async ({ pages, server }) => {
    const { window, run } = await pages.open();
    const events: string[] = [];
    // Attached after `open` has seen the first load, so the list begins with the reload.
    for (const event of ['loading', 'loaded', 'load-dropped'] as const) {
      window.on(event, () => void events.push(event));
    }
    await Promise.all([next(window, 'loaded'), run('void location.reload()')]);
    // The server answers this path with 204, on which a browser keeps the page it has. The
    // navigation therefore begins with "loading" and ends with "load-dropped".
    await Promise.all([next(window, 'load-dropped'), run(`void (location = '${server.origin}/nothing')`)]);
    assert.deepEqual(events, ['loading', 'loaded', 'loading', 'load-dropped']);
    window.close();
  },

  'a window has its size, and can be hidden and shown': async ({ pages }) => {
    const { window, run } = await pages.open({ width: 640, height: 480, hidden: true });
    assert.equal(window.isVisible(), false);
    window.show();
    // Measured inside the page, so the size asked for is that of the content, without the window's
    // frame.
    assert.deepEqual(await run('[innerWidth, innerHeight]'), [640, 480]);
    assert.equal(window.isVisible(), true);
    window.close();
  },

  'a web session keeps its cookies to itself': async ({ runtime, pages, server }) => {
    const { origin, visits } = server;
    const partition = runtime.partition('contract');
    await runtime.web.fetch(`${origin}/sign-in`);
    await runtime.web.fetch(`${origin}/later`);
    // Each fetch is awaited, and the server notes a visit before it answers, so the last visit
    // belongs to the fetch just made.
    assert.equal(visits.at(-1)?.cookie, 'session=abc');
    await runtime.web.fetch(`${origin}/unknown`, { credentials: 'omit' });
    assert.equal(visits.at(-1)?.cookie, '');
    assert.equal(await runtime.web.hasCookie(origin, 'session'), true);
    // The same origin and name, but another session: the partition must not see the cookie.
    assert.equal(await partition.hasCookie(origin, 'session'), false);
    await runtime.web.removeCookie(origin, 'session');
    await runtime.web.fetch(`${origin}/out`);
    assert.equal(visits.at(-1)?.cookie, '');

    await partition.setCookie(`${origin}/play/x`, {
      name: 'game',
      value: '1',
      path: '/play/x',
      httpOnly: true,
    });
    // Naming the partition puts the window into the session that was just given the cookie. The
    // explicit `undefined` overrides the default bridge, so this page cannot be steered with
    // `run`.
    const { window } = await pages.open({
      partition: 'contract',
      bridge: undefined,
      url: `${origin}/play/x/`,
    });
    // Searched by path, because a browser may ask for more after the page itself, such as an icon.
    assert.equal(visits.find(({ path }) => path === '/play/x/')?.cookie, 'game=1');
    await partition.removeCookie(`${origin}/play/x`, 'game');
    assert.equal(await partition.hasCookie(`${origin}/play/x`, 'game'), false);
    window.close();
  },

  'a request that follows redirects says where it ended': async ({ runtime, server }) => {
    const response = await runtime.web.fetch(`${server.origin}/moved`, { redirect: 'follow' });
    assert.deepEqual([response.url, response.status], [`${server.origin}/arrived`, 200]);
    assert.match(await response.text(), /Elsewhere$/);
  },

  'a redirect can be the answer, and a body arrives whole': async ({ runtime, server }) => {
    // 200,000 bytes do not fit into one 64 KiB read, so the body has to be put together from
    // several pieces.
    const body = 'x'.repeat(200_000);
    const init = { method: 'POST', body };
    // A browser's own `fetch` would hide this answer behind status 0; here the status and the
    // `location` header must be readable.
    const moved = await runtime.web.fetch(`${server.origin}/moved`, { ...init, redirect: 'manual' });
    assert.deepEqual([moved.status, moved.headers.get('location')], [302, '/arrived']);
    const echo = await runtime.web.fetch(`${server.origin}/echo`, init);
    assert.equal(await echo.text(), body);
  },

  'a failed request names its cause': async ({ runtime, server }) => {
    // A server that is started and stopped at once yields a port on which nothing listens any
    // more.
    const closed = await startElsewhere();
    closed.stop();
    await assert.rejects(runtime.web.fetch(closed.origin), /net::ERR_CONNECTION_REFUSED/);
    await assert.rejects(runtime.web.fetch(`${server.origin}/hang-up`), /net::ERR_CONNECTION_RESET/);
    // The signal is aborted before the request begins, and the rejection must still carry the
    // standard name.
    await assert.rejects(runtime.web.fetch(server.origin, { signal: AbortSignal.abort() }), {
      name: 'AbortError',
    });
  },

  'served content is a secure context that reaches this machine': async ({ pages, server }) => {
    const { window, run } = await pages.open();
    assert.equal(await run('isSecureContext'), true);
    // The page's origin differs from the server's, so it can read the status only because the
    // server allows every origin.
    assert.equal(await run(`fetch('${server.origin}/').then(({ status }) => status)`), 200);
    window.close();
  },

  'dropped connections are not used again': async ({ runtime, server }) => {
    // Reads the body to its end, which frees the connection for reuse, then returns the number the
    // server gave that connection.
    const read = async () => {
      await (await runtime.web.fetch(`${server.origin}/`)).text();
      return server.visits.at(-1)?.connection;
    };
    const known = [await read(), await read(), await read()];
    await runtime.web.dropConnections();
    // The server numbers sockets in order of arrival and does not reuse a number, so a new
    // connection cannot match the earlier three.
    assert.ok(!known.includes(await read()));
  },

  'pages may use nothing that they were not allowed': async ({ pages }) => {
    const { window, run } = await pages.open();
    assert.equal(
      await run(`navigator.permissions.query({ name: 'geolocation' }).then(({ state }) => state)`),
      'denied',
    );
    // Matches both NotAllowedError and NotFoundError, so it holds on a machine without a
    // microphone too; "heard" would not match.
    assert.match(
      await run(`navigator.mediaDevices.getUserMedia({ audio: true }).then(() => 'heard', String)`),
      /Not/,
    );
    window.close();
  },

  'pictures become small ones': async ({ runtime }) => {
    const picture = Buffer.from(
      'iVBORw0KGgoAAAANSUhEUgAAAAQAAAAICAIAAABRUclSAAAAEUlEQVR42mNwaDgARwy04wAAsO8wAYHVQewAAAAASUVORK5CYII=',
      'base64',
    );
    // If the result were null, the buffer would be empty and the reads below would throw, which
    // fails the check.
    const small = Buffer.from((await runtime.thumbnail(picture, 2, 82)) ?? []);
    // A JPEG's frame begins with its height and its width.
    const frame = small.indexOf('ffc0', 'hex') + 5;
    // The marker takes two bytes, the segment's length two and the precision one, which makes the
    // offset of 5. The height follows there and the width two bytes later.
    assert.deepEqual([small.readUInt16BE(frame + 2), small.readUInt16BE(frame)], [2, 4]);
    assert.equal(await runtime.thumbnail(Buffer.from('no picture'), 2, 82), null);
    const { width, height, workArea } = await runtime.primaryDisplay();
    assert.ok(width >= workArea.width && height >= workArea.height && workArea.height > 0);
  },

  'the last window to close asks to quit': async ({ runtime, pages }) => {
    // Closes what earlier checks may have left open; otherwise `second` would not be the last
    // window.
    for (const window of runtime.windows()) window.close();
    const first = await pages.open();
    const second = await pages.open();
    let wishes = 0;
    const quitting = new Promise<void>((resolve) => {
      runtime.on('quit-requested', () => {
        wishes += 1;
        resolve();
      });
    });
    first.window.close();
    await next(first.window, 'closed');
    // One window is still open, so no wish to quit may have come yet.
    assert.equal(wishes, 0);
    second.window.close();
    await quitting;
    assert.equal(runtime.windows().length, 0);
  },
};
