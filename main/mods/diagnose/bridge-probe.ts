import { probeAttributionForEngine } from '#shared/games/engines.ts';
import type { DiagnosticsRequest, ModBridgeProbe } from '#shared/games/mod-diagnostics.ts';
import type { ModTransport } from '../transport/command-transport.ts';
import { redactLogMessage } from './redact.ts';

const UNREACHABLE: ModBridgeProbe = {
  reachable: false,
  reportedSlug: null,
  slugMatches: null,
  modVersion: null,
  buildOrigin: null,
  error: null,
  degradedReason: null,
};

const clean = (text: unknown): string | null =>
  typeof text === 'string' && text ? redactLogMessage(text) : null;

/** Checks the health and the status of the game's mod. */
export async function probeBridge(
  mods: Pick<ModTransport, 'checkModHealth' | 'getModStatus'>,
  { gameId, engine, port, modSlug }: DiagnosticsRequest,
): Promise<ModBridgeProbe> {
  const attribution = probeAttributionForEngine(engine);
  if (!attribution) return { ...UNREACHABLE, error: 'no-local-bridge' };
  const health = await mods.checkModHealth(engine, port ?? undefined, gameId);
  if (!health.ok) return { ...UNREACHABLE, error: clean(health.code) };
  const { gameSlug, modVersion, buildOrigin } = health.data;
  const status = await mods.getModStatus(engine, port ?? undefined);
  const degraded = status.ok ? (status.data as { degradedReason?: unknown } | null)?.degradedReason : null;
  // Without a slug in the catalogue there is nothing to compare.
  const comparable = attribution === 'slug-match' && modSlug !== null;
  return {
    reachable: true,
    reportedSlug: clean(gameSlug),
    slugMatches: comparable ? gameSlug === modSlug : null,
    modVersion: clean(modVersion),
    buildOrigin: clean(buildOrigin),
    error: null,
    degradedReason: clean(degraded),
  };
}
