import type { ServerResponse } from 'node:http';

interface Shown {
  state: Record<string, unknown>;
  pages: Set<ServerResponse>;
}

/** What the pages in the broadcasting program show at the moment: whoever opens one gets all of it first. */
export class Streams {
  private readonly shown = new Map<string, Shown>();

  update(secret: string, change: Record<string, unknown>): void {
    const entry = this.entry(secret);
    entry.state = { ...entry.state, ...change };
    for (const page of entry.pages) page.write(this.event(entry));
  }

  follow(secret: string, page: ServerResponse): void {
    const entry = this.entry(secret);
    entry.pages.add(page);
    page.on('close', () => entry.pages.delete(page));
    page.write(this.event(entry));
  }

  end(secret: string): void {
    for (const page of this.shown.get(secret)?.pages ?? []) page.destroy();
    this.shown.delete(secret);
  }

  private entry(secret: string): Shown {
    const entry = this.shown.get(secret) ?? { state: {}, pages: new Set() };
    this.shown.set(secret, entry);
    return entry;
  }

  private event = ({ state }: Shown) => `data: ${JSON.stringify(state)}\n\n`;
}
