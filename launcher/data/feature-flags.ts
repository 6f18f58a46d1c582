import { queryOptions, useQuery } from '@tanstack/react-query';
import type { FLAGS, FlagKey } from '#shared/account/feature-flags.ts';
import { effectiveFlag } from '#shared/account/feature-flags.ts';
import { api } from './api.ts';
import { featureFlagKeys } from './query-keys.ts';

const featureFlagOpts = {
  /** Read once; a push brings every change. */
  snapshot: queryOptions({
    queryKey: featureFlagKeys.snapshot,
    queryFn: () => api.getFeatureFlags(),
    staleTime: Number.POSITIVE_INFINITY,
  }),
};

type ValueOf<K extends FlagKey> = (typeof FLAGS)[K] extends { variants: readonly (infer V)[] } ? V : boolean;

/** The flag's effective value: its default until the service overrides it. */
export function useFeatureFlag<K extends FlagKey>(key: K): ValueOf<K> {
  const { data } = useQuery(featureFlagOpts.snapshot);
  return effectiveFlag(key, data?.flags) as ValueOf<K>;
}

export const useFlagsPending = (): boolean => useQuery(featureFlagOpts.snapshot).isPending;
