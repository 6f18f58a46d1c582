import { isServiceFailure } from '../account/service-failure.ts';
import type { ModAuthState } from '../live/session.ts';
import { isModConnectionFailure } from './engines.ts';

/** What a failed handshake says about the mod: only a refusal of its own means that it is too old. */
export const modStateAfterFailure = (code: string | null | undefined): ModAuthState =>
  isModConnectionFailure(code) || isServiceFailure(code) ? 'n/a' : 'mod_outdated';
