import { EventEmitter, once } from 'node:events';
import type { Socket } from 'node:net';
import { createServer } from 'node:net';
import { decodePacket, encodePacket } from 'rcon-client/lib/packet.js';
import { onTestFinished } from 'vitest';

export const rconPacket = (id: number, type: number, payload: string | Buffer = ''): Buffer =>
  encodePacket({ id, type, payload: Buffer.from(payload) });

/**
 * A fake server with a library's codec, so that ours isn't tested against itself. `answer` returns the bytes of a
 * reply, or null for no reply.
 */
export async function rconServer(answer: (command: string, id: number) => Buffer | null, port = 0) {
  const commands: string[] = [];
  const sockets: Socket[] = [];
  const events = new EventEmitter();
  const server = createServer((socket) => {
    sockets.push(socket.on('error', () => {}));
    socket.on('data', (bytes) => {
      if (bytes.readInt32LE() !== bytes.length - 4) return void socket.destroy();
      const { id, type, payload } = decodePacket(bytes);
      const text = payload.toString();
      if (type === 3)
        return void socket.write(
          Buffer.concat([rconPacket(id, 0), rconPacket(text === 'secret' ? id : -1, 2)]),
        );
      if (type === 0) return void socket.write(rconPacket(id, 0, 'Unknown request 0'));
      commands.push(text);
      socket.write(answer(text, id) ?? '');
      events.emit('command');
    });
  });
  await once(server.listen(port, '127.0.0.1'), 'listening');
  onTestFinished(() => {
    for (const socket of sockets) socket.destroy();
    server.close();
  });
  const address = server.address();
  return {
    port: typeof address === 'object' && address ? address.port : 0,
    commands,
    sockets,
    async got(command: string): Promise<void> {
      while (!commands.includes(command)) await once(events, 'command');
    },
  };
}
