/*
 * Declares the rows by which the interface tries out a scare and reads or sets how scares are
 * displayed. Each request row pairs a channel with a method name, the schemas of its arguments and
 * the type of its answer. The one table spreads these rows in and derives the methods and handlers
 * from them.
 */
import type { JumpscareDisplayMode } from '../app/scare-window.ts';
import type { SettingsResult } from '../app/settings.ts';
import type { IpcResult } from '../result.ts';
import type { JumpscareShowRequest } from '../rules/effects.ts';
import { recordOf } from './records.ts';
import { answers, push, request, unchecked } from './row.ts';

/**
 * The display mode is named only as a type argument, which is erased, so the list of modes can't
 * be read from these rows at run time.
 */
export const scareWindowRows = {
  JUMPSCARE_TEST: request(
    'jumpscare:show:test',
    'testJumpscare',
    [recordOf<JumpscareShowRequest>()],
    answers<IpcResult<{ success: true }>>(),
  ),
  GET_JUMPSCARE_DISPLAY_MODE: request(
    'jumpscare:get-display-mode',
    'getJumpscareDisplayMode',
    [],
    answers<IpcResult<{ mode: JumpscareDisplayMode }>>(),
  ),
  SET_JUMPSCARE_DISPLAY_MODE: request(
    'jumpscare:set-display-mode',
    'setJumpscareDisplayMode',
    [unchecked<JumpscareDisplayMode>()],
    answers<SettingsResult>(),
  ),
  /** Kept for the interface's sake: scares are shown by a window of their own, and nothing is sent here. */
  JUMPSCARE_SHOW: push('jumpscare:show', 'onJumpscareShow', 'main', answers<JumpscareShowRequest>()),
};
