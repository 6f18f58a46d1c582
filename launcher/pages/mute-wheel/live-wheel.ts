import { useQuery } from '@tanstack/react-query';
import { controlMuteWheel, readMuteWheelState } from '#launcher/data/mute-wheel.ts';
import { writePush } from '#launcher/data/push-bindings.ts';
import { muteWheelKeys } from '#launcher/data/query-keys.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { MuteWheelControlInput, MuteWheelDesktopState } from '#shared/mute-wheel/desktop-state.ts';

/** Null until the first answer. Pushes arrive only while the page is open, so nothing is cached beyond it. */
export function useMuteWheelLiveState(): MuteWheelDesktopState | null {
  usePush('onMuteWheelState', (state) => writePush(muteWheelKeys.state, state));
  return useQuery({ queryKey: muteWheelKeys.state, queryFn: readMuteWheelState, gcTime: 0 }).data ?? null;
}

export async function control(input: MuteWheelControlInput): Promise<void> {
  if (!(await controlMuteWheel(input))) notify.error(t("That didn't work. Try again."));
}
