import type { ComponentType } from 'react';
import { useEffect, useState } from 'react';
import { waitingToasts } from '#launcher/kit/toast/notify.ts';
import { workWhenIdle } from '../idle-work.ts';

/** Loads the toasts' code in the first idle moment, or when a toast asks for it. */
export function LateToaster() {
  const [Toaster, setToaster] = useState<ComponentType>();
  useEffect(() => {
    if (Toaster) return;
    const load = () =>
      import('#launcher/kit/toast/app-toaster.tsx').then(
        ({ AppToaster }) => setToaster(() => AppToaster),
        (error: unknown) => console.error("The toasts didn't load", error),
      );
    if (waitingToasts.get().length) void load();
    const stops = [workWhenIdle([load]), waitingToasts.subscribe(load)];
    return () => stops.forEach((stop) => void stop());
  }, [Toaster]);
  return Toaster && <Toaster />;
}
