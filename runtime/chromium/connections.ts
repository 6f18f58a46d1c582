/** Where Node keeps the agent through which its `fetch` pools connections: it has no other door to it. */
const PLACES = ['undici.globalDispatcher.2', 'undici.globalDispatcher.1'].map((name) => Symbol.for(name));

interface Agent {
  close(): Promise<void>;
  constructor: new () => Agent;
}

/** The next request opens a connection of its own; what is under way ends undisturbed. */
export async function dropConnections(): Promise<void> {
  const agents = globalThis as { [place: symbol]: Agent | undefined };
  const used = PLACES.filter((place) => agents[place]);
  // Node 26 has the agent itself in the first place and an adapter in the second; Node 24 reads the second.
  const present = used[0] && agents[used[0]];
  if (!present) return;
  const fresh = new present.constructor();
  for (const place of used) agents[place] = fresh;
  void present.close();
}
