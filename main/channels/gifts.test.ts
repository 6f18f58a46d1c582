import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { giftChannels } from './gifts.ts';

function channelsWith(answers: Record<string, ApiResult>) {
  const asked: string[] = [];
  const ask = async (path: string) => {
    asked.push(path);
    return (answers[path] ?? ok({ success: true })) as ApiResult<never>;
  };
  return { asked, channels: giftChannels({ service: { get: ask, post: ask }, refreshLiveGifts() {} }) };
}

const plain = ok({ gifts: ['plain'] });
const regional = (mode: string, gifts: string[]) => ok({ mode, gifts });

test.each([
  [null, regional('regional', []), ['/api/gifts/v2', '/api/gifts']],
  ['tiktok', regional('standard', ['rose']), ['/api/gifts/v2', '/api/gifts?platform=tiktok']],
  ['tiktok', fail('NETWORK_ERROR', 'No'), ['/api/gifts/v2', '/api/gifts?platform=tiktok']],
  ['twitch', regional('regional', ['rose']), ['/api/gifts?platform=twitch']],
])('gifts for %s', async (platform, v2, paths) => {
  const answers = Object.fromEntries(paths.map((path) => [path, path.endsWith('v2') ? v2 : plain]));
  const { asked, channels } = channelsWith(answers);
  expect(await channels.GET_GIFTS(platform)).toEqual(ok(['plain']));
  expect(asked).toEqual(paths);
});

const rocket = { id: 'rocket', platform: 'youtube' };
const everyGift = ok({ gifts: [{ id: 'lion' }, { id: 'rose', platform: 'tiktok' }, rocket] });

test.each([
  ['tiktok', everyGift, ['rose']],
  [undefined, everyGift, ['rose', rocket]],
  [undefined, fail('NETWORK_ERROR', 'No'), ['rose']],
])('a regional catalogue stands in for TikTok’s gifts only: %s', async (platform, all, gifts) => {
  const { channels } = channelsWith({ '/api/gifts/v2': regional('regional', ['rose']), '/api/gifts': all });
  expect(await channels.GET_GIFTS(platform)).toEqual(ok(gifts));
});

test.each([
  ['webhooks', true],
  [`game:a${'.'.repeat(127)}`, true],
  [`game:a${'.'.repeat(128)}`, false],
  ['game:', false],
  ['game:../me', false],
  [undefined, false],
])('notices of %s', async (scope, isKnown) => {
  const path = `/api/me/gift-notices?scope=${encodeURIComponent(String(scope))}`;
  const { asked, channels } = channelsWith({ [path]: ok({ runId: null, items: [] }) });
  const answer = await channels.GET_GIFT_NOTICE(scope);
  expect(answer).toMatchObject(isKnown ? { ok: true } : { ok: false, code: 'INVALID_SCOPE' });
  expect(asked).toHaveLength(isKnown ? 1 : 0);
});
