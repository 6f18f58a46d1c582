import { useState } from 'react';
import { useMcPickServerDir } from '#launcher/data/minecraft.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { reveal } from '#launcher/kit/reveal.ts';
import { useT } from '#launcher/kit/text.ts';
import type { McSetupPlan } from '#shared/minecraft/server.ts';
import { MIN_RAM_GB, maxRamGb } from '../memory.ts';
import { JAVA_PATH_EXAMPLE } from '../minecraft-server.ts';
import type { ChoiceItem } from '../parts/choice.tsx';
import { Choice } from '../parts/choice.tsx';
import { Hint } from '../parts/lines.tsx';
import styles from './setup.module.css';
import type { JavaKind, SetupForm } from './use-setup-form.ts';

interface Props {
  form: SetupForm;
  plan?: McSetupPlan;
}

function Summary({ form, plan }: Props) {
  const t = useT();
  const choice = {
    auto: t('install for me'),
    system: t('use mine ({version})', { version: plan?.javaFound?.version ?? '' }),
    manual: t('chosen manually'),
  }[form.javaKind];
  return (
    <small>
      {'· '}
      <span className="ellipsis" title={form.targetDir}>
        {t('Folder: {path}', { path: form.targetDir || '…' })}
      </span>
      {` · ${t('RAM: {count} GB', { count: form.ramGb })} · ${t('Java: {choice}', { choice })}`}
    </small>
  );
}

function JavaChoice({ form, plan }: Props) {
  const t = useT();
  const field = form.javaKind === 'manual' && (
    <TextInput
      label={t('Path to java.exe')}
      placeholder={JAVA_PATH_EXAMPLE}
      value={form.javaPath}
      onChange={(javaPath) => form.change({ javaPath })}
    />
  );
  const found: ChoiceItem<JavaKind>[] = plan?.javaFound
    ? [{ value: 'system', label: t('Use my Java {version}', { version: plan.javaFound.version }) }]
    : [];
  return (
    <Choice
      label={t('Java')}
      options={[
        { value: 'auto', label: t('Install it for me (recommended)') },
        ...found,
        { value: 'manual', label: t('Choose manually'), field },
      ]}
      value={form.javaKind}
      onChange={(javaKind) => form.change({ javaKind })}
    />
  );
}

export function AdvancedSettings({ form, plan, submitting }: Props & { submitting: boolean }) {
  const t = useT();
  const pick = useMcPickServerDir();
  const [isOpen, setOpen] = useState(false);
  const max = maxRamGb(plan?.systemRamGb);
  const pickFolder = () =>
    pick.mutate(undefined, { onSuccess: (targetDir) => targetDir && form.change({ targetDir }) });
  return (
    <div className={styles.advanced}>
      <button type="button" className={styles.fold} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <PopIcon name={isOpen ? 'down' : 'right'} />
        <b>{t('Advanced')}</b>
        {!isOpen && <Summary form={form} plan={plan} />}
      </button>
      {isOpen && (
        <div ref={reveal} className={styles.settings}>
          <span>{t('Folder')}</span>
          <div className={styles.folder}>
            <code>{form.targetDir || '…'}</code>
            <Button size="small" disabled={submitting || pick.isPending} onClick={pickFolder}>
              {t('Change…')}
            </Button>
          </div>
          <span>{t('Memory')}</span>
          <div>
            <Range
              label={t('Memory')}
              min={MIN_RAM_GB}
              max={max}
              value={Math.min(form.ramGb, max)}
              onChange={(ramGb) => form.change({ ramGb })}
            >
              {t('{count} GB', { count: form.ramGb })}
            </Range>
            {/* The line stays, or the sheet would move under the pointer. */}
            <Hint>{form.ramGb === plan?.recommendedRamGb ? t('Recommended for your PC') : '\u00a0'}</Hint>
          </div>
          <span>{t('Java')}</span>
          <JavaChoice form={form} plan={plan} />
        </div>
      )}
    </div>
  );
}
