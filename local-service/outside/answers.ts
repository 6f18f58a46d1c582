/*
 * Builds page answers from a JSON value or from raw bytes, both marked as shared.
 */
import type { PageAnswer } from '../pages.ts';

export const json = (value: unknown, status = 200): PageAnswer => ({
  status,
  type: 'application/json',
  body: JSON.stringify(value),
  shared: true,
});

export const download = (bytes: Uint8Array): PageAnswer => ({
  type: 'application/octet-stream',
  body: bytes,
  shared: true,
});
