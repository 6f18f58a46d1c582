/** A map whose entries expire when they haven't been seen for a while. When it is full, the oldest goes. */
export class RecentMap<V> {
  // Kept in the order of the last sighting, so that the oldest is always first.
  private readonly entries = new Map<string, { value: V; lastSeen: number }>();

  constructor(
    private readonly ttlMs: number,
    private readonly maxEntries: number,
  ) {}

  get(key: string): V | undefined {
    return this.entries.get(key)?.value;
  }

  has(key: string): boolean {
    return this.entries.has(key);
  }

  set(key: string, value: V, now: number): void {
    this.entries.delete(key);
    this.entries.set(key, { value, lastSeen: now });
    for (const oldest of this.entries.keys()) {
      if (this.entries.size <= this.maxEntries) break;
      this.entries.delete(oldest);
    }
  }

  prune(now: number): void {
    for (const [key, entry] of this.entries) {
      const age = now - entry.lastSeen;
      // A clock that was set back: it ages from now, since what it counts may still be running.
      if (age < 0) entry.lastSeen = now;
      else if (age > this.ttlMs) this.entries.delete(key);
      else break;
    }
  }

  clear(): void {
    this.entries.clear();
  }
}
