import { expect, test } from 'vitest';
import { giftMarketFlagUrl } from '#launcher/kit/art/flags.ts';
import { TTS_VOICES } from '#shared/tts/voices.ts';
import { voiceFlag, voiceInitials } from './catalogue.ts';

test('every standard voice, and no other, has the flag of its accent', () => {
  const flags = new Map(TTS_VOICES.map((voice) => [voice.id, voiceFlag(voice)]));
  expect(
    TTS_VOICES.filter(({ id, category }) => Boolean(flags.get(id)) !== (category === 'Standard')),
  ).toEqual([]);
  expect([flags.get('es_mx_002'), flags.get('en_uk_003')]).toEqual(['MX', 'GB'].map(giftMarketFlagUrl));
});

test.each([
  ['Santa (Narration)', 'SN'],
  ['C-3PO', 'C3'],
  ['Pirate of old', 'P'],
  ['()', '?'],
])('%s is abbreviated as %s', (label, initials) => {
  expect(voiceInitials(label)).toBe(initials);
});
