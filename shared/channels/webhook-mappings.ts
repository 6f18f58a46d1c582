/*
 * Declares the requests for webhook mappings and for the profiles that group them, together with
 * the types of a test call. Both kinds of record have the same set of list, create, update and
 * delete. The active profile's id comes with the settings and with the list of profiles, and is
 * changed by a request of its own.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { WebhookMapping, WebhookProfile } from '../rules/effects.ts';
import type { New } from './records.ts';
import { changeOf, recordOf } from './records.ts';
import { answers, request } from './row.ts';

/**
 * Null passes only for the active profile, where nullable() is added; undefined fails there too.
 * The answer to that request still names the active profile by a string.
 */
const id = z.string();
const done = answers<IpcResult<{ success: true }>>();
const mapping = answers<IpcResult<WebhookMapping>>();
const profile = answers<IpcResult<WebhookProfile>>();

/**
 * A test carries its values itself instead of a mapping's id, so it needs no stored mapping. The
 * method is matched exactly: 'GET' passes, 'get' and 'PUT' fail.
 */
const webhookTestRequest = z.object({
  url: z.string(),
  method: z.enum(['GET', 'POST']),
  trigger: z.string(),
});
/**
 * Derived from the schema, so a member added there appears in this type without a second edit.
 */
export type WebhookTestRequest = z.output<typeof webhookTestRequest>;
/**
 * Travels inside an IpcResult, so the outcome of the channel call and the ok of the tested address
 * are two separate things to look at.
 */
export type WebhookTestAnswer = { status: number; statusText: string; ok: boolean };

/** Requests to addresses of the streamer's, and the profiles that they are grouped in. */
export const webhookMappingRows = {
  GET_WEBHOOK_MAPPING_SETTINGS: request(
    'webhook-mappings:get-settings',
    'getWebhookMappingSettings',
    [],
    answers<IpcResult<{ enabled: boolean; activeProfileId: string }>>(),
  ),
  SET_WEBHOOK_MAPPING_ENABLED: request(
    'webhook-mappings:set-enabled',
    'setWebhookMappingEnabled',
    [z.boolean()],
    done,
  ),
  GET_WEBHOOK_MAPPINGS: request(
    'webhook-mappings:get',
    'getWebhookMappings',
    [],
    answers<IpcResult<WebhookMapping[]>>(),
  ),
  CREATE_WEBHOOK_MAPPING: request(
    'webhook-mappings:create',
    'createWebhookMapping',
    [recordOf<New<WebhookMapping>>()],
    mapping,
  ),
  UPDATE_WEBHOOK_MAPPING: request(
    'webhook-mappings:update',
    'updateWebhookMapping',
    [changeOf<WebhookMapping>()],
    mapping,
  ),
  DELETE_WEBHOOK_MAPPING: request('webhook-mappings:delete', 'deleteWebhookMapping', [id], done),
  TEST_WEBHOOK_MAPPING: request(
    'webhook-mappings:test',
    'testWebhookMapping',
    [webhookTestRequest],
    answers<IpcResult<WebhookTestAnswer>>(),
  ),
  GET_WEBHOOK_PROFILES: request(
    'webhook-profiles:get',
    'getWebhookProfiles',
    [],
    answers<IpcResult<{ profiles: WebhookProfile[]; activeProfileId: string }>>(),
  ),
  CREATE_WEBHOOK_PROFILE: request(
    'webhook-profiles:create',
    'createWebhookProfile',
    [recordOf<New<WebhookProfile>>()],
    profile,
  ),
  UPDATE_WEBHOOK_PROFILE: request(
    'webhook-profiles:update',
    'updateWebhookProfile',
    [changeOf<WebhookProfile>()],
    profile,
  ),
  DELETE_WEBHOOK_PROFILE: request('webhook-profiles:delete', 'deleteWebhookProfile', [id], done),
  SET_ACTIVE_WEBHOOK_PROFILE: request(
    'webhook-profiles:set-active',
    'setActiveWebhookProfile',
    [id.nullable()],
    answers<IpcResult<{ activeProfileId: string }>>(),
  ),
};
