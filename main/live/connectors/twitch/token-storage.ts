import { readFile, rm } from 'node:fs/promises';
import { writeFileAtomic } from '#node/files.ts';
import { keyedQueue } from '#shared/async.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { TwitchTokenRecord } from './identity.ts';

/** The system's own encryption, which only this user of the machine can undo. */
export interface TextCipher {
  encrypt(text: string): Uint8Array;
  decrypt(bytes: Uint8Array): string;
}

interface Options {
  path: string;
  /** Null: the system has none, and the sign-in lasts until the application ends. */
  cipher: TextCipher | null;
  log: Log;
}

/** Stores the streamer's Twitch sign-in. Calls run in order. */
export class EncryptedFileTokenStorage {
  private readonly queue = keyedQueue();
  /** `undefined`: the file hasn't been read yet. */
  private record: TwitchTokenRecord | null | undefined;

  constructor(private readonly options: Options) {}

  load = (): Promise<TwitchTokenRecord | null> => this.inTurn(() => this.read());

  save = (record: TwitchTokenRecord): Promise<void> =>
    this.inTurn(async () => {
      await this.write(record);
      this.record = record;
    });

  /** False when another sign-in, or none, has taken the place of the record that was renewed. */
  replace = (old: TwitchTokenRecord, renewed: TwitchTokenRecord): Promise<boolean> =>
    this.inTurn(async () => {
      if ((await this.read()) !== old) return false;
      // The old token is used up: without the new one the streamer would have to sign in again.
      this.record = renewed;
      await this.write(renewed).catch((error) =>
        this.options.log('warn', 'Twitch: could not save the renewed sign-in', { error: errorText(error) }),
      );
      return true;
    });

  /** Fails while the file is still there: the account would come back with the next start. */
  clear = (): Promise<void> =>
    this.inTurn(async () => {
      await rm(this.options.path, { force: true });
      this.record = null;
    });

  private inTurn = <T>(work: () => Promise<T>): Promise<T> => this.queue('', work);

  private async read(): Promise<TwitchTokenRecord | null> {
    if (this.record === undefined) this.record = await this.readFile();
    return this.record;
  }

  private async readFile(): Promise<TwitchTokenRecord | null> {
    const { path, cipher } = this.options;
    if (!cipher) return null;
    try {
      const { encrypted } = JSON.parse(await readFile(path, 'utf8'));
      return JSON.parse(cipher.decrypt(Buffer.from(encrypted, 'base64')));
    } catch {
      return null;
    }
  }

  private async write(record: TwitchTokenRecord): Promise<void> {
    const { path, cipher } = this.options;
    if (!cipher) return;
    const encrypted = Buffer.from(cipher.encrypt(JSON.stringify(record))).toString('base64');
    await writeFileAtomic(path, JSON.stringify({ encrypted }), { mode: 0o600 });
  }
}
