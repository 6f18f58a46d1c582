/*
 * Turns text into audio on request, and keeps a list of voice overrides for single TikTok users.
 * Names are normalised by the schema before the list is checked for duplicates, and that check
 * runs for new and changed entries alike.
 */
import { z } from 'zod';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { refuse } from '../errors.ts';
import { changed } from '../merge.ts';
import { babble } from '../speech/babble.ts';
import { crud } from './crud.ts';
import { signedIn } from './route.ts';

const username = z
  .string('tiktokUsername is required.')
  .transform((name) => name.trim().replace(/^@/, ''))
  .pipe(z.string().min(1, 'tiktokUsername is required.').max(64));
const voice = z.string().max(100).nullish();

function checkName(others: readonly TtsUserOverride[], { id, tiktokUsername }: TtsUserOverride): void {
  // Upper and lower case don't make a different user: "Frog" and "frog" clash.
  const same = (other: TtsUserOverride) =>
    other.tiktokUsername.toLowerCase() === tiktokUsername.toLowerCase();
  // An entry doesn't clash with itself, so it can be saved again under its own name. A new one has
  // no id yet and is compared with all stored entries.
  if (others.some((other) => other.id !== id && same(other))) {
    refuse('DUPLICATE', `${tiktokUsername} is on the list already.`);
  }
}

export const speechRoutes = [
  signedIn(
    'POST /tts/generation',
    z.object({ text: z.string().min(1).max(400), voice: z.string().min(1).max(100) }),
    ({ body }) => ({ audio: babble(body.text, body.voice).toString('base64') }),
  ),

  ...crud('/tts-user-overrides', {
    names: ['overrides', 'override'],
    create: z.object({ tiktokUsername: username, voice, enabled: z.boolean().default(true) }),
    update: z.object({ tiktokUsername: username, voice, enabled: z.boolean() }).partial(),
    records: ({ account }) => account.voiceOverrides,
    make(input, { account }) {
      const override = { ...input, voice: input.voice ?? null };
      checkName(account.voiceOverrides, override);
      return override;
    },
    change(stored, input, { account }) {
      const override = changed(stored, input);
      // Checked on the merged result, because a partial change may leave the name out.
      checkName(account.voiceOverrides, override);
      return override;
    },
  }),
];
