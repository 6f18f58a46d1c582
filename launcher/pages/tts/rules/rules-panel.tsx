import { useId, useRef } from 'react';
import { useActivePlatform } from '#launcher/data/live.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { checkMessage, longestMessage } from '#shared/tts/message-check.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import type { Preview } from '../model/use-preview.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import { cooldownSeconds } from '../model/use-tts-model.ts';
import { whoCopy } from '../model/who-copy.ts';
import { TtsIcon } from '../parts.tsx';
import styles from './rules.module.css';
import { CommandStep, LengthStep, SpamStep } from './text-steps.tsx';
import { Verdict } from './verdict.tsx';
import { AudienceStep, CooldownStep } from './viewer-steps.tsx';

interface Props extends SettingsProps {
  preview: Preview;
  testMessage: string;
  onTestMessage: (text: string) => void;
}

/** The five rules in the order in which a message meets them, with a message to try them on. */
export function TtsRulesPanel({ preview, testMessage, onTestMessage, ...editing }: Props) {
  const t = useT();
  const { settings } = editing;
  const who = whoCopy(t, settings.allowedUsers, useActivePlatform());
  const result = checkMessage(testMessage, settings);
  const fixedRule = (
    <span
      className={styles.fixedRule}
      title={t(
        'Text to speech reads at most one new message every half second; one that lands sooner is skipped',
      )}
    >
      <TtsIcon name="info" />
      <span className="visually-hidden">{t('Messages under 0.5 s apart are skipped')}</span>
    </span>
  );
  return (
    <Card className={styles.rules} title={t('What gets read')} action={fixedRule}>
      <PlainWords settings={settings} whose={who.plain} />
      <Tester text={testMessage} onChange={onTestMessage} />
      <ol className={styles.steps}>
        <CommandStep {...editing} result={result} />
        <LengthStep {...editing} result={result} />
        <SpamStep {...editing} result={result} />
        <AudienceStep {...editing} />
        <CooldownStep {...editing} />
      </ol>
      <Verdict result={result} settings={settings} ends={who.ends} preview={preview} />
    </Card>
  );
}

function PlainWords({ settings, whose }: { settings: TtsSettings; whose: string }) {
  const t = useT();
  const wait = cooldownSeconds(settings);
  const parts = {
    who: <b>{whose}</b>,
    min: <b>{settings.minMessageLength}</b>,
    max: <b>{longestMessage(settings)}</b>,
    wait: <b>{tCount(wait, '{count} second', '{count} seconds')}</b>,
  };
  return (
    <p className={styles.plain}>
      {t('In plain words:')}{' '}
      {wait > 0 && (
        <span className={styles.long}>
          {rich(
            t(
              '{who} chat is read, except messages under {min} or over {max} letters, and each viewer at most once every {wait}.',
            ),
            parts,
          )}
        </span>
      )}
      <span className={styles.short}>
        {rich(t('{who} chat is read, except messages under {min} or over {max} letters.'), parts)}
      </span>
      {settings.requirePrefix &&
        ` ${t('Only messages that start with {prefix} count.', {
          prefix: t('“{text}”', { text: settings.commandPrefix }),
        })}`}
    </p>
  );
}

function Tester({ text, onChange }: { text: string; onChange: (text: string) => void }) {
  const t = useT();
  const id = useId();
  const field = useRef<HTMLInputElement>(null);
  function clear(): void {
    onChange('');
    field.current?.focus();
  }
  return (
    <div className={styles.tester}>
      <TextInput
        ref={field}
        id={id}
        label={t('Test a chat message')}
        placeholder={t('type what a viewer might send')}
        autoComplete="off"
        icon={
          <>
            <TtsIcon name="chat" />
            <label htmlFor={id}>{t('Try a message')}</label>
          </>
        }
        trailing={
          text && (
            <IconButton label={t('Clear')} look="ghost" size="small" onClick={clear}>
              <TtsIcon name="x" />
            </IconButton>
          )
        }
        value={text}
        onChange={onChange}
      />
    </div>
  );
}
