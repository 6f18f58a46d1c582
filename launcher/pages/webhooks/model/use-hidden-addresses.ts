import { useState } from 'react';
import { mayBeOnAir, useLiveStatus } from '#launcher/data/live.ts';
import { readStored, writeStored } from '#launcher/kit/stored.ts';

const HIDE_KEY = 'kvr:webhooks:hideAddressesOnLive';

/** Addresses can hold private keys, so they stay off the screen while a stream may show it. */
export function useHiddenAddresses() {
  const { data: status } = useLiveStatus();
  const state = status?.state;
  const [hideOnLive, setHideOnLive] = useState(() => readStored(HIDE_KEY) !== 'false');
  return {
    isLive: state === 'connected',
    // Also while connecting or reconnecting, and while the state is unknown.
    mayBeLive: state !== 'disconnected',
    hidden: hideOnLive && mayBeOnAir(status),
    hideOnLive,
    onHideOnLive(hide: boolean): void {
      setHideOnLive(hide);
      writeStored(HIDE_KEY, String(hide));
    },
  };
}
