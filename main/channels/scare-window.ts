/*
 * Passes the jumpscare channels on to the scare window control, which shows a test and holds the
 * display mode. The requested mode is checked here first.
 */
import type { JumpscareDisplayMode } from '#shared/app/scare-window.ts';
import { refuseSetting } from '#shared/app/settings.ts';
import type { scareWindowRows } from '#shared/channels/scare-window.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { ok } from '#shared/result.ts';
import type { ScareWindowControl } from '../app/scare-window.ts';

export const scareWindowChannels = ({
  scareWindow,
}: {
  scareWindow: ScareWindowControl;
}): HandlersOf<typeof scareWindowRows> => ({
  // Success means only that the call returned, not that the jumpscare has ended.
  JUMPSCARE_TEST(request) {
    scareWindow.showJumpscare(request);
    return ok({ success: true });
  },
  GET_JUMPSCARE_DISPLAY_MODE: () =>
    ok({ mode: scareWindow.getJumpscareDisplayMode() as JumpscareDisplayMode }),
  async SET_JUMPSCARE_DISPLAY_MODE(mode) {
    // Only these two values get through to the control. The `await` below holds back the success
    // until the change has finished.
    if (mode !== 'overlay' && mode !== 'external') {
      return refuseSetting('INVALID_MODE', 'Invalid display mode');
    }
    await scareWindow.setJumpscareDisplayMode(mode);
    return ok({ success: true });
  },
});
