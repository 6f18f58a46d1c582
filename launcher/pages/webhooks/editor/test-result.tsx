/*
 * Shows how the last save or test went, in the editor's footer. A save error comes first, then the
 * test outcome, then a line saying that nothing has been tested. Outcome turns a test result into
 * words, and both it and the save error are drawn through Verdict.
 */
import type { ReactNode } from 'react';
import { plain, Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { WhIcon } from '../icons.tsx';
import type { WebhookTestOutcome } from '../request/outcome.ts';
import { outcomeDetail, outcomeHint, outcomeWords } from '../request/outcome.ts';
import { splitExt } from '../request/sound-file.ts';
import styles from './editor.module.css';

interface Props {
  /**
   * Null when there is no test result to show for the draft.
   */
  outcome: WebhookTestOutcome | null;
  saveError: string | null;
  hidden: boolean;
}

export function TestResult({ outcome, saveError, hidden }: Props) {
  const t = useT();
  // Hides a test outcome for as long as it is set. The different keys on the two wrappers make
  // React replace the element instead of changing its role in place, so the alert is a new node.
  if (saveError) {
    return (
      <div key="alert" className={styles.result} role="alert">
        <Verdict headline={t("Couldn't save")}>{saveError}</Verdict>
      </div>
    );
  }
  return (
    <div key="status" className={styles.result} role="status">
      {outcome ? (
        <Outcome outcome={outcome} hidden={hidden} />
      ) : (
        <Rich text={t('Not tested yet · Test sends a pretend event from **Test User**')} />
      )}
    </div>
  );
}

function Outcome({ outcome, hidden }: { outcome: WebhookTestOutcome; hidden: boolean }) {
  const t = useT();
  // Serves both cases: the headline after a success, and the fallback text after a failure without
  // a hint.
  const detail = outcomeDetail(outcome, hidden);
  // The most specific advice wins: the hint, then the detail, then the general request to check
  // the address.
  if (!outcome.ok) {
    const { label, params } = outcomeWords(outcome);
    const hint = outcomeHint(outcome);
    return (
      <Verdict headline={t(label, params)}>
        {hint ? t(hint) : detail || t('Check the address, then test again')}
      </Verdict>
    );
  }
  // The file name goes through plain before it enters a string that Rich reads for ** marks.
  const sent = outcome.sound
    ? t('Sent as **Test User** · you heard **{sound}**', { sound: plain(splitExt(outcome.sound).base) })
    : t('Sent as **Test User**');
  return (
    <Verdict ok headline={`${detail} · ${t('it worked')}`}>
      <Rich text={sent} />
    </Verdict>
  );
}

/**
 * On failure ok is undefined, and React then leaves data-ok off the element altogether.
 */
const Verdict = ({ ok, headline, children }: { ok?: boolean; headline: string; children: ReactNode }) => (
  <div className={styles.verdict} data-ok={ok}>
    <WhIcon name={ok ? 'check' : 'warn'} />
    <strong>{headline}</strong>
    <span>{children}</span>
  </div>
);
