import { Socket } from 'node:net';
import type { Clock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { MINECRAFT_FAILURES as TEXTS } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { RconPacket } from './rcon-packet.ts';
import {
  decodePackets,
  encodePacket,
  PACKET_TYPE_AUTH,
  PACKET_TYPE_EXEC,
  PACKET_TYPE_RESPONSE,
  RconError,
} from './rcon-packet.ts';

const DEFAULT_CONNECT_TIMEOUT_MS = 5000;
const DEFAULT_COMMAND_TIMEOUT_MS = 10_000;
const MAX_ID = 2 ** 31 - 1;

type Credentials = { host: string; port: number; password: string };
type Waiter = { handle(packet: RconPacket): void; reject(error: unknown): void };

const closed = (message: string) => new RconError('RCON_CLOSED', message);

/**
 * One connection and one command at a time; the next command reopens a lost connection. Only one packet is ever on its
 * way, because a Minecraft server hangs up when a read brings it two.
 */
export class RconClient {
  private socket: Socket | null = null;
  private waiter: Waiter | null = null;
  private lastId = 0;
  /** Of the last successful login. */
  private credentials: Credentials | null = null;
  private opening: Promise<unknown> = Promise.resolve();
  private queue: Promise<unknown> = Promise.resolve();
  private unanswered = 0;

  constructor(private readonly clock: Clock) {}

  get connected(): boolean {
    return this.socket !== null && this.credentials !== null;
  }

  get isBusy(): boolean {
    return this.unanswered > 0;
  }

  connect(host: string, port: number, password: string): Promise<void> {
    this.tearDown(closed('Reconnecting'));
    const opened = this.open({ host, port, password });
    this.opening = opened.catch(() => {});
    return opened;
  }

  /** Resolves to the whole reply. A failure fails only this command. `isOver` is asked when its turn has come. */
  send(command: string, isOver?: () => boolean): Promise<string> {
    this.unanswered++;
    const reply = this.queue.then(() => this.run(command, isOver)).finally(() => this.unanswered--);
    this.queue = reply.catch(() => {});
    return reply;
  }

  /** Fails the commands that wait, and all later ones until the next `connect`. */
  close(): void {
    this.credentials = null;
    this.tearDown(closed('RCON client closed'));
  }

  private takeId(): number {
    this.lastId = (this.lastId % MAX_ID) + 1;
    return this.lastId;
  }

  private open(credentials: Credentials): Promise<void> {
    const { host, port, password } = credentials;
    const socket = new Socket().setNoDelay();
    const address = `${host}:${port}`;
    const authId = this.takeId();
    const failIfCurrent = (error: unknown) => this.socket === socket && this.tearDown(error);
    let isLoggedIn = false;
    let buffer: Buffer = Buffer.alloc(0);
    this.socket = socket;

    socket.on('data', (chunk) => {
      try {
        const { packets, rest } = decodePackets(Buffer.concat([buffer, chunk]));
        buffer = rest;
        for (const packet of packets) if (this.socket === socket) this.waiter?.handle(packet);
      } catch (error) {
        failIfCurrent(error);
      }
    });
    socket.on('error', ({ code, message }: NodeJS.ErrnoException) =>
      failIfCurrent(
        isLoggedIn
          ? closed(`RCON connection error: ${code ?? message}`)
          : new RconError(
              'RCON_CONNECT_FAILED',
              fillParams(TEXTS.rconUnreached, { address, reason: code ?? message }),
            ),
      ),
    );
    socket.on('close', () => failIfCurrent(closed(TEXTS.rconClosed)));
    socket.connect(port, host, () => socket.write(encodePacket(authId, PACKET_TYPE_AUTH, password)));

    return this.waitFor(
      fillParams(TEXTS.rconNotOpened, { address, count: DEFAULT_CONNECT_TIMEOUT_MS }),
      DEFAULT_CONNECT_TIMEOUT_MS,
      ({ id, type }) => {
        if (type !== PACKET_TYPE_EXEC) return false;
        if (id !== authId) throw new RconError('RCON_AUTH_FAILED', TEXTS.rconRefused);
        isLoggedIn = true;
        this.credentials = credentials;
        return true;
      },
    );
  }

  private async run(command: string, isOver?: () => boolean): Promise<string> {
    await this.opening;
    if (!this.socket && this.credentials) await this.open(this.credentials);
    if (isOver?.()) throw new CodedError('SESSION_OVER', GAME_FAILURES.sessionOver);
    const { socket } = this;
    if (!socket) throw closed(TEXTS.rconOff);

    const [commandId, sentinelId] = [this.takeId(), this.takeId()];
    const parts: Buffer[] = [];
    socket.write(encodePacket(commandId, PACKET_TYPE_EXEC, command));
    await this.waitFor(
      fillParams(TEXTS.rconSilent, { count: DEFAULT_COMMAND_TIMEOUT_MS }),
      DEFAULT_COMMAND_TIMEOUT_MS,
      ({ id, body }) => {
        if (id !== commandId) return id === sentinelId;
        // The server answers in order, so its answer to this empty packet marks the end of the reply.
        if (!parts.length) socket.write(encodePacket(sentinelId, PACKET_TYPE_RESPONSE, ''));
        parts.push(body);
        return false;
      },
    );
    return Buffer.concat(parts).toString();
  }

  /** Passes each packet to `isLast` until it returns true. */
  private waitFor(timeout: string, limitMs: number, isLast: (packet: RconPacket) => boolean): Promise<void> {
    const cancelLimit = this.clock.after(limitMs, () =>
      this.tearDown(new RconError('RCON_TIMEOUT', timeout)),
    );
    return new Promise((resolve, reject) => {
      this.waiter = {
        handle: (packet) => {
          if (!isLast(packet)) return;
          cancelLimit();
          this.waiter = null;
          resolve();
        },
        reject(error) {
          cancelLimit();
          reject(error);
        },
      };
    });
  }

  private tearDown(error: unknown): void {
    const { socket, waiter } = this;
    this.socket = null;
    this.waiter = null;
    socket?.destroy();
    waiter?.reject(error);
  }
}
