/*
 * Draws one step of a run: its mark, title, status and, where it applies, a bar.
 */
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McSetupStep } from '#shared/minecraft/server.ts';
import { setupPercent } from '../minecraft-progress.ts';
import { ThinBar } from '../parts/thin-bar.tsx';
import styles from './setup.module.css';
import { stepStatus } from './step-words.ts';

/**
 * Active and waiting share an empty element; the row's `data-state` tells them apart.
 */
const MARKS = {
  done: <PopIcon name="check" />,
  error: <PopIcon name="warn" />,
  skipped: '–',
  active: <i />,
  waiting: <i />,
};

export function StepRow({ step, title, speed }: { step: McSetupStep; title: string; speed?: number }) {
  const t = useT();
  const { key, state } = step;
  // Skipped steps and these two keys go without a bar. The others pass themselves as a run of one
  // step, so the bar shows their own percentage.
  const hasBar = state !== 'skipped' && key !== 'map' && key !== 'serversDat';
  return (
    <li data-state={state}>
      <span className={styles.mark} aria-hidden>
        {MARKS[state]}
      </span>
      <b>{title}</b>
      <small>{stepStatus(t, step, speed)}</small>
      {hasBar && <ThinBar percent={setupPercent({ steps: [step] })} />}
    </li>
  );
}
