import { useUpdateBannerMappingOverride } from '#launcher/data/banner-drafts.ts';
import { useBannerOverlayGameStateQuery, useBannerOverlayQuery } from '#launcher/data/banner-overlay.ts';
import { previewContext } from '#launcher/features/banner/card-framing.ts';
import { useBannerWords } from '#launcher/features/banner/use-banner-words.ts';
import { bannerItemOf, isBannerTrigger } from '#shared/banner/banner-item.ts';
import type { BannerItem } from '#shared/banner/banner-overlay.ts';
import { bannerItemsV2Of } from '#shared/banner/banner-state.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { bannerStyleV2Of } from '#shared/banner/banner-style.ts';
import type { GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { bannerPatch } from '../draft/save-gift-event.ts';
import type { Session } from '../session.ts';

interface Options {
  gameId: string;
  mappings: readonly TriggerMapping[];
  session: Session;
  ownId: string | null;
  gift: Gift | undefined;
  /** Whose picture the card shows; none for a random event. */
  command: GameCommand | undefined;
  /** Its events are keys. */
  isKeyboard: boolean;
  /** What happens, in the window's language. */
  eventLabel: string | null;
  /** It isn't what is stored. */
  isEventChanged: boolean;
}

/** The banner's cards with the draft's among them. */
interface RailPreview {
  list: BannerItem[];
  index: number;
  style: BannerStyleV2;
  isNew: boolean;
}

/** The edited gift event's banner card: what is stored, what is typed, and how it will look. */
export function useBannerValues(options: Options) {
  const { gameId, mappings, session, ownId, gift, command, isKeyboard, eventLabel, isEventChanged } = options;
  const words = useBannerWords();
  const overlayRead = useBannerOverlayQuery();
  const overlay = overlayRead.data?.bannerOverlay;
  const stateRead = useBannerOverlayGameStateQuery(overlay?.id, gameId);
  // An answer without cards must cost the rail only, never the draft.
  const state = Array.isArray(stateRead.data?.state.items) ? stateRead.data.state : undefined;
  const write = useUpdateBannerMappingOverride().mutateAsync;

  const overrides = state?.settings?.mappingOverrides ?? {};
  const override = ownId && Object.hasOwn(overrides, ownId) ? overrides[ownId] : undefined;
  const stored = { name: override?.textOverride ?? '', show: override?.showOnBanner !== false };
  const name = session.bannerName ?? stored.name;
  const show = session.bannerShow ?? stored.show;
  const { draft, baseline } = session;

  const cards = state ? bannerItemsV2Of(state, mappings) : [];
  // The stream may speak another language than the window, so only the service knows what it shows.
  const streamLabel = isEventChanged ? undefined : cards.find(({ id }) => id === ownId)?.defaultEventLabel;
  const defaultLabel = eventLabel && (streamLabel ?? eventLabel);
  const label = name.trim() || defaultLabel;

  function previewOf(): RailPreview | null {
    const { trigger, likesRequired } = draft;
    if (!state || !label || !isBannerTrigger(trigger)) return null;
    // A picture of the streamer's own belongs to the stored event.
    const keepsPicture = command && draft.commandId === baseline.commandId;
    const card = bannerItemOf(
      { id: ownId ?? 'draft', trigger, likesRequired },
      {
        gift,
        command,
        override: { ...(keepsPicture && override), showText: override?.showText, textOverride: label },
        words,
      },
    );
    const order = mappings.map(({ id }) => id);
    return {
      ...previewContext({
        items: cards,
        draft: { ...card, showOnBanner: true },
        ownId,
        order,
      }),
      style: bannerStyleV2Of(overlay?.styleConfig ?? state.style),
      isNew: ownId === null,
    };
  }

  // A failed refresh leaves what was read in use.
  const isUnavailable = !state && (overlay ? !stateRead.isPending : !overlayRead.isPending);
  return {
    status: state ? 'ready' : isUnavailable ? 'unavailable' : 'loading',
    isOff: Boolean(state && !(state.enabled && state.gameEnabled)),
    hasOwnOrder: Boolean(state?.settings?.mappingOrder.length),
    overlayId: overlay?.id,
    name,
    show,
    /** What the card says without a name of its own. */
    defaultLabel,
    isKeyboard,
    patch:
      state && isBannerTrigger(draft.trigger) ? bannerPatch({ name, show }, stored, streamLabel ?? '') : null,
    preview: previewOf(),
    write,
  } as const;
}

export type BannerValues = ReturnType<typeof useBannerValues>;
