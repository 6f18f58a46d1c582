/*
 * Keeps an account's lucky widgets, with their profiles and triggers, and passes plays on to the
 * stream page. Everything is stored per kind under account.lucky, and kindOf turns the path's
 * :kind into a key that is known to exist there. Loose request bodies are merged with what is
 * stored, and the result is then checked whole by the shared schemas. Links and connection state
 * are added when answering and aren't stored.
 */
import { z } from 'zod';
import { LUCKY_MAX_TRIGGERS_PER_WIDGET } from '#shared/lucky/bounds.ts';
import { isLuckyKind, LUCKY_MAX_ENTRIES } from '#shared/lucky/designs.ts';
import type { LuckyKind, LuckyLiveWidget, LuckyTrigger } from '#shared/lucky/live-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { LUCKY_PLAY_CAPS } from '#shared/lucky/play-message.ts';
import type { LuckyWidget } from '#shared/lucky/records.ts';
import { luckyEntrySchema, luckyLiveWidgetSchema, luckyTriggerSchema } from '#shared/lucky/records-schema.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import { linkOf, renewLink, sourceOf } from '../links.ts';
import { cancelPlay, showPlay } from '../lucky-plays.ts';
import type { Service } from '../service.ts';
import { crud } from './crud.ts';
import type { Route } from './route.ts';
import { signedIn } from './route.ts';

const KIND = '/lucky-widgets/:kind';

type Asked = { service: Service; account: StoredAccount; params: Record<string, string> };

/**
 * Lets any object through. Widgets are checked in saveWidget and triggers in checkedTrigger, after
 * merging.
 */
const record = z.looseObject({});
const widgetChange = z.object({ enabled: z.boolean(), style: record, playConfig: record }).partial();
const profileBody = z.object({ enabled: z.boolean(), entries: z.array(luckyEntrySchema) });
const playId = z.string().min(1).max(LUCKY_PLAY_CAPS.id);

/** What the service and the stream page rely on; the stage checks the rest. */
const playOutline = z.object({
  playId,
  style: z.looseObject({ title: z.string() }),
  items: z.array(z.looseObject({ label: z.string(), oddsLabel: z.string() })).max(LUCKY_PLAY_CAPS.items),
  strings: z.looseObject({ plateTitle: z.string().nullish() }),
  attribution: z.looseObject({ nickname: z.string() }).nullish(),
  localize: z
    .looseObject({
      upNextNames: z.array(z.string()),
      upNextMore: z.number(),
      catalogItemIds: z.array(z.string()),
    })
    .optional(),
  timeline: z.object({ durationMs: z.number() }),
});
/**
 * z.custom hands on the body as it came, where parsing with the outline would strip fields it
 * doesn't name, such as manual or the rest of the timeline.
 */
const playBody = z.custom<LuckyPlayMessage>(
  (body) => playOutline.safeParse(body).success,
  "This play can't be read.",
);

/**
 * Any string can stand in the path, so this check comes before it is used as a key.
 */
const kindOf = ({ params: { kind } }: Asked): LuckyKind => (isLuckyKind(kind) ? kind : notFound('This kind'));

const shown = ({ service, account }: Omit<Asked, 'params'>, widget: LuckyLiveWidget): LuckyWidget => ({
  ...widget,
  obsUrl: linkOf(service, account, widget.kind),
  source: sourceOf(service, account, widget.kind),
});

/** The first write makes the widget, switched off. */
function saveWidget(asked: Asked, change: z.output<typeof widgetChange>): LuckyWidget {
  const kind = kindOf(asked);
  const { widgets } = asked.account.lucky;
  // Later parts win: the stored widget, then the change, then the kind from the path. The spread
  // is shallow, so a style or playConfig in the change replaces the stored one whole. With no
  // widget stored, the schema fills in what is missing.
  const widget = luckyLiveWidgetSchema.parse({ ...widgets[kind], ...change, kind });
  widgets[kind] = widget;
  asked.service.store.changed();
  return shown(asked, widget);
}

const profilesOf = (asked: Asked) => asked.account.lucky.profiles[kindOf(asked)];
/**
 * Gives -1 when the game has no profile. Reading at -1 gives undefined, but writers must test for
 * it first.
 */
const profileAt = (asked: Asked) =>
  profilesOf(asked).findIndex(({ gameId }) => gameId === asked.params.gameId);
const triggersOf = (asked: Asked) => asked.account.lucky.triggers[kindOf(asked)];

/**
 * Serves both new and changed triggers, so a change is judged by the full record it leads to and
 * not by the fields it names.
 */
function checkedTrigger(fields: object): LuckyTrigger {
  const trigger = luckyTriggerSchema.safeParse(fields).data ?? refuse('VALIDATION_ERROR', 'Invalid trigger.');
  // ' !spin ' is stored as '!spin', and blanks alone become null, which a chat_command trigger may
  // not have.
  const chatCommand = trigger.chatCommand?.trim() || null;
  if (trigger.trigger === 'chat_command' && !chatCommand) {
    refuse('VALIDATION_ERROR', 'chatCommand is required when trigger is chat_command.');
  }
  return { ...trigger, chatCommand };
}

export const luckyRoutes: Route[] = [
  signedIn('GET /lucky-widgets', null, (asked) => {
    // A kind without a widget stays null here, while the live config leaves it out of its list.
    const { wheel, cards } = asked.account.lucky.widgets;
    return { widgets: { wheel: wheel && shown(asked, wheel), cards: cards && shown(asked, cards) } };
  }),
  signedIn('GET /lucky-widgets/live-config', null, (asked) => {
    const { widgets, profiles, triggers } = asked.account.lucky;
    return {
      widgets: Object.values(widgets).flatMap((widget) => (widget ? shown(asked, widget) : [])),
      profiles: Object.values(profiles).flat(),
      triggers: Object.values(triggers).flat(),
    };
  }),
  signedIn(`PUT ${KIND}`, widgetChange, (asked) => saveWidget(asked, asked.body)),
  signedIn(`POST ${KIND}/regenerate-url`, null, (asked) => {
    // The link is renewed first, so the answer of saveWidget already carries the new one. Saving
    // an empty change also makes the widget if there was none.
    renewLink(asked.service, asked.account, kindOf(asked));
    return saveWidget(asked, {});
  }),

  signedIn(`GET ${KIND}/profiles`, null, (asked) => ({ profiles: profilesOf(asked) })),
  signedIn(`GET ${KIND}/profiles/:gameId`, null, (asked) => ({
    profile: profilesOf(asked)[profileAt(asked)] ?? null,
  })),
  signedIn(`PUT ${KIND}/profiles/:gameId`, profileBody, (asked) => {
    // The body is spread last but can't replace kind or gameId, because profileBody strips fields
    // it doesn't name.
    const profile = { kind: kindOf(asked), gameId: asked.params.gameId ?? '', ...asked.body };
    const most = LUCKY_MAX_ENTRIES[profile.kind];
    // The limit differs by kind, so the body's schema can't hold it.
    if (profile.entries.length > most) refuse('VALIDATION_ERROR', `A profile holds at most ${most} entries.`);
    // Keeps one profile per game: a second PUT replaces the first in its place.
    const index = profileAt(asked);
    if (index < 0) profilesOf(asked).push(profile);
    else profilesOf(asked)[index] = profile;
    asked.service.store.changed();
    return { profile };
  }),
  signedIn(`DELETE ${KIND}/profiles/:gameId`, null, (asked) => {
    const index = profileAt(asked);
    // Without this check, splice(-1, 1) would remove the last profile of another game.
    if (index < 0) notFound('This profile');
    profilesOf(asked).splice(index, 1);
    asked.service.store.changed();
  }),

  ...crud(`${KIND}/triggers`, {
    names: ['triggers', 'trigger'],
    create: record,
    update: record,
    records: triggersOf,
    make(input, asked): LuckyTrigger {
      // Counted before the new trigger is added, and per kind, so a full wheel leaves room for
      // cards.
      if (triggersOf(asked).length >= LUCKY_MAX_TRIGGERS_PER_WIDGET) {
        refuse('LIMIT_REACHED', `There is room for ${LUCKY_MAX_TRIGGERS_PER_WIDGET} triggers.`);
      }
      // The body may switch a new trigger off, but it can't choose another kind than the path's.
      return checkedTrigger({ enabled: true, ...input, kind: kindOf(asked) });
    },
    // id and kind are set last from the stored trigger, so a change can't move it to the other
    // widget's list.
    change: (stored, input) => checkedTrigger({ ...stored, ...input, id: stored.id, kind: stored.kind }),
  }),

  signedIn(`POST ${KIND}/play`, playBody, (asked) => {
    const { service, account, body } = asked;
    const kind = kindOf(asked);
    // A widget that was never made counts as switched off. Manual plays skip this check.
    if (!body.manual && !account.lucky.widgets[kind]?.enabled)
      return { dispatched: false, reason: 'DISABLED' };
    // The kind of the path replaces whatever kind the body names. False means that the play's
    // cancel came first.
    const isShown = showPlay(service, account, { ...body, kind });
    return isShown ? { dispatched: true } : { dispatched: false, reason: 'CANCELLED' };
  }),
  signedIn(`POST ${KIND}/cancel`, z.object({ playId }), (asked) =>
    cancelPlay(asked.service, asked.account, kindOf(asked), asked.body.playId),
  ),
];
