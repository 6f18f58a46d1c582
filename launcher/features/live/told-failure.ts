import { useLayoutEffect } from 'react';
import { observable, useObservable } from '#launcher/kit/observable.ts';

const isTold = observable(false);

/** The page on screen says why going live failed, so that the top bar need not say it again. */
export const useIsLiveFailureTold = (): boolean => useObservable(isTold);

/** For a page that says so as long as `tells` is true. */
export function useTellsLiveFailure(tells: boolean): void {
  // Before the first frame: the top bar's callout would flash.
  useLayoutEffect(() => {
    if (!tells) return;
    isTold.set(true);
    return () => isTold.set(false);
  }, [tells]);
}
