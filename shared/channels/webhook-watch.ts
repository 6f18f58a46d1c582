/*
 * Declares the requests that start and stop watching a game's webhook and the push that reports
 * whether it is reachable. The push repeats the game's id and origin, so a listener can tell
 * several watches apart.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import { answers, push, request } from './row.ts';

const done = answers<IpcResult<{ success: true }>>();

export const webhookWatchRows = {
  WEBHOOK_WATCH_START: request(
    'webhook:watch-start',
    'startWebhookWatch',
    [z.object({ gameId: z.string(), origin: z.string() })],
    done,
  ),
  WEBHOOK_WATCH_STOP: request('webhook:watch-stop', 'stopWebhookWatch', [z.string()], done),
  WEBHOOK_STATUS: push(
    'webhook:status',
    'onWebhookStatus',
    'all',
    answers<{ gameId: string; reachable: boolean; origin: string }>(),
  ),
};
