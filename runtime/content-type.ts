/*
 * Picks the media type a path is served with from its ending alone, without opening the file; an
 * unknown or missing extension counts as plain bytes.
 */
import { extname } from 'node:path';

/**
 * Keys keep the dot and stay in lower case, since the lookup lowers the extension first:
 * `/Logo.PNG` finds `.png`.
 */
const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.txt': 'text/plain; charset=utf-8',
};

/** By the path's ending; a folder stands for its page. */
export const contentType = (path: string): string =>
  path.endsWith('/')
    ? 'text/html; charset=utf-8'
    : (TYPES[extname(path).toLowerCase()] ?? 'application/octet-stream');
