/*
 * Requests for the links between players and games. Arguments are zod schemas, while answers exist
 * as types alone. Reading a link may answer null; ensuring or resetting one is typed to give a
 * link.
 */
import { z } from 'zod';
import type { RemoteMinecraftLink, RobloxLinkCode } from '../games/game-links.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

/**
 * `as const` keeps this a tuple of one, so callers must pass exactly one string; a plain array
 * type would lose the count.
 */
const game = [z.string()] as const;
const minecraft = answers<IpcResult<RemoteMinecraftLink>>();

/** Games whose commands travel through the service know their player by a link. */
export const gameLinkRows = {
  ROBLOX_GET_LINK_CODE: request(
    'roblox:get-link-code',
    'getRobloxLinkCode',
    game,
    answers<IpcResult<RobloxLinkCode | null>>(),
  ),
  ROBLOX_RESET_LINK_CODE: request(
    'roblox:reset-link-code',
    'resetRobloxLinkCode',
    game,
    answers<IpcResult<RobloxLinkCode>>(),
  ),
  ROBLOX_CHECK_HEARTBEAT: request(
    'roblox:check-heartbeat',
    'checkRobloxHeartbeat',
    game,
    answers<IpcResult<{ connected: boolean }>>(),
  ),
  MC_REMOTE_GET_LINK: request(
    'mc-remote:get-link',
    'mcRemoteGetLink',
    [],
    answers<IpcResult<RemoteMinecraftLink | null>>(),
  ),
  MC_REMOTE_ENSURE_LINK: request('mc-remote:ensure-link', 'mcRemoteEnsureLink', game, minecraft),
  MC_REMOTE_RESET_LINK: request('mc-remote:reset-link', 'mcRemoteResetLink', game, minecraft),
};
