import type { ClipboardEvent } from 'react';
import { useId } from 'react';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Checkbox, Toggle } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { cutUnits } from '#shared/text.ts';
import { BLOCKED_WORDS_SEPARATOR, MAX_BLOCKED_WORDS, parseBlockedWords } from '#shared/tts/blocked-words.ts';
import { TTS_GENERATION_LIMITS } from '#shared/tts/generation.ts';
import type { MessageCheckResult } from '#shared/tts/message-check.ts';
import { longestMessage } from '#shared/tts/message-check.ts';
import { INITIAL_TTS_SETTINGS, MAX_PREFIX_LENGTH } from '#shared/tts/settings.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import styles from './rules.module.css';
import { CommittedInput, Step } from './step.tsx';

type Props = SettingsProps & { result: MessageCheckResult };

const cleanPrefix = (text: string): string => cutUnits(text.replace(/\s/g, ''), MAX_PREFIX_LENGTH);

export function CommandStep({ settings: { requirePrefix, commandPrefix }, result, onChange }: Props) {
  const t = useT();
  const id = useId();
  const words = {
    example: t('“{text}”', { text: commandPrefix + t('hello') }),
    spoken: t('“{text}”', { text: t('hello') }),
  };
  const hint = requirePrefix
    ? t('On · only {example}, read as {spoken}', words)
    : t('Off · every message. On: only {example}, read as {spoken}', words);
  return (
    <Step number={1} title={t('Only read commands')} result={result} hint={hint}>
      <label htmlFor={id}>{t('Symbol')}</label>
      <div className={styles.symbol}>
        <CommittedInput
          id={id}
          label={t('Trigger symbol')}
          placeholder="!"
          value={commandPrefix}
          clean={cleanPrefix}
          onCommit={(typed) => onChange({ commandPrefix: typed })}
        />
      </div>
      <Toggle
        label={requirePrefix ? t('Disable command-only TTS') : t('Enable command-only TTS')}
        on={requirePrefix}
        onChange={(on) => onChange({ requirePrefix: on })}
      />
    </Step>
  );
}

export function LengthStep({ settings, result, onChange }: Props) {
  const t = useT();
  return (
    <Step
      number={2}
      title={t('Message length')}
      result={result}
      hint={t('Shorter or longer messages are skipped')}
    >
      <Stepper
        size="small"
        commitOnLeave
        label={t('Minimum message length')}
        lessLabel={t('Shorter minimum')}
        moreLabel={t('Longer minimum')}
        min={0}
        value={settings.minMessageLength}
        onChange={(minMessageLength) => onChange({ minMessageLength })}
        onEmpty={() => onChange({ minMessageLength: 0 })}
      />
      {t('to')}
      <Stepper
        size="small"
        commitOnLeave
        label={t('Max comment length')}
        lessLabel={t('Shorter maximum')}
        moreLabel={t('Longer maximum')}
        min={1}
        max={TTS_GENERATION_LIMITS.text.max}
        step={10}
        value={longestMessage(settings)}
        onChange={(maxCommentLength) => onChange({ maxCommentLength })}
        onEmpty={() => onChange({ maxCommentLength: INITIAL_TTS_SETTINGS.maxCommentLength })}
      />
      {t('letters')}
    </Step>
  );
}

/** A field of one line would make one long phrase of a pasted list, and the list would part a word in which it lands. */
function pasteList(event: ClipboardEvent<HTMLInputElement>): void {
  const pasted = event.clipboardData.getData('text');
  if (!BLOCKED_WORDS_SEPARATOR.test(pasted)) return;
  event.preventDefault();
  const { currentTarget: field } = event;
  const { value, selectionStart: start, selectionEnd } = field;
  const isAfterWord = start && start === selectionEnd;
  if (isAfterWord) {
    const rest = value.slice(start).search(BLOCKED_WORDS_SEPARATOR);
    const end = rest < 0 ? value.length : start + rest;
    field.setSelectionRange(end, end);
  }
  const list = pasted.trim().replace(/\s*[\r\n]\s*/g, ', ');
  // Unlike a new value, this can be undone.
  document.execCommand('insertText', false, `${start ? ', ' : ''}${list}${isAfterWord ? '' : ', '}`);
}

export function SpamStep({ settings, result, onChange }: Props) {
  const t = useT();
  const id = useId();

  function commitWords(typed: string): void {
    const max = MAX_BLOCKED_WORDS;
    const words = parseBlockedWords(typed, max + 1);
    if (words.length > max) notify.warning(t('Blocked words'), { description: t('At most {max}', { max }) });
    onChange({ blockedWords: words.slice(0, max) });
  }

  const kinds = (
    <fieldset className={styles.ticks} aria-label={t('Skip messages with:')}>
      <span title={t('The same letter 5 or more times in a row')}>
        <Checkbox on={settings.blockLetterSpam} onChange={(blockLetterSpam) => onChange({ blockLetterSpam })}>
          {t('Repeated letters (fffff)')}
        </Checkbox>
      </span>
      <Checkbox on={settings.blockMentions} onChange={(blockMentions) => onChange({ blockMentions })}>
        {t('@mentions')}
      </Checkbox>
    </fieldset>
  );
  return (
    <Step number={3} title={t('Skip spam')} result={result} hint={kinds}>
      <label className={styles.blockedLabel} htmlFor={id}>
        {t('Blocked words')}
      </label>
      <div
        className={styles.blocked}
        title={t('Messages with any of these words or phrases are never read. Separate them with commas.')}
      >
        <CommittedInput
          id={id}
          label={t('Blocked words, separated by commas')}
          placeholder={t('word, phrase')}
          value={settings.blockedWords.join(', ')}
          onPaste={pasteList}
          onCommit={commitWords}
        />
      </div>
    </Step>
  );
}
