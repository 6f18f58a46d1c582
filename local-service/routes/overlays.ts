/*
 * Lets a signed-in account edit its classic overlays, get or renew their links, and push alerts,
 * top viewers and goal progress to them. Editing requests change the account object itself. The
 * requests that show something leave the stored overlays alone: they build a stream state and hand
 * it to `show`, which sends it to each overlay. Element ids connect the two halves, because alerts
 * and goals name the elements they are meant for.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import type { ClassicOverlay } from '#shared/rules/classic-overlays.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound } from '../errors.ts';
import { dropLink, linkOf, renewLink, sendTo } from '../links.ts';
import type { Service } from '../service.ts';
import type { StreamState } from '../streams.ts';
import type { Route } from './route.ts';
import { signedIn } from './route.ts';

const real = z.number();
const elementSchema = z.object({
  type: z.string().min(1).max(64),
  x: real.default(0),
  y: real.default(0),
  scale: real.default(1),
  zIndex: real.default(0),
  durationMs: real.default(5000),
  config: z.string().nullish(),
});
/**
 * Creating and changing share this schema, so both fields are optional; what an absent one means
 * is decided in the route. A name of spaces is trimmed to nothing and then treated like an absent
 * one.
 */
const overlaySchema = z.object({
  name: z.string().trim().max(200).optional(),
  elements: z.array(elementSchema).max(200).optional(),
});

/**
 * Searches only the account's own overlays, so the id of another account's overlay ends in
 * `notFound` just like an unknown one.
 */
const overlayOf = (account: StoredAccount, id: string | undefined) =>
  account.classicOverlays.find((overlay) => overlay.id === id) ?? notFound('This overlay');

/** Whatever counts for an element (a goal's progress, its link) stays with its place in the list. */
function replaceElements(
  service: Service,
  overlay: ClassicOverlay,
  elements: z.output<typeof elementSchema>[],
): void {
  // Ids go by index, not by content. With old ids a and b, a list of three gives a, b and a new
  // id; removing the first of two leaves the remaining element with id a. The old list can be read
  // throughout, because the assignment happens only after `map` has finished.
  overlay.elements = elements.map((element, index) => ({
    ...element,
    config: element.config ?? null,
    id: overlay.elements[index]?.id ?? randomUUID(),
    overlayId: overlay.id,
    createdAt: overlay.elements[index]?.createdAt ?? new Date(service.clock.now()).toISOString(),
  }));
}

const elementsOf = ({ classicOverlays }: StoredAccount, type: string) =>
  classicOverlays.flatMap((overlay) => overlay.elements).filter((element) => element.type === type);

/** Shows something on every classic overlay. */
function show(service: Service, account: StoredAccount, change: StreamState, once?: StreamState): void {
  for (const { id } of account.classicOverlays) sendTo(service, account, 'classic', id, change, once);
}

const viewer = { nickname: z.string(), avatarUrl: z.string().nullish() };

export const overlayRoutes: Route[] = [
  signedIn('GET /overlays', null, ({ account }) => ({ overlays: account.classicOverlays })),
  signedIn('POST /overlays', overlaySchema, ({ service, account, body }) => {
    const overlay: ClassicOverlay = { id: randomUUID(), name: body.name || 'My overlay', elements: [] };
    // The overlay still has no elements here, so each one gets a fresh id and creation time.
    replaceElements(service, overlay, body.elements ?? []);
    account.classicOverlays.push(overlay);
    service.store.changed();
    return { overlay };
  }),
  signedIn('PUT /overlays/:id', overlaySchema, ({ service, account, params, body }) => {
    const overlay = overlayOf(account, params.id);
    if (body.name) overlay.name = body.name;
    // An empty list counts as sent and removes all elements; only an absent one leaves them as
    // they are.
    if (body.elements) replaceElements(service, overlay, body.elements);
    service.store.changed();
    // The change is empty because there is no alert, goal or top viewer to add: only the overlay
    // itself is different.
    sendTo(service, account, 'classic', overlay.id, {});
    return { overlay };
  }),
  signedIn('DELETE /overlays/:id', null, ({ service, account, params }) => {
    const overlay = overlayOf(account, params.id);
    account.classicOverlays = account.classicOverlays.filter((other) => other !== overlay);
    dropLink(service, account, 'classic', overlay.id);
  }),
  signedIn('GET /overlays/:id/obs-url', null, ({ service, account, params }) => ({
    obsUrl: linkOf(service, account, 'classic', overlayOf(account, params.id).id),
  })),
  signedIn('POST /overlays/:id/secret/rotate', null, ({ service, account, params }) => {
    // The overlay is looked up before the link is renewed, so an id that isn't the account's never
    // reaches `renewLink`.
    const overlay = overlayOf(account, params.id);
    return { overlay, obsUrl: renewLink(service, account, 'classic', overlay.id) };
  }),

  signedIn(
    'POST /overlay-follower-alert',
    z.object({ nickname: z.string(), username: z.string(), elementId: z.string().nullish() }),
    ({ service, account, body: { elementId, ...follower } }) => {
      const settings = account.settings['overlay-settings'];
      // Settings are stored as text, so only the exact string 'true' switches them on. Missing
      // settings count as off.
      const isOn = settings?.enabled === 'true' && settings.follower_alert_enabled === 'true';
      // Without an `elementId` the follower alerts of all overlays are taken, with one only the
      // element that has this id.
      const alerts = elementsOf(account, 'follower_alert').filter(({ id }) => !elementId || id === elementId);
      // A named element is shown even when the settings are off, but it has to exist. With the
      // settings off and two alert elements, a call without `elementId` gives `dispatched: false`
      // and a count of 0; naming one of them gives true and 1.
      const dispatched = (isOn || Boolean(elementId)) && alerts.length > 0;
      const alert = { id: randomUUID(), ...follower, elementIds: alerts.map(({ id }) => id) };
      if (dispatched) show(service, account, { alert });
      return { dispatched, elementCount: dispatched ? alerts.length : 0 };
    },
  ),
  signedIn(
    'POST /overlay-top-gifter',
    z.object({
      ...viewer,
      giftImageUrl: z.string().nullish(),
      giftName: z.string().nullish(),
      value: real,
      unit: z.string(),
    }),
    ({ service, account, body }) => show(service, account, { topGifter: body }),
  ),
  signedIn('POST /overlay-top-liker', z.object({ ...viewer, count: real }), ({ service, account, body }) =>
    show(service, account, { topLiker: body }),
  ),
  signedIn(
    'POST /overlay-likes-goal',
    z.object({
      goals: z.array(
        z.object({
          elementId: z.string(),
          current: real,
          target: real,
          fillFraction: real,
          segmentIndex: real,
          justCompleted: z.boolean(),
        }),
      ),
    }),
    ({ service, account, body }) => {
      // Completion is split from progress. If goal A was just completed and goal B wasn't, `goals`
      // holds both without the flag and `completed` holds only A's id.
      const goals = body.goals.map(({ justCompleted: _, ...progress }) => progress);
      const completed = body.goals
        .filter(({ justCompleted }) => justCompleted)
        .map(({ elementId }) => elementId);
      // `completed` goes in the separate `once` argument, so that it isn't part of the ordinary
      // change with the progress.
      show(service, account, { goals }, { completed });
    },
  ),
];
