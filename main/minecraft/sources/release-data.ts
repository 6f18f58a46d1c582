/*
 * Requests JSON or text from release sources, and holds the checks and error helpers that the
 * resolvers share. A request runs under one time limit that covers both the headers and the body.
 * When it fails, the error is a CodedError: NOT_FOUND for a 404, RESOLVE_FAILED for the rest,
 * including a body that isn't valid JSON.
 */
import { z } from 'zod';
import { PRODUCT_DOMAIN } from '#shared/product-hosts.mjs';
import { CodedError, errorText } from '#shared/result.ts';
import type { McMachine } from '../machine.ts';

const SUPPORT_CONTACT = `support@${PRODUCT_DOMAIN}`;
const RELEASE_DATA_TIMEOUT_MS = 30_000;

/**
 * The version goes into the user agent and the clock drives the time limit.
 */
export type Requester = Pick<McMachine, 'version' | 'clock'>;

/** A file that a source offers, with the digest that it publishes for it. */
export type ReleaseFile = { url: string; name: string; sha256: string; size?: number };

/**
 * Accepts digits in either case and gives lowercase, so parsed digests can be compared as plain
 * text.
 */
export const sha256Schema = z
  .string()
  .regex(/^[0-9a-f]{64}$/i)
  .toLowerCase();

export const minecraftUserAgent = ({ version }: Requester): string =>
  `Kelvori-Desktop/${version} (${SUPPORT_CONTACT})`;

export const notFound = (message: string) => new CodedError('NOT_FOUND', message);
export const isNotFound = (error: unknown): boolean =>
  error instanceof CodedError && error.code === 'NOT_FOUND';
export const resolveFailed = (message: string) => new CodedError('RESOLVE_FAILED', message);

/** The entries that have the expected shape; a source may list others beside them. */
export const usable = <T>(schema: z.ZodType<T>, entries: readonly unknown[]): T[] =>
  entries.flatMap((entry) => schema.safeParse(entry).data ?? []);

async function request<T>(
  requester: Requester,
  url: string,
  accept: string,
  read: (response: Response) => Promise<T>,
): Promise<T> {
  const { host } = new URL(url);
  const limit = new AbortController();
  // Timed by the requester's clock instead of a global timer, so a test can move time forward.
  const cancelLimit = requester.clock.after(RELEASE_DATA_TIMEOUT_MS, () =>
    limit.abort(new Error(`no answer within ${RELEASE_DATA_TIMEOUT_MS / 1000} s`)),
  );
  try {
    const headers = { 'user-agent': minecraftUserAgent(requester), accept };
    const response = await fetch(url, { headers, signal: limit.signal });
    if (response.status === 404) throw notFound(`${host} returned 404`);
    if (!response.ok) throw resolveFailed(`${host} returned HTTP ${response.status}`);
    // The await matters: without it, the limit would be cancelled before the body has arrived, and
    // errors in reading it would skip the catch below.
    return await read(response);
  } catch (error) {
    // The errors thrown above for a status keep their code and message.
    if (error instanceof CodedError) throw error;
    // Node wraps what went wrong in an error that says nothing.
    const cause = error instanceof TypeError ? error.cause : undefined;
    throw resolveFailed(`${host} failed: ${errorText(cause, errorText(error))}`);
  } finally {
    cancelLimit();
  }
}

export const fetchJson = (requester: Requester, url: string): Promise<unknown> =>
  request(requester, url, 'application/json', (response) => response.json());

export const fetchText = (requester: Requester, url: string): Promise<string> =>
  request(requester, url, '*/*', (response) => response.text());
