/** The agent through which Node's `fetch` pools its connections: Node has no other door to it. */
const AGENT = Symbol.for('undici.globalDispatcher.1');

interface Agent {
  close(): Promise<void>;
  constructor: new () => Agent;
}

/** The next request opens a connection of its own; what is under way ends undisturbed. */
export async function dropConnections(): Promise<void> {
  const place = globalThis as { [AGENT]?: Agent };
  const present = place[AGENT];
  if (!present) return;
  place[AGENT] = new present.constructor();
  void present.close();
}
