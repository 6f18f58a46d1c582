import type { ComponentType } from 'react';

export interface StreamViewProps<State> {
  /** All of it, as a new object at every event. No event is skipped: each gets a render and its effects. */
  state: State;
  /** `performance.now()` at its arrival, from which the ages in it go on counting. */
  receivedAt: number;
}

/** A view names the type of its own state, which is the one that the service sends for its row. */
export type StreamView = ComponentType<StreamViewProps<never>>;

export type StreamViews = ReadonlyMap<string, () => Promise<StreamView>>;
