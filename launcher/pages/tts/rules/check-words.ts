import type { Translate } from '#launcher/kit/text.ts';
import type { MessageCheckResult, MessageFailure } from '#shared/tts/message-check.ts';

export type StepState = 'none' | 'pass' | 'fail';

/** The mark of one of the three steps that the text alone decides. */
export function stepState(result: MessageCheckResult, step: number): StepState {
  if (result.kind === 'empty') return 'none';
  if (result.kind === 'pass' || step < result.failure.step) return 'pass';
  return step === result.failure.step ? 'fail' : 'none';
}

/** Why a message is skipped: `short` for the step's chip, `long` for the verdict. */
export function reasonWords(failure: MessageFailure, t: Translate): { short: string; long: string } {
  switch (failure.reason) {
    case 'no-prefix':
      return { short: t('No symbol'), long: t("it doesn't start with {prefix}", { prefix: failure.prefix }) };
    case 'empty-after-prefix':
      return {
        short: t('Nothing after it'),
        long: t("there's nothing after {prefix}", { prefix: failure.prefix }),
      };
    case 'too-short':
      return { short: t('Too short'), long: t('shorter than {count} letters', { count: failure.limit }) };
    case 'too-long':
      return { short: t('Too long'), long: t('longer than {count} letters', { count: failure.limit }) };
    case 'letter-spam':
      return { short: t('Repeated letters'), long: t('the same letter 5 times in a row') };
    case 'mention':
      return { short: t('Has a mention'), long: t('it mentions someone with @') };
    case 'blocked-word':
      return {
        short: t('Blocked word'),
        long: t('it contains the blocked word “{word}”', { word: failure.word }),
      };
  }
}
