import type { Cancel, Clock } from '#shared/clock.ts';
import type { McAdmin } from '#shared/minecraft/server.ts';
import { isMcUsername } from '#shared/minecraft/username.ts';
import { errorText } from '#shared/result.ts';
import { LOOPBACK } from '../files/ports.ts';
import { RconClient } from './rcon-client.ts';

const LIVENESS_INTERVAL_MS = 5000;

function parseListReply(reply: string): string[] {
  const colon = reply.indexOf(':');
  if (colon < 0) return [];
  const names = reply.slice(colon + 1).split(',');
  return names.map((name) => name.replace(/§./g, '').trim()).filter(isMcUsername);
}

interface Options {
  port: number;
  password: string;
  admin(): McAdmin;
  clock: Clock;
  note(text: string): void;
}

/** Keeps in touch with a server that is ready: connects, makes the named admin operator, and polls the players. */
export class RconLink {
  readonly client: RconClient;
  players: string[] = [];
  private readonly stopTimer: Cancel;
  private hasConnected = false;
  private isPolling = false;
  private isStopped = false;

  constructor(private readonly options: Options) {
    this.client = new RconClient(options.clock);
    this.stopTimer = options.clock.every(LIVENESS_INTERVAL_MS, () => void this.poll());
    void this.poll();
  }

  /** The streamer is in the world, and the server takes commands. */
  get giftsConnected(): boolean {
    const admin = this.options.admin();
    const isStreamer = (name: string) =>
      admin.mode !== 'username' || name.toLowerCase() === admin.username.toLowerCase();
    return this.client.connected && this.players.some(isStreamer);
  }

  stopPolling(): void {
    this.isStopped = true;
    this.stopTimer();
  }

  close(): void {
    this.stopPolling();
    this.client.close();
    this.players = [];
  }

  /** Skipped while one is pending: on a slow server polls would pile up in front of the gifts. */
  private async poll(): Promise<void> {
    if (this.isPolling) return;
    this.isPolling = true;
    if (!this.hasConnected) await this.connect();
    if (this.hasConnected && !this.isStopped) {
      this.players = await this.client.send('list').then(parseListReply, () => []);
    }
    this.isPolling = false;
  }

  private async connect(): Promise<void> {
    const { port, password, note } = this.options;
    try {
      await this.client.connect(LOOPBACK, port, password);
    } catch (error) {
      if (!this.isStopped) note(`RCON connect failed: ${errorText(error)}`);
      return;
    }
    this.hasConnected = true;
    note('RCON connected');
    const admin = this.options.admin();
    if (admin.mode !== 'username' || !isMcUsername(admin.username)) return;
    await this.client.send(`op ${admin.username}`).then(
      () => note(`Gave ${admin.username} operator`),
      (error) => note(`Could not op ${admin.username}: ${errorText(error)}`),
    );
  }
}
