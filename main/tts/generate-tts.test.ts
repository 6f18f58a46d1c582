/*
 * Runs the speech generator once per table row, against a fake service and a fake `fetch`, and
 * compares three things: the result for the caller, the addresses asked in order, and the errors
 * reported for the statistics. Together they show when the direct path is used.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { TtsUsageRecord } from './generate-tts.ts';
import { createGenerateTts } from './generate-tts.ts';

/**
 * What is left out gets a default: an unpackaged build that asks the service and gets an answer
 * without audio.
 */
interface Setting {
  isPackaged?: boolean;
  viaApi?: boolean;
  service?: ApiResult;
  address?: string;
  answer?: () => Response;
}

async function generate({ isPackaged = false, viaApi = true, service = ok({}), ...setting }: Setting) {
  const asked: string[] = [];
  const reports: TtsUsageRecord[] = [];
  const generateTts = createGenerateTts({
    service: {
      async post(path) {
        asked.push(path);
        return service as ApiResult<never>;
      },
    },
    isPackaged,
    isEnabled: () => viaApi,
    direct: { address: setting.address, token: 'key' },
    reportTtsGeneration: (record) => reports.push(record),
    log: () => {},
    async fetch(url) {
      asked.push(String(url));
      // A row without `answer` stands for an endpoint that can't be reached, as `fetch` rejects
      // with a `TypeError` then.
      if (!setting.answer) throw new TypeError('fetch failed');
      return setting.answer();
    },
  });
  const result = await generateTts('hello', 'en_us_002');
  // Only the error of each report is kept; null is a success, and an empty list means that nothing
  // was reported.
  return { result, asked, reported: reports.map(({ error }) => error) };
}

const DIRECT = { address: 'http://speech.example', answer: () => Response.json({ data: 'direct' }) };
const UNAVAILABLE = fail('TTS_UNAVAILABLE', 'No speech today');
const service = '/api/tts/generation';
const direct = 'http://speech.example/api/generation';

// The expected `asked` list matters as much as the result: `[service, direct]` proves the
// fallback, while `[service]` alone proves that a packaged build stops there, even with an address
// at hand and the flag off.
test.each<[what: string, setting: Setting, result: object, asked: string[], reported: (string | null)[]]>([
  ['the service speaks', { service: ok({ audio: 'mp3' }) }, { ok: true, base64: 'mp3' }, [service], [null]],
  [
    'a packaged build has no other way',
    { ...DIRECT, isPackaged: true, viaApi: false, service: UNAVAILABLE },
    { ok: false, error: 'TTS generation failed' },
    [service],
    ['TTS_UNAVAILABLE'],
  ],
  [
    'an unpackaged one has',
    { ...DIRECT, service: UNAVAILABLE },
    { ok: true, base64: 'direct' },
    [service, direct],
    [null],
  ],
  ['it may go there at once', { ...DIRECT, viaApi: false }, { ok: true, base64: 'direct' }, [direct], [null]],
  [
    'the speech service refuses',
    { ...DIRECT, viaApi: false, answer: () => new Response('busy', { status: 503 }) },
    { ok: false, error: 'TTS generation failed (HTTP 503)' },
    [direct],
    ['HTTP 503'],
  ],
  [
    'it has nothing to say',
    { ...DIRECT, viaApi: false, answer: () => Response.json({}) },
    { ok: false, error: 'TTS generation failed' },
    [direct],
    ['Empty response'],
  ],
  [
    "it can't be reached",
    { address: DIRECT.address, viaApi: false },
    { ok: false, error: 'TTS generation failed' },
    [direct],
    ['fetch failed'],
  ],
  ['nobody knows where it is', { viaApi: false }, { ok: false, error: 'TTS not configured' }, [], []],
])('%s', async (_, setting, result, asked, reported) => {
  expect(await generate(setting)).toEqual({ result, asked, reported });
});
