/*
 * Draws the button that opens the account menu, with the avatar, a count of unread replies and
 * marks for an active page or a waiting update. It holds no state: the model says whether the menu
 * is open, and a click only reports to the owner. The face and the count's format are exported, so
 * that the menu shows both alike.
 */
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import { ViewerAvatar } from '#launcher/kit/art/viewer-avatar.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './account-button.module.css';

/**
 * 99 stays "99", and 100 becomes "99+".
 */
export const badgeCount = (count: number): string => (count > 99 ? '99+' : String(count));

export interface AccountButtonModel {
  email: string | null;
  avatarUrl: string | null;
  /** Replies of the support desk. */
  unread: number;
  open: boolean;
  /** One of the account's pages is on screen. */
  active: boolean;
  /** An update waits for which the bar has no room. */
  ring: boolean;
}

interface Props {
  model: AccountButtonModel;
  /**
   * Receives the button itself, whichever part of it was clicked.
   */
  onToggle: (button: HTMLElement) => void;
}

export const AccountFace = ({ email, avatarUrl }: Pick<AccountButtonModel, 'email' | 'avatarUrl'>) => (
  <ViewerAvatar name={email ?? ''} src={avatarUrl} />
);

export function AccountButton({ model, onToggle }: Props) {
  const t = useT();
  const { email, unread, open, active, ring } = model;
  return (
    <button
      type="button"
      className={cx(styles.button, active && styles.active, ring && styles.ring)}
      aria-haspopup="menu"
      aria-expanded={open}
      aria-label={
        unread > 0 ? t('Account: {count} new support replies', { count: badgeCount(unread) }) : t('Account')
      }
      title={email ? maskEmail(email) : undefined}
      onClick={({ currentTarget }) => onToggle(currentTarget)}
    >
      <AccountFace {...model} />
      {unread > 0 && <b aria-hidden>{badgeCount(unread)}</b>}
    </button>
  );
}
