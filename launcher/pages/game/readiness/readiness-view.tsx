/*
 * Draws a checklist from plain step data: the number of steps left, a row for each step and at
 * most one primary button. The callers decide the states and texts, and the view derives from them
 * only which steps are open and whose button to show. The order of `steps` is therefore also the
 * priority of their buttons. The small buttons exported here are meant for a step's own row, in
 * `extra` or `sub`.
 */
import type { ButtonHTMLAttributes, ReactNode, Ref } from 'react';
import { createPortal } from 'react-dom';
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { PlayGlyph, QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './readiness-view.module.css';
import type { ReadinessCta, ReadinessStep } from './step.ts';

function Lead({ lead }: { lead: ReadinessCta['lead'] }) {
  // A spinning lead has no icon of its own, since `CtaButton` passes it on as `busy`.
  if (!lead || lead === 'spin') return null;
  if (lead === 'play') return <PlayGlyph size={14} />;
  // Apart from 'ring', what remains here is the name of an icon and goes to `QgIcon` unchanged.
  return lead === 'ring' ? <i className={styles.ring} /> : <QgIcon name={lead} size={16} />;
}

/**
 * The 'warn' tone is the secondary look plus a class of its own. A button without a handler, like
 * the one shown during a launch, is also announced as disabled.
 */
const CtaButton = ({ cta }: { cta: ReadinessCta }) => (
  <Button
    look={cta.tone === 'secondary' || cta.tone === 'warn' ? 'secondary' : 'primary'}
    className={cx(styles.cta, cta.tone === 'warn' && styles.warning)}
    icon={<Lead lead={cta.lead} />}
    busy={cta.lead === 'spin'}
    disabled={cta.disabled}
    aria-disabled={cta.onClick ? undefined : true}
    title={cta.title}
    onClick={cta.onClick}
  >
    <span className="ellipsis">{cta.label}</span>
  </Button>
);

/** A secondary action inside a step's row. */
export const StepSideButton = ({ className, ...rest }: ButtonProps) => (
  <Button size="small" className={cx(styles.side, className)} {...rest} />
);

/** Its `title` may say more than the label. */
export const StepIconButton = ({
  label,
  ...rest
}: ButtonHTMLAttributes<HTMLButtonElement> & { label: string }) => (
  <button type="button" className={styles.iconButton} aria-label={label} title={label} {...rest} />
);

/** Renders its children into the body. */
export const BodyPortal = ({ children }: { children: ReactNode }) => createPortal(children, document.body);

const STATE_MARKS = { done: <QlIcon name="check" size={12} />, warn: '!', bad: '!' } as const;

/**
 * The name of the state is also the name of the row's class, so a new state needs one in the style
 * sheet. The cast is needed because the `in` test doesn't narrow `state` to the keys of the marks.
 * Screen readers skip the mark and get the title and detail.
 */
const StepRow = ({ step: { state, title, detail, sub, extra } }: { step: ReadinessStep }) => (
  <li className={styles[state]}>
    <span className={styles.mark} aria-hidden>
      {state in STATE_MARKS && STATE_MARKS[state as keyof typeof STATE_MARKS]}
    </span>
    <div className={styles.text}>
      <div className={styles.head}>
        <strong>{title}</strong>
        {extra}
      </div>
      {detail && <small>{detail}</small>}
      {sub && <div className={styles.sub}>{sub}</div>}
    </div>
  </li>
);

/**
 * `hintTone` is looked up as a class name in the style sheet, so its values have to match the
 * classes there.
 */
interface Props {
  steps: readonly ReadinessStep[];
  hint?: string;
  hintTone?: 'ok' | 'err';
  ref?: Ref<HTMLElement>;
  children?: ReactNode;
}

/** The setup checklist, with one primary button for the next step. */
export function ReadinessView({ steps, hint, hintTone, ref, children }: Props) {
  const t = useT();
  const open = steps.filter(({ state }) => state !== 'done');
  // Open steps without a button are skipped, and a button on a finished step is ignored. If the
  // mod's row offers "Update mod" and the next row "Launch Harbor", the update wins; once the mod
  // is done, the launch moves up.
  const cta = open.find((step) => step.cta)?.cta;
  return (
    <section ref={ref} className={styles.checklist} aria-label={t('Game setup')}>
      <header>
        <h2>{t('Game setup')}</h2>
        {open.length ? (
          <span>{tCount(open.length, '{count} step left', '{count} steps left')}</span>
        ) : (
          <span className={styles.ready}>
            <QlIcon name="check" size={14} />
            {t('Ready')}
          </span>
        )}
      </header>
      <ol>
        {steps.map((step) => (
          <StepRow key={step.key} step={step} />
        ))}
      </ol>
      {cta && <CtaButton cta={cta} />}
      {hint && <p className={cx(styles.hint, hintTone && styles[hintTone])}>{hint}</p>}
      {children}
    </section>
  );
}
