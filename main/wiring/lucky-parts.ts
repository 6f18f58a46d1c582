import { luckyChannels } from '../channels/lucky.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { createLuckySetup } from '../lucky/setup/setup.ts';
import type { Foundation } from './foundation.ts';

/** The wheel and the cards: their set-up, and their channels. The live session owns their orchestrator. */
export function joinLucky({ service, catalogue, flags, clock, log }: Foundation, manager: LiveManager) {
  const isFlagOn = () => flags.isEnabled('lucky.widgets');
  const setup = createLuckySetup({ service, catalogue, manager, isFlagOn, clock, log });
  flags.onFeatureFlagsChanged(setup.flagsChanged);
  return {
    loader: setup.loader,
    handlers: luckyChannels({ ...setup, orchestrator: manager.lucky.orchestrator }),
  };
}
