import { useState } from 'react';
import { useLiveStatus } from '#launcher/data/live.ts';
import { readStored, writeStored } from '#launcher/kit/stored.ts';

const HIDE_KEY = 'kvr:webhooks:hideAddressesOnLive';

/** Addresses can hold private keys, so they stay off the screen while a stream may show it. */
export function useHiddenAddresses() {
  const state = useLiveStatus().data?.state;
  const [hideOnLive, setHideOnLive] = useState(() => readStored(HIDE_KEY) !== 'false');
  // Also while connecting or reconnecting, and while the state is unknown.
  const mayBeLive = state !== 'disconnected';
  return {
    isLive: state === 'connected',
    mayBeLive,
    hidden: hideOnLive && mayBeLive,
    hideOnLive,
    onHideOnLive(hide: boolean): void {
      setHideOnLive(hide);
      writeStored(HIDE_KEY, String(hide));
    },
  };
}
