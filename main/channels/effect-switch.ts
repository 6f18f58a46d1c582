import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { LiveSwitches } from '../live/live.ts';
import type { SettingsGroup } from '../service/settings-group.ts';

/** The switch of one effect. It takes effect at once; the result says whether it was saved. */
export const effectSwitch = (
  switches: LiveSwitches,
  effect: 'soundboard' | 'jumpscares',
  stored: SettingsGroup,
) => ({
  /** Reading the settings updates the live switch; without the service it keeps its value. */
  async read(): Promise<IpcResult<{ enabled: boolean }>> {
    await stored.read();
    return ok({ enabled: switches[effect] });
  },
  async write(enabled: boolean): Promise<IpcResult<{ success: true }>> {
    switches[effect] = enabled;
    const saved = await stored.write({ key: 'enabled', value: String(enabled) });
    return saved.ok ? ok({ success: true }) : saved;
  },
});
