import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { ClassicOverlay, OverlayElement } from '../rules/classic-overlays.ts';
import { changeOf, recordOf } from './records.ts';
import { answers, request } from './row.ts';

const id = z.string();
const done = answers<IpcResult<{ success: true }>>();
const overlay = answers<IpcResult<ClassicOverlay>>();
type Elements = { elements?: Partial<OverlayElement>[] };

export const classicOverlayRows = {
  GET_OVERLAY_SETTINGS: request(
    'overlay:get-settings',
    'getOverlaySettings',
    [],
    answers<IpcResult<{ enabled: boolean; followerAlertEnabled: boolean }>>(),
  ),
  SET_OVERLAY_ENABLED: request('overlay:set-enabled', 'setOverlayEnabled', [z.boolean()], done),
  SET_OVERLAY_FOLLOWER_ALERT_ENABLED: request(
    'overlay:set-follower-alert-enabled',
    'setOverlayFollowerAlertEnabled',
    [z.boolean()],
    done,
  ),
  GET_OVERLAYS: request('overlay:get-overlays', 'getOverlays', [], answers<IpcResult<ClassicOverlay[]>>()),
  CREATE_OVERLAY: request(
    'overlay:create-overlay',
    'createOverlay',
    [recordOf<{ name?: string } & Elements>()],
    overlay,
  ),
  UPDATE_OVERLAY: request(
    'overlay:update-overlay',
    'updateOverlay',
    [changeOf<{ id: string; name: string } & Elements>()],
    overlay,
  ),
  DELETE_OVERLAY: request('overlay:delete-overlay', 'deleteOverlay', [id], done),
  GET_OVERLAY_OBS_URL: request(
    'overlay:get-obs-url',
    'getOverlayObsUrl',
    [id],
    answers<IpcResult<{ obsUrl: string }>>(),
  ),
  ROTATE_OVERLAY_SECRET: request(
    'overlay:rotate-secret',
    'rotateOverlaySecret',
    [id],
    answers<IpcResult<{ overlay: ClassicOverlay; obsUrl: string }>>(),
  ),
  TEST_OVERLAY_FOLLOWER_ALERT: request(
    'overlay:test-follower-alert',
    'testOverlayFollowerAlert',
    [id.nullish()],
    answers<IpcResult<{ dispatched: boolean; elementCount: number }>>(),
  ),
};
