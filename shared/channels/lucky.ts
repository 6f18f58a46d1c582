import { z } from 'zod';
import { LUCKY_KINDS } from '../lucky/live-config.ts';
import type { Plain } from '../plain.ts';
import type { IpcResult } from '../result.ts';
import { withFields } from './records.ts';
import { answers, push, request } from './row.ts';

const UNKNOWN_KIND = 'Unknown Vizar kind.';
const kind = z.enum(LUCKY_KINDS, UNKNOWN_KIND);
const id = z.string(UNKNOWN_KIND);
const record = answers<IpcResult<Plain>>();

const ofKind = withFields({ kind }, UNKNOWN_KIND);
const ofGame = withFields({ kind, gameId: id }, UNKNOWN_KIND);
const ofTrigger = withFields({ kind, triggerId: id }, UNKNOWN_KIND);

/** The wheel and the cards. */
export const luckyRows = {
  LUCKY_GET_WIDGETS: request('lucky:get-widgets', 'getLuckyWidgets', [], record),
  LUCKY_UPDATE_WIDGET: request('lucky:update-widget', 'updateLuckyWidget', [ofKind], record),
  LUCKY_REGENERATE_URL: request('lucky:regenerate-url', 'regenerateLuckyUrl', [ofKind], record),
  LUCKY_GET_PROFILES: request('lucky:get-profiles', 'getLuckyProfiles', [ofKind], record),
  LUCKY_GET_PROFILE: request('lucky:get-profile', 'getLuckyProfile', [ofGame], record),
  LUCKY_SAVE_PROFILE: request('lucky:save-profile', 'saveLuckyProfile', [ofGame], record),
  LUCKY_DELETE_PROFILE: request('lucky:delete-profile', 'deleteLuckyProfile', [ofGame], record),
  LUCKY_GET_TRIGGERS: request('lucky:get-triggers', 'getLuckyTriggers', [ofKind], record),
  LUCKY_CREATE_TRIGGER: request('lucky:create-trigger', 'createLuckyTrigger', [ofKind], record),
  LUCKY_UPDATE_TRIGGER: request('lucky:update-trigger', 'updateLuckyTrigger', [ofTrigger], record),
  LUCKY_DELETE_TRIGGER: request('lucky:delete-trigger', 'deleteLuckyTrigger', [ofTrigger], record),
  LUCKY_PLAY_NOW: request('lucky:play-now', 'luckyPlayNow', [ofGame], record),
  LUCKY_SKIP_CURRENT: request('lucky:skip-current', 'luckySkipCurrent', [ofKind], record),
  LUCKY_CLEAR_QUEUE: request('lucky:clear-queue', 'luckyClearQueue', [ofKind], record),
  LUCKY_RESUME: request('lucky:resume', 'luckyResume', [ofKind], record),
  LUCKY_GET_QUEUE_STATE: request('lucky:get-queue-state', 'getLuckyQueueState', [ofKind], record),
  LUCKY_QUEUE_STATE: push('lucky:queue-state', 'onLuckyQueueState', 'main-or-all', answers<Plain>()),
  LUCKY_NOTICE: push('lucky:notice', 'onLuckyNotice', 'main-or-all', answers<Plain>()),
  LUCKY_MANUAL_PLAY: push('lucky:manual-play', 'onLuckyManualPlay', 'main-or-all', answers<Plain>()),
};
