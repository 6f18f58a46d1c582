import { useEffect, useId, useRef } from 'react';
import { LIKE_PRESETS } from '#launcher/features/pickers/triggers/trigger-value.ts';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { TRIGGER_MAPPING_LIMITS as LIMITS } from '#shared/rules/trigger-mapping.ts';
import type { PaneProps } from '../pane.tsx';
import { Form, FormRow, Line, Note } from '../pane.tsx';

const FIRST_SHARE_COOLDOWN_MS = 10_000;

interface Props extends PaneProps {
  platform: LivePlatform;
}

export function LikesForm({ draft, update, edited, platform, min }: Props & { min: number }) {
  const t = useT();
  const format = useNumberFormat();
  const hintId = useId();
  const { max } = LIMITS.likesRequired;
  const likes = {
    label: t('Likes needed'),
    value: draft.likesRequired,
    onChange: (likesRequired: number) => update({ likesRequired }),
  };
  const presets = LIKE_PRESETS.filter((preset) => preset >= min).map((value: number) => ({
    value,
    label: value,
  }));
  return (
    <Form>
      <FormRow
        label={likes.label}
        isEdited={edited.includes('likesRequired')}
        hint={
          platform === 'tiktok'
            ? t('From one viewer. TikTok sends likes in batches of 15.')
            : t('From one viewer.')
        }
        hintId={hintId}
      >
        <Chips {...likes} options={presets} />
        <Line>
          {t('Or any number')}
          <Stepper {...likes} min={min} max={max} describedBy={hintId} commitOnLeave />
          <Note>{t('{min} to {max}', { min, max: format(max) })}</Note>
        </Line>
      </FormRow>
    </Form>
  );
}

interface CooldownProps {
  label: string;
  /** In milliseconds. */
  value: number;
  onChange: (ms: number) => void;
  min?: number;
}

function CooldownStepper({ min = 0, ...stepper }: CooldownProps) {
  const t = useT();
  return (
    <Stepper
      {...stepper}
      scale={1000}
      min={min}
      max={LIMITS.cooldownMs.max / 1000}
      suffix={t('sec')}
      commitOnLeave
    />
  );
}

export function ShareForm({ draft, update, edited }: Props) {
  const t = useT();
  const setCooldown = (userCooldownMs: number) => update({ userCooldownMs });
  const isOn = draft.userCooldownMs > 0;
  return (
    <Form>
      <FormRow
        label={t('Per-viewer cooldown')}
        isEdited={edited.includes('userCooldownMs')}
        hint={t('How long each viewer waits before their shares fire this again')}
      >
        <Line>
          <Toggle
            label={t('Per-viewer cooldown')}
            on={isOn}
            onChange={(on) => setCooldown(on ? FIRST_SHARE_COOLDOWN_MS : 0)}
          />
          {isOn && (
            <CooldownStepper
              label={t('Seconds')}
              min={1}
              value={draft.userCooldownMs}
              onChange={setCooldown}
            />
          )}
        </Line>
      </FormRow>
    </Form>
  );
}

export function ChatForm({
  draft,
  update,
  edited,
  platform,
  chatRefusals,
}: Props & { chatRefusals: number }) {
  const t = useT();
  const id = useId();
  const input = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (chatRefusals) input.current?.focus();
  }, [chatRefusals]);
  const isYouTube = platform === 'youtube';
  const onlyLabel = isYouTube ? t('Members only') : t('Super fans only');
  return (
    <Form>
      <FormRow
        label={t('Command')}
        htmlFor={id}
        isEdited={edited.includes('chatCommand')}
        hint={t("What a viewer types in chat. Capital letters don't matter.")}
      >
        <TextInput
          ref={input}
          id={id}
          value={draft.chatCommand}
          onChange={(chatCommand) => update({ chatCommand })}
          placeholder="!jump"
          autoComplete="off"
          invalid={chatRefusals > 0}
          describedBy={chatRefusals ? `${id}-error` : undefined}
        />
        {chatRefusals > 0 && (
          <Note id={`${id}-error`} role="alert" icon={<PopIcon name="warn" />}>
            {t('Please enter a chat command (e.g. !jump).')}
          </Note>
        )}
      </FormRow>
      <Line>
        <h3>{t('Cooldowns')}</h3>
        <Note>{t('In seconds. 0 = no cooldown.')}</Note>
      </Line>
      <FormRow
        label={t('For everyone')}
        isEdited={edited.includes('cooldownMs')}
        hint={t('After anyone uses it, nobody can until this passes')}
      >
        <Line>
          <CooldownStepper
            label={t('Cooldown for everyone, in seconds')}
            value={draft.cooldownMs}
            onChange={(cooldownMs) => update({ cooldownMs })}
          />
        </Line>
      </FormRow>
      <FormRow
        label={t('For each viewer')}
        isEdited={edited.includes('userCooldownMs')}
        hint={t('Before the same viewer can use it again')}
      >
        <Line>
          <CooldownStepper
            label={t('Cooldown for each viewer, in seconds')}
            value={draft.userCooldownMs}
            onChange={(userCooldownMs) => update({ userCooldownMs })}
          />
        </Line>
      </FormRow>
      <FormRow
        label={onlyLabel}
        isEdited={edited.includes('subscribersOnly')}
        hint={
          isYouTube ? t('Only your channel members can use it') : t('Only your TikTok subscribers can use it')
        }
      >
        <Toggle
          label={onlyLabel}
          on={draft.subscribersOnly}
          onChange={(subscribersOnly) => update({ subscribersOnly })}
        />
      </FormRow>
    </Form>
  );
}
