/*
 * Manages an account's stream overlays: their order, style, settings for single games and the
 * secret links under which pages show them. Handlers find the overlay by the id in the path,
 * change the stored record in place and finish through one shared step that saves, notifies open
 * pages and builds the answer. Live progress takes a shorter way: it goes straight to the link and
 * leaves the overlay record alone. Sounds are stored as paths and shown as addresses.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import {
  STREAM_OVERLAY_MAX_PER_USER,
  STREAM_OVERLAY_REQUEST_LIMITS,
} from '#shared/stream-overlays/limits.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import {
  createOverlaySchema,
  duplicateOverlaySchema,
  overlayGameSchema,
  overlayProgressSchema,
  updateOverlaySchema,
} from '#shared/stream-overlays/request-schema.ts';
import { isStreamOverlayType } from '#shared/stream-overlays/types.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import { dropLink, linkBase, linkOf, postedTo, renewLink, sendTo } from '../links.ts';
import { withSoundAddress } from '../overlay-pages.ts';
import type { StoredOverlay } from '../records.ts';
import { newOverlay } from '../seed/overlays.ts';
import type { Service } from '../service.ts';
import type { Route } from './route.ts';
import { signedIn } from './route.ts';

const OVERLAYS = '/stream-overlays';

type Asked = { service: Service; account: StoredAccount; params: Record<string, string> };

const soundSchema = z.object({
  id: z.string().min(1),
  url: z.string().min(1),
  name: z.string().default('Sound'),
});

/**
 * Searches only the signed-in account's overlays, so an id from another account is simply not
 * found.
 */
const overlayOf = ({ account, params }: Asked): StoredOverlay =>
  account.streamOverlays.find(({ id }) => id === params.id) ?? notFound('This overlay');

const shown = ({ service }: Asked, overlay: StoredOverlay) => ({
  ...overlay,
  style: withSoundAddress(overlay.style, service.toUrl),
});

function mergedStyle({ service }: Asked, { type, style }: StoredOverlay, patch: StoredOverlay['style']) {
  // The merge is one level deep. A stored { size: 'm', design: 'arcade' } patched with { size:
  // 'xl' } keeps its design, but a patched sound replaces the old one as a whole.
  const merged = { ...style, ...patch };
  const clean: StoredOverlay['style'] = STREAM_OVERLAY_REGISTRY[type].sanitizeStyle(merged);
  // The sanitizers take no sound that is stored as a path, or lies on this machine.
  if (clean.sound === null) clean.sound = soundSchema.safeParse(merged.sound).data ?? null;
  // The client sends back the address it was shown; the record must hold the path.
  return withSoundAddress(clean, service.toPath);
}

function saved(asked: Asked, overlay: StoredOverlay) {
  // Expects the overlay to be changed already. The empty state means that only the settings are
  // news to the page.
  asked.service.store.changed();
  sendTo(asked.service, asked.account, 'overlay', overlay.id, {});
  return { overlay: shown(asked, overlay) };
}

function append(asked: Asked, model: StoredOverlay, name?: string) {
  const overlays = asked.account.streamOverlays;
  if (overlays.length >= STREAM_OVERLAY_MAX_PER_USER)
    refuse('LIMIT_REACHED', `There is room for ${STREAM_OVERLAY_MAX_PER_USER} overlays.`);
  // One past the highest position, not the number of overlays: 0, 1 and 5 give 6, so gaps left by
  // deletions cause no clash. The leading 0 covers an empty list, where Math.max alone would give
  // -Infinity.
  const end = Math.max(0, ...overlays.map(({ sortOrder }) => sortOrder + 1));
  // Once the highest allowed position is taken, further overlays share it.
  const sortOrder = Math.min(end, STREAM_OVERLAY_REQUEST_LIMITS.sortOrder.max);
  // A deep copy, because a duplicate would otherwise share its style and games with the original.
  // The id must follow the spread, or the copy would keep the model's id.
  const overlay = {
    ...structuredClone(model),
    id: randomUUID(),
    name: name?.trim() || model.name,
    sortOrder,
  };
  overlays.push(overlay);
  return saved(asked, overlay);
}

/**
 * The entries for all games but the one in the path: replacing a game's settings and removing them
 * both start from this list.
 */
const otherGames = (asked: Asked) =>
  overlayOf(asked).games.filter(({ gameId }) => gameId !== asked.params.gameId);

export const streamOverlayRoutes: Route[] = [
  signedIn(`GET ${OVERLAYS}`, null, (asked) => ({
    overlays: asked.account.streamOverlays
      .toSorted((a, b) => a.sortOrder - b.sortOrder)
      .map((overlay) => shown(asked, overlay)),
    limit: STREAM_OVERLAY_MAX_PER_USER,
    linkBase: linkBase(asked.service, 'overlay'),
  })),
  signedIn(`GET ${OVERLAYS}/live-config`, null, ({ account }) => ({
    overlays: account.streamOverlays.map(({ id, type, enabled, defaultConfig, games }) => ({
      id,
      type,
      enabled,
      defaultConfig,
      games,
    })),
  })),
  signedIn(`POST ${OVERLAYS}/progress`, overlayProgressSchema, ({ service, account, body }) => {
    for (const { overlayId, state, justCompleted } of body.items) {
      // An item for an unknown overlay is skipped, so one that was just deleted doesn't fail the
      // rest of the batch.
      if (!account.streamOverlays.some(({ id }) => id === overlayId)) continue;
      // States are kept under the link, which may be asked for only in mid-stream.
      linkOf(service, account, 'overlay', overlayId);
      // The completion travels apart from the state: the state is kept for pages that open later,
      // while the celebration is only for those open now.
      sendTo(service, account, 'overlay', overlayId, { state }, justCompleted ? { justCompleted } : {});
    }
  }),
  signedIn(`POST ${OVERLAYS}`, createOverlaySchema, (asked) => {
    const { type, name, label } = asked.body;
    return isStreamOverlayType(type)
      ? append(asked, newOverlay(type, label), name)
      : refuse('VALIDATION_ERROR', 'Unknown overlay type.');
  }),
  signedIn(`PATCH ${OVERLAYS}/:id`, updateOverlaySchema, (asked) => {
    const overlay = overlayOf(asked);
    // These three need care of their own; the remaining fields are copied as they are.
    const { name, style, defaultConfig, ...rest } = asked.body;
    // A missing or blank name keeps the present one.
    Object.assign(overlay, rest, { name: name?.trim() || overlay.name });
    if (style) overlay.style = mergedStyle(asked, overlay, style);
    // The merged whole is sanitised, not just the patch, so fields that weren't sent are kept.
    if (defaultConfig)
      overlay.defaultConfig = STREAM_OVERLAY_REGISTRY[overlay.type].sanitizeDefaultConfig({
        ...overlay.defaultConfig,
        ...defaultConfig,
      });
    return saved(asked, overlay);
  }),
  signedIn(`DELETE ${OVERLAYS}/:id`, null, (asked) => {
    const { service, account } = asked;
    const overlay = overlayOf(asked);
    account.streamOverlays = account.streamOverlays.filter((other) => other !== overlay);
    dropLink(service, account, 'overlay', overlay.id);
  }),
  signedIn(`POST ${OVERLAYS}/:id/duplicate`, duplicateOverlaySchema, (asked) => {
    const overlay = overlayOf(asked);
    // The default name gives way to one in the request. The spread is shallow, which is fine
    // because append makes the deep copy.
    return append(asked, { ...overlay, name: `${overlay.name} (copy)` }, asked.body.name);
  }),
  signedIn(`PUT ${OVERLAYS}/:id/games/:gameId`, overlayGameSchema, (asked) => {
    const overlay = overlayOf(asked);
    const { perGame, sanitizeGameConfig } = STREAM_OVERLAY_REGISTRY[overlay.type];
    // Overlay types without settings for single games refuse this before anything is changed.
    if (!perGame) refuse('VALIDATION_ERROR', 'This overlay has no settings for single games.');
    const { id: gameId } = asked.service.catalogue.game(asked.params.gameId ?? '');
    // The game's former entry is left out first, so saving twice replaces it. The changed entry
    // moves to the end.
    overlay.games = [...otherGames(asked), { gameId, config: sanitizeGameConfig(asked.body.config) }];
    return saved(asked, overlay);
  }),
  signedIn(`DELETE ${OVERLAYS}/:id/games/:gameId`, null, (asked) =>
    saved(asked, Object.assign(overlayOf(asked), { games: otherGames(asked) })),
  ),
  signedIn(`GET ${OVERLAYS}/:id/obs-url`, null, (asked) => ({
    obsUrl: linkOf(asked.service, asked.account, 'overlay', overlayOf(asked).id),
  })),
  signedIn(`POST ${OVERLAYS}/:id/regenerate-url`, null, (asked) => {
    const { service, account } = asked;
    const { id } = overlayOf(asked);
    // Must be read before the link is renewed, since states are kept under the link. Sending it
    // again afterwards lets a page opened at the new address start with the last state.
    const posted = postedTo(service, account, 'overlay', id);
    const obsUrl = renewLink(service, account, 'overlay', id);
    sendTo(service, account, 'overlay', id, posted);
    return { obsUrl };
  }),
];
