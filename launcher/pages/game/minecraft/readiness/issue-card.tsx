/*
 * Shows one server problem as a card with a title, an explanation, a button for the fix and the
 * raw message on demand. The wording comes from issueCopy, which gets the issue and its context;
 * the fix itself belongs to the parent, which runs it in onFix and reports it through pending.
 * While pending is true the button is busy and cannot be pressed again.
 */
import { useState } from 'react';
import type { IssueContext } from '#launcher/features/minecraft/issue-copy.ts';
import { issueCopy } from '#launcher/features/minecraft/issue-copy.ts';
import { Button } from '#launcher/kit/button.tsx';
import { reveal } from '#launcher/kit/reveal.ts';
import { useT } from '#launcher/kit/text.ts';
import type { McServerIssue } from '#shared/minecraft/server.ts';
import styles from './readiness.module.css';

interface Props {
  issue: McServerIssue;
  context: IssueContext;
  pending: boolean;
  onFix: () => void;
}

/** A server's problem, with the button that mends it. */
export function McIssueCard({ issue, context, pending, onFix }: Props) {
  const t = useT();
  // The raw message starts hidden, since the title and body already explain the problem in the
  // user's language.
  const [showsDetails, setShowsDetails] = useState(false);
  const { title, body, fix } = issueCopy(t, issue, context);
  // The ref callback is one imported function whose identity does not change, so React calls it
  // when the card appears and not on each render.
  return (
    <div ref={reveal} className={styles.issue}>
      <span aria-hidden>!</span>
      <div>
        <strong>{title}</strong>
        <p>{body}</p>
        {showsDetails && <code>{issue.message}</code>}
      </div>
      <div className={styles.fix}>
        <Button
          look={issue.detail?.otherPlugin ? 'secondary' : 'primary'}
          size="small"
          busy={pending}
          disabled={pending}
          onClick={onFix}
        >
          {fix}
        </Button>
        <Button
          look="ghost"
          size="small"
          aria-expanded={showsDetails}
          onClick={() => setShowsDetails(!showsDetails)}
        >
          {showsDetails ? t('Hide details') : t('Show details')}
        </Button>
      </div>
    </div>
  );
}
