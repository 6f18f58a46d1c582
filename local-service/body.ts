import type { IncomingMessage } from 'node:http';
import { refuse } from './errors.ts';

const JSON_LIMIT = 2 * 1024 * 1024;
/** The largest file, and some room for what a form writes around it. */
const UPLOAD_LIMIT = 20 * 1024 * 1024 + 64 * 1024;

/**
 * Reads to the end also when there is too much: a caller that is still sending would never see the refusal.
 */
export async function readBody(request: IncomingMessage): Promise<unknown> {
  const type = request.headers['content-type'] ?? '';
  const isForm = type.startsWith('multipart/form-data');
  const limit = isForm ? UPLOAD_LIMIT : JSON_LIMIT;
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size <= limit) chunks.push(chunk);
    else chunks.length = 0;
  }
  if (size > limit)
    refuse('FILE_TOO_LARGE', isForm ? 'This file is too large.' : 'This request is too large.');
  if (!size) return {};
  const bytes = Buffer.concat(chunks);
  try {
    if (isForm) return await new Response(bytes, { headers: { 'content-type': type } }).formData();
    return JSON.parse(bytes.toString('utf8'));
  } catch {
    return refuse('VALIDATION_ERROR', "This request can't be read.");
  }
}
