import { rename } from 'node:fs/promises';
import { join } from 'node:path';
import { readJson, writeJsonAtomic } from '#node/files.ts';
import type { StoredAccount } from './accounts.ts';
import { noRecords } from './records.ts';
import { seedState } from './seed/state.ts';

/** All that the service remembers. What everybody shares (games, gifts) is seed data and isn't stored. */
export interface State {
  /** Seeded days count back from here. */
  firstStart: number;
  accounts: StoredAccount[];
  /** The cookies themselves are never stored, only their hashes. */
  signIns: { hash: string; accountId: string; expiresAt: number }[];
  /** Links for a new password that were sent and not used. */
  passwordResets: { hash: string; accountId: string; expiresAt: number }[];
  /** Links that confirm an address. They can be followed more than once. */
  verifications: { hash: string; accountId: string }[];
}

/** A damaged file is put aside: the streamer can start again, and somebody may still read it. */
async function readState(path: string, now: number): Promise<State | undefined> {
  try {
    return (await readJson(path)) as State | undefined;
  } catch (error) {
    if (!(error instanceof SyntaxError)) throw error;
    console.warn(`local service: ${path} is damaged, starting anew`);
    await rename(path, `${path}.corrupt-${now}`);
    return undefined;
  }
}

export class Store {
  private writing: Promise<void> = Promise.resolve();
  private dirty = false;

  private constructor(
    readonly state: State,
    private readonly path: string,
  ) {}

  static async open(folder: string, now: number): Promise<Store> {
    const path = join(folder, 'local-service.json');
    const stored = await readState(path, now);
    const store = new Store(stored ?? (await seedState(now)), path);
    // An older file lacks the families that came later.
    store.state.firstStart ??= now;
    store.state.passwordResets ??= [];
    store.state.verifications ??= [];
    store.state.accounts = store.state.accounts.map((account) => ({ ...noRecords(), ...account }));
    if (!stored) await store.save();
    return store;
  }

  changed(): void {
    this.dirty = true;
  }

  /** Completes when everything changed so far is on the disk. */
  save(): Promise<void> {
    this.dirty = true;
    return this.settle();
  }

  settle(): Promise<void> {
    const turn = this.writing.then(async () => {
      if (!this.dirty) return;
      this.dirty = false;
      try {
        await writeJsonAtomic(this.path, this.state, { mode: 0o600 });
      } catch (error) {
        this.dirty = true;
        throw error;
      }
    });
    // One failed write must not fail all later ones.
    this.writing = turn.catch(() => {});
    return turn;
  }
}
