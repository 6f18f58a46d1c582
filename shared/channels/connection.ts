/*
 * Rows for the state of the connection: one request reads it, one retries, and a push carries the
 * same status type to all windows. The presence notice goes the other way and gets no reply.
 */
import { z } from 'zod';
import type { ConnectionStatus } from '../account/connection.ts';
import { answers, notice, push, request } from './row.ts';

const status = answers<ConnectionStatus>();

export const connectionRows = {
  CONNECTION_STATUS_CHANGED: push('connection:status-changed', 'onConnectionStatus', 'all', status),
  CONNECTION_STATUS_GET: request('connection:status-get', 'getConnectionStatus', [], status),
  CONNECTION_RETRY: request('connection:retry', 'retryConnection', [], status),
  /** What the interface shows, and the game that it is about. */
  PRESENCE_VIEW_UPDATE: notice('presence:view-update', 'updatePresenceView', [
    z.string(),
    z.string().nullish(),
  ]),
};
