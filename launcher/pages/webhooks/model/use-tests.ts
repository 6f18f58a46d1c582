/*
 * Runs test requests and tracks which rows have one under way. The editor and the rows share
 * runTest, which returns an outcome without storing it. For a row, testRow adds the rest: it
 * ignores a second press, marks the row as testing and stores the outcome under the webhook's id.
 */
import { useState } from 'react';
import { currentSignIn } from '#launcher/data/sign-in.ts';
import { sendWebhookTest } from '#launcher/data/webhook-writes.ts';
import { playAudioWithRetry } from '#launcher/features/sound/remote-sound.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { errorText, fail } from '#shared/result.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { WebhookTestOutcome } from '../request/outcome.ts';
import { setTestOutcome } from '../request/outcome.ts';
import type { Target } from '../request/preview.ts';

export type Testable = Target & Pick<WebhookMapping, 'audioUploadId' | 'volume'>;

/** Tests of the rows and of the editor's draft. */
export function useTests(sounds: readonly AudioUpload[] | undefined) {
  const [testing, setTesting] = useState<readonly string[]>([]);

  /** Never rejects: a failure is an outcome too. */
  async function runTest({
    url,
    method,
    trigger,
    audioUploadId,
    volume,
  }: Testable): Promise<WebhookTestOutcome> {
    const audio = sounds?.find(({ id }) => id === audioUploadId);
    // Not waited for, so the sound starts alongside the request and doesn't depend on its success.
    if (audio) playAudioWithRetry(audio.url, volume);
    const target = { url: url.trim(), method, trigger };
    // A rejected call becomes a failed result here, so it takes the same path below as a failure
    // that was returned.
    const answer = await sendWebhookTest(target).catch((error) => fail('NETWORK_ERROR', errorText(error)));
    const result = answer.ok
      ? { ...answer.data, error: null }
      : { ok: false, status: null, statusText: '', error: answer.message };
    return { ...result, target, sound: audio?.originalName ?? null };
  }

  async function testRow(mapping: WebhookMapping): Promise<void> {
    const { id } = mapping;
    if (testing.includes(id)) return;
    const signIn = currentSignIn();
    setTesting((ids) => [...ids, id]);
    const outcome = await runTest(mapping);
    // If the sign-in changed while the request ran, the outcome is dropped and doesn't turn up
    // under the new one.
    if (signIn === currentSignIn()) setTestOutcome(id, outcome);
    // Reached after failures too, without a finally, because runTest turns them into outcomes.
    setTesting((ids) => ids.filter((other) => other !== id));
  }

  return { testing, runTest, testRow };
}
