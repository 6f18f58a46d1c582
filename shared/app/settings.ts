import type { Ok } from '../result.ts';

/** Both null: the system's default output. */
export type AudioOutputPreference = { deviceId: string | null; label: string | null };

/** A few settings refuse a value in this older form. */
export type SettingsRefusal = { ok: false; error: { code: string; message: string } };
export type SettingsResult = Ok<{ success: true }> | SettingsRefusal;

export const refuseSetting = (code: string, message: string): SettingsRefusal => ({
  ok: false,
  error: { code, message },
});
