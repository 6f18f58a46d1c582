import type { NumberedScare, ScareBridge } from '#shared/app/scare-window.ts';
import { SCARE_CHANNELS } from '#shared/app/scare-window.ts';
import type { BridgeTransport } from './bridge.ts';

export const createScareBridge = ({ notice, subscribe }: BridgeTransport): ScareBridge =>
  Object.freeze({
    onShow: (show) => subscribe(SCARE_CHANNELS.show, (scare) => show(scare as NumberedScare)),
    hideOverlay: (id) => notice(SCARE_CHANNELS.hide, [id]),
  } satisfies ScareBridge);
