/*
 * Checks which callers and arguments `answerChannels` lets through to a handler, with a table of
 * requests and one run of notices. `channels` builds fresh handlers for each test, and `views`
 * collects what the notice handler was given.
 */
import { expect, test } from 'vitest';
import type { AppWindow } from '#runtime/runtime.ts';
import type { ChannelHandlers } from './registry.ts';
import { answerChannels } from './registry.ts';

/**
 * Windows are compared by identity, so two separate empty objects are enough to tell them apart.
 */
const owner = {} as AppWindow;
const elsewhere = {} as AppWindow;

function channels() {
  const views: unknown[] = [];
  const handlers: Partial<ChannelHandlers> = {
    // Throws at once instead of returning a rejected promise; the request must turn that into an
    // answer too.
    GET_LIVE_AVATAR: () => {
      throw new Error('It broke');
    },
    DELETE_AUDIO: async () => ({ ok: true, data: { success: true } }),
    PRESENCE_VIEW_UPDATE: (...view) => void views.push(view),
  };
  return {
    views,
    ...answerChannels(
      handlers as ChannelHandlers,
      () => owner,
      () => {},
    ),
  };
}

// `constructor` is a name that plain objects inherit, so it would be found if the channels were
// looked up in one.
test.each<[string, AppWindow, string, unknown[], object]>([
  ['what fits', owner, 'audio:delete', ['horn'], { ok: true, data: { success: true } }],
  ['a wrong argument', owner, 'audio:delete', [{ id: 'horn' }], { ok: false, code: 'VALIDATION_ERROR' }],
  ['no argument', owner, 'audio:delete', [], { ok: false, code: 'VALIDATION_ERROR' }],
  ['another window', elsewhere, 'audio:delete', ['horn'], { ok: false, code: 'FORBIDDEN' }],
  ['a notice that is asked', owner, 'presence:view-update', ['home'], { ok: false, code: 'FORBIDDEN' }],
  ['an unknown channel', owner, 'constructor', [], { ok: false, code: 'FORBIDDEN' }],
  ['a broken handler', owner, 'auth:get-live-avatar', [], { code: 'UNEXPECTED_ERROR', message: 'It broke' }],
])('%s gets an answer', async (_, from, channel, args, answer) => {
  expect(await channels().request(from, channel, args)).toMatchObject(answer);
});

test('only well-formed notices of the window that owns the channels are heard', () => {
  const { views, notice } = channels();
  notice(elsewhere, 'presence:view-update', ['home']);
  // The 7 fails the argument check, so this notice is dropped although the right window sent it.
  notice(owner, 'presence:view-update', [7]);
  notice(owner, 'presence:view-update', ['detail', 'isles']);
  expect(views).toEqual([['detail', 'isles']]);
});
