import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';

export interface Tally {
  key: string;
  viewer: OverlayViewer;
  value: number;
  /** Among equals, whoever came first stands higher. */
  arrival: number;
}

const byRank = (a: Tally, b: Tally): number => b.value - a.value || a.arrival - b.arrival;

/** Sums for each viewer. Sums only grow, so the best few are kept in order without looking at the rest. */
export class Ranking {
  readonly tallies = new Map<string, Tally>();
  readonly top: Tally[] = [];

  constructor(private readonly places: number) {}

  add(key: string, viewer: OverlayViewer, amount: number): Tally {
    const tally = this.tallies.get(key) ?? { key, viewer, value: 0, arrival: this.tallies.size };
    this.tallies.set(key, tally);
    tally.viewer = { name: viewer.name, avatar: viewer.avatar ?? tally.viewer.avatar };
    tally.value += amount;

    const last = this.top[this.places - 1];
    if (last && byRank(tally, last) > 0) return tally;
    if (!this.top.includes(tally)) this.top.push(tally);
    this.top.sort(byRank).splice(this.places);
    return tally;
  }
}
