/*
 * Apart from the list of widgets, each request takes one object that names a kind. The schemas
 * grow from three bases: the kind alone, with a game, or with a trigger. Nested records are
 * checked only for being objects. Pushes report the queue, notices and manual plays to the main
 * window, or to every window while there is none.
 */
import { z } from 'zod';
import type { LuckyKind, LuckyTrigger, LuckyTriggerInput } from '../lucky/live-config.ts';
import { LUCKY_KINDS } from '../lucky/live-config.ts';
import type { LuckyPlayConfig } from '../lucky/play-config.ts';
import type { LuckyPlayMessage } from '../lucky/play-message.ts';
import type { LuckyNotice, LuckyPlayNowResult, LuckyQueueState } from '../lucky/queue-state.ts';
import type {
  LuckyEntry,
  LuckyProfile,
  LuckyProfilesResult,
  LuckyWidget,
  LuckyWidgetsResult,
} from '../lucky/records.ts';
import type { LuckyStyle } from '../lucky/style.ts';
import type { IpcResult } from '../result.ts';
import { recordOf } from './records.ts';
import { answers, push, request } from './row.ts';

/**
 * Kinds, ids and the object itself share this text, so a bad `triggerId` is refused with it as
 * well.
 */
const UNKNOWN_KIND = 'Unknown Vizar kind.';
/**
 * Built from LUCKY_KINDS, so a kind that is added there is accepted here without a change.
 */
const kind = z.enum(LUCKY_KINDS, UNKNOWN_KIND);
/** It goes into a path, where encoding leaves "", "." and ".." their meaning. */
const id = z.string(UNKNOWN_KIND).refine((text) => !/^\.{0,2}$/.test(text), UNKNOWN_KIND);

const ofKind = z.object({ kind }, UNKNOWN_KIND);
/**
 * The pattern for ids matches nothing but zero to two dots: '..' is refused as a `gameId`, while
 * '...' and 'a..b' pass.
 */
const ofGame = z.object({ kind, gameId: id }, UNKNOWN_KIND);
const ofTrigger = z.object({ kind, triggerId: id }, UNKNOWN_KIND);

/**
 * { kind } alone passes. Unknown keys at this level are dropped, but those inside `style` and
 * `playConfig` are kept, because `recordOf` is loose.
 */
const widgetChange = ofKind.extend({
  enabled: z.boolean().optional(),
  style: recordOf<LuckyStyle>().optional(),
  playConfig: recordOf<LuckyPlayConfig>().optional(),
});
/**
 * `enabled` and `entries` are both required, so a profile is sent whole and not as a patch; an
 * empty list passes. `readonly` also freezes the parsed array, so a handler must copy it before
 * sorting or adding.
 */
const profile = ofGame.extend({ enabled: z.boolean(), entries: z.array(recordOf<LuckyEntry>()).readonly() });
const newTrigger = ofKind.extend({ trigger: recordOf<LuckyTriggerInput>() });
/**
 * The trigger's id stands beside the patch, where the rule for ids applies to it. An id inside the
 * patch would go unchecked.
 */
const triggerChange = ofTrigger.extend({ patch: recordOf<LuckyTriggerInput>() });
/**
 * There is no default: when `fireEvent` is left out, the handler gets undefined and not false.
 */
const play = ofGame.extend({ fireEvent: z.boolean().optional() });

const done = answers<IpcResult<{ success: true }>>();
const widget = answers<IpcResult<LuckyWidget>>();
const trigger = answers<IpcResult<LuckyTrigger>>();

/** The wheel and the cards. */
export const luckyRows = {
  LUCKY_GET_WIDGETS: request(
    'lucky:get-widgets',
    'getLuckyWidgets',
    [],
    answers<IpcResult<LuckyWidgetsResult>>(),
  ),
  LUCKY_UPDATE_WIDGET: request('lucky:update-widget', 'updateLuckyWidget', [widgetChange], widget),
  LUCKY_REGENERATE_URL: request('lucky:regenerate-url', 'regenerateLuckyUrl', [ofKind], widget),
  LUCKY_GET_PROFILES: request(
    'lucky:get-profiles',
    'getLuckyProfiles',
    [ofKind],
    answers<IpcResult<LuckyProfilesResult>>(),
  ),
  LUCKY_GET_PROFILE: request(
    'lucky:get-profile',
    'getLuckyProfile',
    [ofGame],
    answers<IpcResult<LuckyProfile | null>>(),
  ),
  LUCKY_SAVE_PROFILE: request(
    'lucky:save-profile',
    'saveLuckyProfile',
    [profile],
    answers<IpcResult<LuckyProfile>>(),
  ),
  LUCKY_DELETE_PROFILE: request('lucky:delete-profile', 'deleteLuckyProfile', [ofGame], done),
  LUCKY_GET_TRIGGERS: request(
    'lucky:get-triggers',
    'getLuckyTriggers',
    [ofKind],
    answers<IpcResult<LuckyTrigger[]>>(),
  ),
  LUCKY_CREATE_TRIGGER: request('lucky:create-trigger', 'createLuckyTrigger', [newTrigger], trigger),
  LUCKY_UPDATE_TRIGGER: request('lucky:update-trigger', 'updateLuckyTrigger', [triggerChange], trigger),
  LUCKY_DELETE_TRIGGER: request('lucky:delete-trigger', 'deleteLuckyTrigger', [ofTrigger], done),
  LUCKY_PLAY_NOW: request('lucky:play-now', 'luckyPlayNow', [play], answers<IpcResult<LuckyPlayNowResult>>()),
  LUCKY_SKIP_CURRENT: request('lucky:skip-current', 'luckySkipCurrent', [ofKind], done),
  LUCKY_CLEAR_QUEUE: request('lucky:clear-queue', 'luckyClearQueue', [ofKind], done),
  LUCKY_RESUME: request('lucky:resume', 'luckyResume', [ofKind], done),
  LUCKY_GET_QUEUE_STATE: request(
    'lucky:get-queue-state',
    'getLuckyQueueState',
    [ofKind],
    answers<IpcResult<LuckyQueueState>>(),
  ),
  LUCKY_QUEUE_STATE: push(
    'lucky:queue-state',
    'onLuckyQueueState',
    'main-or-all',
    answers<LuckyQueueState>(),
  ),
  LUCKY_NOTICE: push('lucky:notice', 'onLuckyNotice', 'main-or-all', answers<LuckyNotice>()),
  LUCKY_MANUAL_PLAY: push(
    'lucky:manual-play',
    'onLuckyManualPlay',
    'main-or-all',
    answers<{ kind: LuckyKind; message: LuckyPlayMessage }>(),
  ),
};
