/*
 * Draws the two halves of a repair dialog: the question that runs an operation, and the outcome to
 * show once it has succeeded. Each half picks between the quiet popup and the ordinary modal from
 * the same props, so a caller describes its dialog only once. Question hands the operation's state
 * and its confirm to whichever frame is in use; swapping it for Outcome is left to the caller.
 */
import type { ComponentProps, ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { QuietConfirm, QuietDone } from '#launcher/kit/sheet/confirm.tsx';
import { Modal } from '#launcher/kit/sheet/modal.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './repair.module.css';
import type { Operation } from './use-operation.ts';

/**
 * The three omitted props are filled in from the operation, so a caller can't pass a pending flag
 * or an error that disagrees with the mutation behind it.
 */
type QuestionProps = Omit<ComponentProps<typeof QuietConfirm>, 'onConfirm' | 'pending' | 'error'> & {
  operation: Operation;
};

/** What an operation will touch, and how it goes. */
export function Question({ operation, children, ...props }: QuestionProps) {
  const t = useT();
  const { pending, error, confirm } = operation;
  if (useQuietPopups())
    return (
      <QuietConfirm {...props} pending={pending} error={error} onConfirm={confirm}>
        <div className={styles.stack}>{children}</div>
      </QuietConfirm>
    );
  // The modal has to draw what the quiet popup takes as props: the lede, the error and both
  // buttons. Both buttons are disabled while the operation is pending, so a second click can't
  // start it again.
  return (
    <Modal title={props.title} onClose={props.onCancel}>
      <div className={styles.stack}>
        {props.lede && <p>{props.lede}</p>}
        {children}
        <ErrorLine>{error}</ErrorLine>
        <div className={styles.buttons}>
          <Button disabled={pending} onClick={props.onCancel}>
            {t('Cancel')}
          </Button>
          {!props.hideConfirm && (
            <Button
              look={props.danger ? 'danger' : 'primary'}
              disabled={pending}
              busy={pending}
              onClick={confirm}
            >
              {pending ? props.pendingLabel : props.confirmLabel}
            </Button>
          )}
        </div>
      </div>
    </Modal>
  );
}

export function Outcome({ children, ...props }: ComponentProps<typeof QuietDone>) {
  const t = useT();
  if (useQuietPopups())
    return (
      <QuietDone {...props}>
        <div className={styles.stack}>{children}</div>
      </QuietDone>
    );
  return (
    <Modal title={props.title} onClose={props.onDone}>
      <div className={styles.stack}>
        {children}
        <div className={styles.buttons}>
          <Button look="primary" onClick={props.onDone}>
            {t('Done')}
          </Button>
        </div>
      </div>
    </Modal>
  );
}

/**
 * The path is also the React key, so the list must hold no path twice. An empty list draws
 * nothing.
 */
export const Paths = ({ paths }: { paths: readonly string[] }) =>
  paths.map((path) => (
    <code key={path} className={styles.path}>
      {path}
    </code>
  ));

export const SafeLine = ({ lead, children }: { lead: string; children: ReactNode }) => (
  <p className={styles.safe}>
    <PopIcon name="shield" />
    <span>
      <b>{lead}</b> {children}
    </span>
  </p>
);
