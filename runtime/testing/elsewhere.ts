/*
 * Runs a small HTTP server on the loopback address that plays a foreign site. Each request is
 * noted with its path, cookies and connection number before the path decides the answer. The spy
 * page sends what it sees to `/spied`, which stores the report and wakes whoever waits in `spied`.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

/** A page that tells the server which names of a bridge, of Node or of Electron it can see. */
const SPY = `<script>
  const names = Object.getOwnPropertyNames(window).filter((name) => /^(main|kelvori.*|require|process|electron)$/i.test(name));
  fetch('/spied' + location.search + '=' + names);
</script>`;

/** A place outside the application, which remembers who came. */
export async function startElsewhere() {
  const visits: { path: string; cookie: string; connection: number }[] = [];
  const connections: unknown[] = [];
  const reports = new Map<string, string>();
  let hearReport = () => {};

  const server = createServer((request, response) => {
    const { url = '', headers, socket } = request;
    const { pathname, searchParams } = new URL(url, 'http://elsewhere');
    // Sockets are compared as objects and stay in the list, so an index stands for one connection
    // for good.
    if (!connections.includes(socket)) connections.push(socket);
    visits.push({ path: url, cookie: headers.cookie ?? '', connection: connections.indexOf(socket) });
    if (pathname === '/spied') {
      for (const [who, names] of searchParams) reports.set(who, names);
      hearReport();
    }
    // Resets the connection without any answer, after the visit has been noted.
    if (pathname === '/hang-up') return void socket.resetAndDestroy();
    const status = { '/broken': 502, '/nothing': 204, '/moved': 302 }[pathname] ?? 200;
    response.writeHead(status, {
      'content-type': 'text/html',
      // A sandboxed frame has no origin of its own.
      'access-control-allow-origin': '*',
      ...(pathname === '/moved' ? { location: '/arrived' } : {}),
      ...(pathname === '/sign-in' ? { 'set-cookie': 'session=abc; HttpOnly; Path=/' } : {}),
    });
    if (pathname === '/echo') return void request.pipe(response);
    response.end(pathname === '/spy' ? SPY : '<title>Elsewhere</title>Elsewhere');
  });
  // Port 0 lets the system choose a free one, so several servers can run at once.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const { port } = server.address() as AddressInfo;

  return {
    origin: `http://127.0.0.1:${port}`,
    visits,
    /** What the page `/spy?who` saw. */
    async spied(who: string): Promise<string | undefined> {
      // Any report wakes the waiter, hence the loop. `hearReport` holds one waiter, so calls must
      // follow one another.
      while (!reports.has(who)) {
        await new Promise<void>((resolve) => {
          hearReport = resolve;
        });
      }
      return reports.get(who);
    },
    stop() {
      // `close` alone only refuses new connections; those kept alive have to be ended separately.
      server.close();
      server.closeAllConnections();
    },
  };
}

export type Elsewhere = Awaited<ReturnType<typeof startElsewhere>>;
