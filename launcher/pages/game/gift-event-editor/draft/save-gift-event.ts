import { BANNER_TEXT_OVERRIDE_MAX_LENGTH } from '#shared/banner/banner-overlay.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { cutUnits } from '#shared/text.ts';
import type { MappingPayload } from './mapping-drafts.ts';
import { changedKeys } from './mapping-drafts.ts';

interface BannerState {
  name: string;
  show: boolean;
}
export type BannerPatch = { textOverride?: string | null; showOnBanner?: boolean };

const cutName = (name: string): string => cutUnits(name.trim(), BANNER_TEXT_OVERRIDE_MAX_LENGTH);

/**
 * The changes to an event's banner card; null when there are none. A name that the stream shows anyway, `defaultLabel`,
 * isn't stored: the card would keep it when the event changes. An empty one stands for a label that isn't known.
 */
export function bannerPatch(
  draft: BannerState,
  stored: BannerState,
  defaultLabel: string,
): BannerPatch | null {
  const [name, storedName] = [cutName(draft.name), cutName(stored.name)];
  const override = name === cutName(defaultLabel) ? '' : name;
  const patch: BannerPatch = {};
  if (name !== storedName && override !== storedName) patch.textOverride = override || null;
  if (draft.show !== stored.show) patch.showOnBanner = draft.show;
  return Object.keys(patch).length ? patch : null;
}

interface Place {
  gameId: string;
  platform: LivePlatform;
}

interface SaveGiftEvent extends Place {
  /** The stored rule and what was last saved of it; null for a new one. */
  existing: { id: string; baseline: MappingPayload } | null;
  payload: MappingPayload;
  /** Converts a stored rule to the payload that the editor would build. */
  payloadOf: (mapping: TriggerMapping) => MappingPayload;
  banner: { bannerOverlayId: string; patch: BannerPatch } | null;
  create: (body: MappingPayload & Place) => Promise<TriggerMapping>;
  update: (change: Partial<MappingPayload> & { id: string; gameId: string }) => Promise<TriggerMapping>;
  patchBanner: (
    change: BannerPatch & { bannerOverlayId: string; gameId: string; mappingId: string },
  ) => Promise<unknown>;
}

export type SaveOutcome =
  | { ok: true; mappingId: string; mapping: TriggerMapping | null }
  /** `mapping`: a new rule that was created, but whose follow-up update failed. */
  | { ok: false; stage: 'mapping'; error: unknown; mapping: TriggerMapping | null }
  | { ok: false; stage: 'banner'; error: unknown; mapping: TriggerMapping | null; mappingId: string };

/** Writes the rule first, and then the name on its banner card. Each write waits for the one before. */
export async function saveGiftEvent(options: SaveGiftEvent): Promise<SaveOutcome> {
  const { gameId, platform, existing, payload, payloadOf, banner, create, update, patchBanner } = options;
  /** Sends only what differs, so that nothing which changed meanwhile is written back. */
  async function updateFrom({ id, baseline }: { id: string; baseline: MappingPayload }) {
    const changes = changedKeys(payload, baseline).map((key) => [key, payload[key]]);
    return changes.length ? update({ ...Object.fromEntries(changes), id, gameId }) : null;
  }

  let mapping: TriggerMapping | null = null;
  try {
    if (existing) mapping = await updateFrom(existing);
    else {
      mapping = await create({ ...payload, gameId, platform });
      mapping = (await updateFrom({ id: mapping.id, baseline: payloadOf(mapping) })) ?? mapping;
    }
  } catch (error) {
    return { ok: false, stage: 'mapping', error, mapping };
  }

  const mappingId = existing?.id ?? mapping?.id ?? '';
  try {
    if (banner)
      await patchBanner({ ...banner.patch, bannerOverlayId: banner.bannerOverlayId, gameId, mappingId });
  } catch (error) {
    return { ok: false, stage: 'banner', error, mapping, mappingId };
  }
  return { ok: true, mappingId, mapping };
}
