import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { WebhookRow } from '../model/rows.ts';
import { MarkedTokens, PLACE_WORDS, PressArea, Tag } from '../parts.tsx';
import type { AddressInfo } from '../request/address.ts';
import { describeAddress, hostLabel } from '../request/address.ts';
import type { WebhookTestOutcome } from '../request/outcome.ts';
import { outcomeDetail, outcomeWords } from '../request/outcome.ts';
import styles from './rows.module.css';

interface Props {
  row: WebhookRow;
  hidden: boolean;
  onEdit: () => void;
}

/** Where a row's webhook sends to, and how its last test went. */
export function Destination({ row: { mapping, title: name, gone, outcome }, hidden, onEdit }: Props) {
  const t = useT();
  const address = describeAddress(mapping.url);
  const hasFailed = outcome !== null && !outcome.ok;
  return (
    <div className={styles.destination}>
      {!gone && !hasFailed && (
        <PressArea label={t('Change the address of {name}', { name })} onClick={onEdit} />
      )}
      <div className={styles.lines}>
        <p>
          <b className="ellipsis">{hidden ? t('Address hidden') : hostLabel(address) || mapping.url}</b>
          <PlaceTag address={address} />
        </p>
        <p>
          <code className="ellipsis">{hidden ? '••••••' : <MarkedTokens text={address.rest} />}</code>
          <code className={styles.method}>· {mapping.method}</code>
          {outcome && <OutcomeChip outcome={outcome} hidden={hidden} name={name} onFix={onEdit} />}
        </p>
      </div>
    </div>
  );
}

function PlaceTag({ address: { tool, where, helper } }: { address: AddressInfo }) {
  const t = useT();
  const place = where !== 'online' && t(PLACE_WORDS[where]);
  if (!tool && !place) return null;
  return (
    <Tag tone={helper === 'discord' ? 'warn' : undefined} className={styles.roomy}>
      {tool ?? place}
      {tool && place && <span className={styles.wide}>· {place}</span>}
    </Tag>
  );
}

interface OutcomeProps {
  outcome: WebhookTestOutcome;
  hidden: boolean;
  name: string;
  onFix: () => void;
}

function OutcomeChip({ outcome, hidden, name, onFix }: OutcomeProps) {
  const t = useT();
  const { label, params } = outcomeWords(outcome);
  const detail = outcomeDetail(outcome, hidden);
  return (
    <Tag
      tone={outcome.ok ? 'ok' : 'bad'}
      icon={outcome.ok ? 'check' : 'warn'}
      className={styles.outcome}
      title={
        outcome.status === null ? detail || t(label) : t('Your tool answered: {status}', { status: detail })
      }
    >
      <span className={styles.outcomeWords} role="status">
        {t(label, params)}
        {!outcome.ok && ' ·'}
      </span>
      {!outcome.ok && (
        <Button look="link" aria-label={t('Fix the address for {name}', { name })} onClick={onFix}>
          {t('Fix')}
        </Button>
      )}
    </Tag>
  );
}
