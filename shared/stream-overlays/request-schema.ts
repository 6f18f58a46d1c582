/*
 * Checks the outer shape of request bodies. Strict objects refuse unknown keys, while styles,
 * configurations and states pass as open records whose content isn't checked here.
 */
import { z } from 'zod';
import { STREAM_OVERLAY_REQUEST_LIMITS as LIMITS } from './limits.ts';

const name = z.string().max(200).optional();
const fields = z.record(z.string(), z.unknown());

export const createOverlaySchema = z.strictObject({ type: z.string().min(1).max(40), name, label: name });

/**
 * `partial` comes before `refine`: each field may be missing, but not all of them, so `{}` is
 * refused.
 */
export const updateOverlaySchema = z
  .strictObject({
    name,
    enabled: z.boolean(),
    sortOrder: z.int().min(LIMITS.sortOrder.min).max(LIMITS.sortOrder.max),
    style: fields,
    defaultConfig: fields,
  })
  .partial()
  .refine((body) => Object.keys(body).length > 0, 'Send at least one field.');

export const duplicateOverlaySchema = z.strictObject({ name });

export const overlayGameSchema = z.strictObject({ config: fields });

export const overlayProgressSchema = z.strictObject({
  items: z
    .array(
      z.strictObject({ overlayId: z.string().min(1).max(200), state: fields, justCompleted: z.boolean() }),
    )
    .min(1)
    .max(LIMITS.progressMaxItems),
});
