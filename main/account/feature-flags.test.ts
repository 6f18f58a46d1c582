/*
 * Tests `FeatureFlags` against an account service with queued answers for each path: which served
 * values count, when listeners are called, and what becomes of a load whose user changed.
 */
import { expect, test } from 'vitest';
import { ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { FeatureFlags } from './feature-flags.ts';
import { accountService, unreachable } from './testing/account-service.ts';

const PATH = '/api/feature-flags';
const served = (flags: object, revision = '1') => ok({ flags, revision });

test('only a value that fits its flag counts', async () => {
  const { service } = accountService({
    [PATH]: [served({ 'lucky.widgets': 'true', 'live.tiktok-upstream': 'other', 'tts.via-api': true })],
  });
  const flags = new FeatureFlags(service);
  await flags.loadFeatureFlags();
  // The text 'true' isn't a boolean, so the default stays; likewise 'other' gives way to 'env'
  // below.
  expect(flags.isEnabled('lucky.widgets')).toBe(false);
  expect(flags.getFlag('live.tiktok-upstream')).toBe('env');
  expect(flags.isEnabled('tts.via-api')).toBe(true);
});

test('listeners hear of changes only', async () => {
  // The second answer equals the first and isn't heard. The third has the same revision but
  // another value, which is enough.
  const { service } = accountService({
    [PATH]: [served({ a: 1 }), served({ a: 1 }), served({ a: 2 })],
  });
  const flags = new FeatureFlags(service);
  const heard: unknown[] = [];
  flags.onFeatureFlagsChanged((snapshot) => heard.push(snapshot?.flags ?? null));
  flags.setFeatureFlagUser('u1');
  for (let load = 0; load < 3; load++) await flags.loadFeatureFlags();
  flags.setFeatureFlagUser('u1');
  flags.clearFeatureFlags();
  expect(heard).toEqual([{ a: 1 }, { a: 2 }, null]);
});

test('a load that outlives its sign-in installs nothing', async () => {
  const clock = virtualClock();
  // The first attempt fails, so the load is waiting to retry when the flags are cleared at 100 ms.
  // The second answer then belongs to an old generation.
  const { service } = accountService({ [PATH]: [unreachable, served({})] });
  const flags = new FeatureFlags(service, clock);
  const load = flags.loadFeatureFlags();
  await clock.advance(100);
  flags.clearFeatureFlags();
  await clock.advance(150);
  expect(await load).toMatchObject({ code: 'SESSION_CHANGED' });
  expect(flags.getFeatureFlagsRevision()).toBeNull();
});
