import { createHash, randomUUID } from 'node:crypto';
import { link, mkdir, rename, rm } from 'node:fs/promises';
import type { Server } from 'node:net';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';

/** The system cuts off longer socket paths. */
const LONGEST_SOCKET_PATH = 100;

function socketPath(userData: string): string {
  const digest = createHash('sha256').update(userData).digest('hex').slice(0, 16);
  if (process.platform === 'win32') return `\\\\.\\pipe\\kelvori-${digest}`;
  const path = join(userData, 'instance.sock');
  return Buffer.byteLength(path) <= LONGEST_SOCKET_PATH ? path : join(tmpdir(), `kelvori-${digest}.sock`);
}

const HEARD = 'heard';
const HANG_MS = 10_000;

/**
 * Hands a line to whoever listens there; false when nobody does, or ends before it has heard. The line end closes the
 * message, because a Windows pipe can't be closed in one direction only.
 */
function tell(path: string, text: string): Promise<boolean> {
  return new Promise((resolve) => {
    let answer = '';
    const socket = connect(path, () => socket.write(`${text}\n`));
    socket.setEncoding('utf8').on('data', (chunk) => {
      answer += chunk;
    });
    socket.on('error', () => {});
    socket.once('close', () => resolve(answer === HEARD));
    // An application that hangs still has its files open.
    socket.setTimeout(HANG_MS, () => {
      resolve(true);
      socket.destroy();
    });
  });
}

function listen(path: string, onSecondStart: (args: readonly string[]) => void): Promise<Server | null> {
  const server = createServer((socket) => {
    let text = '';
    socket.on('error', () => {});
    socket.setEncoding('utf8').on('data', (chunk) => {
      text += chunk;
      if (!text.endsWith('\n')) return;
      socket.end(HEARD);
      // A start that only looks whether somebody is here sends an empty line.
      if (text.trim()) onSecondStart(JSON.parse(text));
    });
  });
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(null) : reject(error),
    );
    server.listen(path, () => resolve(server.unref()));
  });
}

/**
 * A killed run leaves its socket behind. It is first put aside and looked at once more: another start may have
 * replaced it a moment ago.
 */
async function clearAway(path: string): Promise<void> {
  const aside = `${path}.${randomUUID().slice(0, 8)}`;
  try {
    await rename(path, aside);
    if (await tell(aside, '')) await link(aside, path);
  } catch {
    // Nothing was left, or the next start is here already.
  }
  await rm(aside, { force: true });
}

/** Null: another process holds the folder, and has been told of this start. */
export async function claimInstance(
  userData: string,
  args: readonly string[],
  onSecondStart: (args: readonly string[]) => void,
): Promise<{ release(): void } | null> {
  const path = socketPath(userData);
  await mkdir(dirname(path), { recursive: true });
  for (;;) {
    if (await tell(path, JSON.stringify(args))) return null;
    if (process.platform !== 'win32') await clearAway(path);
    const server = await listen(path, onSecondStart);
    if (server) return { release: () => void server.close() };
  }
}
