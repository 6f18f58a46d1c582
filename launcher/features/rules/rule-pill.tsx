import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import type { TriggerTokenProps } from '../pickers/triggers/trigger-token.tsx';
import { TriggerToken } from '../pickers/triggers/trigger-token.tsx';
import styles from './rule-pill.module.css';

interface RulePillProps {
  /** A picture or an icon. */
  lead?: ReactNode;
  /** A text is cut when it is long, and whole in its tooltip. */
  name: ReactNode;
  /** "typed": what viewers type in the chat. "missing": nothing is chosen yet. */
  nameLook?: 'typed' | 'missing';
  /** A word beside the name. */
  badge?: string;
  /** The second line. */
  meta: ReactNode;
  /** The second line is a warning. */
  warns?: boolean;
  /** The rule is switched off. */
  off?: boolean;
  /** Given, the pill is a button, with `title` as its tooltip. */
  onOpen?: () => void;
  title?: string;
  className?: string;
}

/** One end of a rule's row: a name above a second line. */
export function RulePill(props: RulePillProps) {
  const { lead, name, nameLook, badge, meta, warns, off, onOpen, title } = props;
  const className = cx(styles.pill, off && styles.off, props.className);
  const content = (
    <>
      {lead}
      <span className={styles.text}>
        <span className={styles.name}>
          {typeof name === 'string' ? (
            // Beside a warning, the name leaves the other lines to it.
            <strong className={cx(warns && 'ellipsis', nameLook && styles[nameLook])} title={name}>
              {name}
            </strong>
          ) : (
            name
          )}
          {badge && <em>{badge}</em>}
        </span>
        <small
          className={warns ? styles.warning : undefined}
          title={typeof meta === 'string' ? meta : undefined}
        >
          {meta}
        </small>
      </span>
    </>
  );
  return onOpen ? (
    <button type="button" className={className} title={title} onClick={onOpen}>
      {content}
    </button>
  ) : (
    <span className={className}>{content}</span>
  );
}

interface TriggerPillProps extends Omit<RulePillProps, 'lead' | 'warns' | 'className'> {
  token: TriggerTokenProps;
  /** Nobody in the streamer's country can send the gift. */
  unavailable?: boolean;
}

/** The end of a row that says what viewers do, in the page's own words. */
export const TriggerPill = ({ token, unavailable, ...pill }: TriggerPillProps) => (
  <RulePill
    {...pill}
    lead={<TriggerToken {...token} />}
    warns={unavailable}
    className={unavailable ? styles.unavailable : undefined}
  />
);
