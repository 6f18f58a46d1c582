import { createInterface } from 'node:readline';
import type { Readable } from 'node:stream';
import { stripVTControlCharacters } from 'node:util';
import type { Cancel, Clock } from '#shared/clock.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { isMcUsername } from '#shared/minecraft/username.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { JavaProcess } from '../machine.ts';
import type { StoredServerConfig } from '../store.ts';
import { adminModeOf, isV2Config } from '../store.ts';
import { IssueWatch } from './log-issues.ts';
import { RconLink } from './rcon-link.ts';

const MAX_LOG_LINES = 500;
export const GRACEFUL_STOP_TIMEOUT_MS = 60_000;
/** The name must follow the log's own prefix: chat and nicknames can end in these words too. */
const JOINED = /^[^\]]*\](?: \[[^\]]*\])*: (?:System chat: )?(\S+) joined the game$/;
/** Also after "/stop" in the game, and before the end of a crash. */
const STOPPING = /^[^\]]*\](?: \[[^\]]*\])*: Stopping server$/;

function readLines(input: Readable, onLine: (line: string) => void): void {
  createInterface({ input, crlfDelay: Number.POSITIVE_INFINITY }).on('line', (raw) => {
    const line = stripVTControlCharacters(raw);
    if (line) onLine(line);
  });
}

interface Options {
  child: JavaProcess;
  /** The current record. */
  config(): StoredServerConfig;
  isGamePlugin(plugin: string): boolean;
  /** The first player has been made operator. */
  onPromoted(): void;
  onEnded(): void;
  clock: Clock;
}

/** One run of a server, from its spawn to its end. */
export class ServerProcess {
  readonly serverDir: string;
  status: McServerState['status'] = 'starting';
  hasEnded = false;
  private readonly startedAt: number;
  private readonly issues: IssueWatch;
  private readonly ended: Promise<void>;
  private readonly logs: string[] = [];
  private error: string | null = null;
  private readyAt: number | null = null;
  private rcon: RconLink | null = null;
  private hasPromoted = false;
  /** Set once the server was asked to end. */
  private cancelKill: Cancel | null = null;

  constructor(private readonly options: Options) {
    const { child, clock } = options;
    this.serverDir = options.config().serverDir;
    this.startedAt = clock.now();
    this.issues = new IssueWatch(options.isGamePlugin);
    this.note(`Starting server (PID ${child.pid ?? 'none'})...`);

    // Writing to a dying process raises an error here. Its end is reported by "close".
    child.stdin.on('error', () => {});
    readLines(child.stdout, (line) => this.readOutput(line));
    readLines(child.stderr, (line) => {
      this.log(`[stderr] ${line}`);
      this.issues.read(line);
    });
    child.on('error', ({ message }: Error) => {
      this.fail(message);
      this.note(`Error: ${message}`);
    });
    this.ended = new Promise((resolve) => {
      child.once('close', (code: number | null) => {
        this.end(code);
        resolve();
      });
    });
  }

  /** A run that was stopped on request keeps only its issue; one that crashed also keeps its message and log. */
  get state(): Omit<McServerState, 'config'> {
    const { status, error, startedAt, readyAt, rcon, hasEnded } = this;
    const { issue } = this.issues;
    if (status === 'stopped') return { ...stoppedState(), issue };
    return {
      status,
      logs: [...this.logs],
      error,
      pid: hasEnded ? null : (this.options.child.pid ?? null),
      issue,
      players: rcon?.players ?? [],
      giftsConnected: status === 'running' && rcon?.giftsConnected === true,
      startedAt,
      readyAt,
    };
  }

  sendConsoleCommand(command: string): void {
    if (!this.write(command)) throw new CodedError('STDIN_CLOSED', MINECRAFT_FAILURES.consoleClosed);
    this.log(`> ${command}`);
  }

  async sendRconCommand(command: string, isOver?: () => boolean): Promise<string> {
    if (!this.rcon) throw new CodedError('RCON_NOT_CONNECTED', MINECRAFT_FAILURES.rconAway);
    return this.rcon.client.send(command, isOver);
  }

  /** Saves the world and asks the server to end; kills it when it doesn't. */
  beginGracefulStop(reason: string): void {
    if (this.hasEnded || this.cancelKill) return;
    this.status = 'stopping';
    this.note(reason);
    this.cancelKill = this.options.clock.after(GRACEFUL_STOP_TIMEOUT_MS, () => {
      this.note('Server did not stop in time, force killing...');
      this.kill();
    });
    this.rcon?.stopPolling();
    void this.saveAndStop();
  }

  kill(): void {
    this.options.child.kill('SIGKILL');
  }

  /** Resolves when the process has ended, or when the limit has passed. */
  waitForExit(limitMs: number): Promise<void> {
    return new Promise((resolve) => {
      const cancel = this.options.clock.after(limitMs, resolve);
      void this.ended.then(cancel).then(resolve);
    });
  }

  private async saveAndStop(): Promise<void> {
    const client = this.rcon?.client;
    // The save must not wait behind gifts: a busy connection is closed, which fails them, and the console is used.
    if (client?.connected && !client.isBusy) {
      try {
        await client.send('save-all');
        await client.send('stop');
        return;
      } catch {
        // Falls back to the console.
      }
    }
    client?.close();
    this.write('save-all');
    this.write('stop');
  }

  private write(line: string): boolean {
    const { stdin } = this.options.child;
    if (this.hasEnded || !stdin.writable) return false;
    stdin.write(`${line}\n`);
    return true;
  }

  private log(line: string): void {
    this.logs.push(line);
    if (this.logs.length > MAX_LOG_LINES) this.logs.shift();
  }

  private note(text: string): void {
    this.log(`[server-manager] ${text}`);
  }

  private fail(message: string): void {
    this.status = 'error';
    this.error = message;
  }

  private readOutput(line: string): void {
    this.log(line);
    this.issues.read(line);
    if (this.status === 'running') this.promoteFirstPlayer(line);
    if (this.status === 'running' && STOPPING.test(line)) this.awaitOwnEnd();
    if (this.status !== 'starting') return;
    if (this.issues.issue?.code === 'EULA_NOT_ACCEPTED') {
      this.fail(MINECRAFT_FAILURES.eulaFirst);
    } else if (line.includes('Done (') && line.includes(')!')) this.becomeReady();
  }

  /** Nothing kills a server that hangs while it ends by itself, so "Stop", which does, has to come back. */
  private awaitOwnEnd(): void {
    this.status = 'stopping';
    this.options.clock.after(GRACEFUL_STOP_TIMEOUT_MS, () => {
      if (this.status === 'stopping' && !this.cancelKill) this.status = 'running';
    });
  }

  private becomeReady(): void {
    const { clock, config } = this.options;
    this.status = 'running';
    this.readyAt = clock.now();
    this.issues.isReady = true;
    if (!isV2Config(config())) return;
    const { rconPort: port, rconPassword: password } = config();
    if (!port || !password) {
      this.note("RCON is not configured for this server; gifts can't be delivered.");
      return;
    }
    const admin = () => adminModeOf(config());
    this.rcon = new RconLink({ port, password, admin, clock, note: (text) => this.note(text) });
  }

  private promoteFirstPlayer(line: string): void {
    const name = JOINED.exec(line)?.[1];
    if (!name || !isMcUsername(name) || this.hasPromoted) return;
    const config = this.options.config();
    if (config.adminAssigned || adminModeOf(config).mode !== 'first-join') return;
    this.hasPromoted = this.write(`op ${name}`);
    if (!this.hasPromoted) {
      this.note(`Could not auto-op ${name}: stdin not writable`);
      return;
    }
    this.note(`Auto-promoted ${name} to operator (first player)`);
    this.options.onPromoted();
  }

  private end(code: number | null): void {
    this.hasEnded = true;
    this.cancelKill?.();
    this.rcon?.close();
    this.note(`Server exited with code ${code}`);
    if (this.status !== 'error') {
      // A server that gives up while it starts, as on a taken port, ends with code 0 too.
      const wasMeant = this.cancelKill !== null || (code === 0 && this.readyAt !== null);
      if (wasMeant) this.status = 'stopped';
      else
        this.fail(code === null ? MINECRAFT_FAILURES.ended : fillParams(MINECRAFT_FAILURES.exited, { code }));
    }
    this.options.onEnded();
  }
}

export const stoppedState = (): Omit<McServerState, 'config'> => ({
  status: 'stopped',
  logs: [],
  error: null,
  pid: null,
  issue: null,
  players: [],
  giftsConnected: false,
  startedAt: null,
  readyAt: null,
});
