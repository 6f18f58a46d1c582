/** A promise keeps the next step waiting; its failure is the step's own affair. */
type Step = () => unknown;

function whenIdle(run: () => void): () => void {
  if (typeof requestIdleCallback === 'function') {
    const request = requestIdleCallback(run);
    return () => cancelIdleCallback(request);
  }
  const timer = setTimeout(run);
  return () => clearTimeout(timer);
}

/** Does one step in each idle moment of the window, in order. Returns what stops it. */
export function workWhenIdle(steps: readonly Step[]): () => void {
  const waiting = [...steps];
  let isStopped = false;
  let cancel = () => {};

  async function work(): Promise<void> {
    try {
      await waiting.shift()?.();
    } catch {
      // Whoever needs it asks again.
    }
    if (!isStopped) wait();
  }
  function wait(): void {
    if (waiting.length) cancel = whenIdle(() => void work());
  }

  wait();
  return () => {
    isStopped = true;
    cancel();
  };
}
