/*
 * Holds the flags served for the current user and answers queries from them, with defaults for the
 * rest. A load requests them with retries and replaces the snapshot, unless the user changed in
 * the meantime. Listeners are called from `install`, which runs when the content differs or is
 * cleared. Set the user before loading, because a change of user drops the load under way.
 */
import type { FlagKey, FlagValue, FlagValues, RendererFlagSnapshot } from '#shared/account/feature-flags.ts';
import { effectiveFlag, FLAGS } from '#shared/account/feature-flags.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { getWithRetry } from '../service/get-with-retry.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { withMembers } from '../service/with-members.ts';

export type FeatureFlagSnapshot = { flags: Record<string, unknown>; revision: string; fetchedAt: string };
type Listener = (snapshot: FeatureFlagSnapshot | null) => void;

/** The feature flags of the signed-in streamer. Until they are loaded, every flag has its default. */
export class FeatureFlags {
  /**
   * Null before the first load and after clearing.
   */
  private snapshot: FeatureFlagSnapshot | null = null;
  private readonly listeners = new Set<Listener>();
  private user: string | null = null;
  /** Incremented with every change of user, so that a stale response is ignored. */
  private generation = 0;
  private underWay: Promise<ApiResult<FeatureFlagSnapshot>> | null = null;

  constructor(
    private readonly service: Pick<ServiceClient, 'get'>,
    private readonly clock: Clock = realClock,
  ) {}

  getFlag = (key: FlagKey): FlagValue => effectiveFlag(key, this.snapshot?.flags);
  /**
   * A flag with a text value, such as 'env', doesn't count as enabled.
   */
  isEnabled = (key: FlagKey): boolean => this.getFlag(key) === true;
  getFeatureFlagsRevision = (): string | null => this.snapshot?.revision ?? null;

  /**
   * Goes by the keys of `FLAGS`, so a served flag that isn't declared there is left out.
   */
  getRendererFlagSnapshot = (): RendererFlagSnapshot => ({
    flags: Object.fromEntries(
      Object.keys(FLAGS).map((key) => [key, this.getFlag(key as FlagKey)]),
    ) as FlagValues,
    revision: this.getFeatureFlagsRevision() ?? 'defaults',
  });

  onFeatureFlagsChanged(listener: Listener): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  setFeatureFlagUser(userId: string | null): void {
    // Null passes even when there is no user, so that clearing also drops a load that was started
    // without one.
    if (userId !== null && userId === this.user) return;
    this.user = userId;
    this.dropLoad();
    // Without a snapshot there is nothing to withdraw, and listeners aren't told.
    if (this.snapshot) this.install(null);
  }

  clearFeatureFlags = (): void => this.setFeatureFlagUser(null);

  /** For an expired sign-in: its flags stay until they are cleared or another user's are loaded. */
  keepWithoutUser(): void {
    // The user is kept as well, so setting the same one again leaves the flags in place.
    this.dropLoad();
  }

  /** Callers share a pending request, so that no older response can arrive after a newer one. */
  loadFeatureFlags(): Promise<ApiResult<FeatureFlagSnapshot>> {
    if (this.underWay) return this.underWay;
    const load = this.load().finally(() => {
      // A dropped load may settle after a newer one has started; without the comparison it would
      // erase the newer one's entry.
      if (this.underWay === load) this.underWay = null;
    });
    this.underWay = load;
    return load;
  }

  private dropLoad(): void {
    this.generation += 1;
    this.underWay = null;
  }

  private async load(): Promise<ApiResult<FeatureFlagSnapshot>> {
    const { generation } = this;
    const answer = await getWithRetry(
      async () =>
        withMembers(
          ['flags'],
          await this.service.get<Omit<FeatureFlagSnapshot, 'fetchedAt'>>('/api/feature-flags'),
        ),
      { clock: this.clock },
    );
    // Comes before the check for failure, so a stale failure is reported as a changed session too.
    if (generation !== this.generation) {
      return fail(
        'SESSION_CHANGED',
        'Feature flags response discarded: the session changed while the request was in flight.',
      );
    }
    if (!answer.ok) return { ...answer, message: `Failed to load feature flags: ${answer.message}` };
    const { flags, revision } = answer.data;
    const next = { flags: { ...flags }, revision, fetchedAt: new Date(this.clock.now()).toISOString() };
    const before = this.snapshot;
    // The keys of both, so that a removed flag counts: from { a: 1, b: 2 } to { a: 1 }, b differs.
    const keys = Object.keys({ ...before?.flags, ...next.flags });
    const same = before?.revision === revision && keys.every((key) => before.flags[key] === next.flags[key]);
    // Keeps the new fetch time without telling the listeners.
    if (same) this.snapshot = next;
    else this.install(next);
    return ok(next);
  }

  private install(snapshot: FeatureFlagSnapshot | null): void {
    this.snapshot = snapshot;
    // The snapshot is already replaced, so listeners that query flags get the new values. The copy
    // lets them unsubscribe during the loop.
    for (const listener of [...this.listeners]) listener(snapshot);
  }
}
