import { IpcError } from '#launcher/data/ipc-error.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';

/** In the setup these are told in other words than the main process's. */
const TEXTS = new Map([
  [
    'XBOX_ANTICHEAT_UNSUPPORTED',
    textKey(
      "This Game Pass copy is protected by anti-cheat and isn't supported — use the Steam version to play with mods.",
    ),
  ],
  [
    'EPIC_ANTICHEAT_UNSUPPORTED',
    textKey(
      "This Epic Games copy is protected by anti-cheat and isn't supported — use the Steam version to play with mods.",
    ),
  ],
  [
    'STEAM_COPY_REQUIRED',
    textKey(
      'This is the Xbox app or Microsoft Store copy. Only the Steam version works with Kelvori, so install it from Steam and pick that folder.',
    ),
  ],
]);

/** The network's own words inside a sentence that explains the failure without them. */
const NETWORK_ASIDE_RE =
  / [—–] (net::ERR_\w+|fetch failed|(Download failed with status|\S+ returned) \d+)(?=[.。])/;
/** A loader's host has refused, and the message says no more than with which status. */
const REFUSED_LOADER_RE = /^\S+ (returned|download failed: HTTP) \d+$/;

export function setupIpcErrorMessage(error: unknown, t: Translate, fallback: string): string {
  const known = error instanceof IpcError && TEXTS.get(error.code);
  if (known) return t(known);
  const message = error instanceof Error ? error.message : '';
  if (REFUSED_LOADER_RE.test(message)) {
    return t("The mod loader's download isn't available right now — please try again in a few minutes.");
  }
  return message.replace(NETWORK_ASIDE_RE, '') || fallback;
}
