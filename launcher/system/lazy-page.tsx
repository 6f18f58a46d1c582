import type { ComponentType } from 'react';
import { use } from 'react';

const failedLoads = new Set<() => void>();

/** Before another try: code that couldn't be loaded is asked for once more. */
export function forgetFailedLoads(): void {
  for (const forget of failedLoads) forget();
  failedLoads.clear();
}

export type LazyPage<P> = ComponentType<P> & {
  /** Brings the page's code before anybody opens it. A failure shows when somebody does. */
  preload: () => void;
};

/** A page whose code comes with its first use. */
export function lazyPage<P extends object>(load: () => Promise<ComponentType<P>>): LazyPage<P> {
  let loading: Promise<ComponentType<P>> | null = null;

  const forget = () => {
    loading = null;
  };
  function start(): Promise<ComponentType<P>> {
    if (loading) return loading;
    const begun = load();
    begun.then(
      // By these marks React draws the page at once, without a moment of waiting.
      (value) => Object.assign(begun, { status: 'fulfilled', value }),
      // Kept until the next try, or the page would load itself again and again instead of showing the failure.
      () => failedLoads.add(forget),
    );
    loading = begun;
    return begun;
  }

  // biome-ignore lint/correctness/noComponentHookFactories: made once for each page, when the code is read.
  const Page = (props: P) => {
    const Component = use(start());
    return <Component {...props} />;
  };
  return Object.assign(Page, { preload: () => void start().catch(() => {}) });
}
