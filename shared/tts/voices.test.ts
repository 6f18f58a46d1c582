import { expect, test } from 'vitest';
import {
  DEFAULT_TTS_VOICE_ID,
  pickRandomVoiceId,
  RANDOM_MODE_VOICE_IDS,
  TTS_VOICES,
  voicesForLanguage,
} from './voices.ts';

test('every voice has an id of its own, and those that are named elsewhere exist', () => {
  const ids = new Set(TTS_VOICES.map((voice) => voice.id));
  expect(ids.size).toBe(TTS_VOICES.length);
  expect([DEFAULT_TTS_VOICE_ID, ...RANDOM_MODE_VOICE_IDS].filter((id) => !ids.has(id))).toEqual([]);
});

test('the table is complete', () => {
  const counts = ['en', 'fr', 'de', 'es', 'pt', 'id', 'jp', 'kr', 'ja'].map(
    (code) => voicesForLanguage(code).length,
  );
  expect(counts).toEqual([56, 2, 2, 2, 9, 1, 20, 3, 0]);
});

test('a random voice speaks the language; without one the fallback does', () => {
  expect(pickRandomVoiceId('kr', 'fr_001', () => 0.999)).toBe('kr_004');
  expect(pickRandomVoiceId('ja', 'fr_001')).toBe('fr_001');
});
