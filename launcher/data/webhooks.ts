import { useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { webhookKeys } from './query-keys.ts';

export const webhookOpts = {
  settings: stableQuery(webhookKeys.settings, () => api.getWebhookMappingSettings()),
  /** Of every platform and profile. */
  mappings: stableQuery(webhookKeys.mappings, () => api.getWebhookMappings()),
  profiles: stableQuery(webhookKeys.profiles, () => api.getWebhookProfiles()),
};
export const useWebhookSettings = () => useQuery(webhookOpts.settings);
export const useWebhookMappings = () => useQuery(webhookOpts.mappings);
export const useWebhookProfiles = () => useQuery(webhookOpts.profiles);
