/*
 * Lists the contents of the account menu: who is signed in, the name used on LIVE, a waiting
 * update, links to pages, log-out and the version. It keeps no state and fetches nothing of its
 * own; data comes in through the props, and each press goes out through a callback. Parts without
 * data are left out, so the number of items varies. The same update can show twice, as an item
 * near the top and in the version line at the end.
 */
import type { ReactNode } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import { CxIcon, LuckyKindIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { PlatformMark } from '#launcher/kit/icons/platform-mark.tsx';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { AccountPage } from '../../shell/page-row.ts';
import type { ChromeUpdateView } from '../notices/update-view.ts';
import { UpdateMark } from '../update-ring.tsx';
import { useUpdateLabel } from '../updates/update-label.ts';
import { AccountFace, badgeCount } from './account-button.tsx';
import styles from './account-menu.module.css';

export interface AccountMenuProps {
  /**
   * Shown only in its masked form; without one the head says "Signed in".
   */
  email: string | null;
  avatarUrl: string | null;
  platform: LivePlatform;
  handle: string | null;
  /**
   * 0 shows no badge, 5 shows "5 new", and 120 shows "99+ new".
   */
  unread: number;
  /**
   * The line at the bottom is left out while this is null.
   */
  version: string | null;
  /** An update that has no place elsewhere. */
  update: ChromeUpdateView | null;
  onNavigate: (page: AccountPage) => void;
  /** Absent while the prize pages are off. */
  onOpenLucky?: (kind: LuckyKind) => void;
  onLogout: () => void;
  onUpdate: () => void;
}

interface ItemProps {
  icon: ReactNode;
  onClick: () => void;
  note?: string;
  /** Somebody waits for the streamer. */
  badge?: string;
  children: ReactNode;
}

/**
 * With `tabIndex={-1}` the Tab key passes the items by, so the menu around them has to move the
 * focus. An empty note or badge draws nothing.
 */
const Item = ({ icon, onClick, note, badge, children }: ItemProps) => (
  <button type="button" role="menuitem" tabIndex={-1} className={styles.item} onClick={onClick}>
    {icon}
    <span>{children}</span>
    {note && <small>{note}</small>}
    {badge && <small className={styles.badge}>{badge}</small>}
  </button>
);

/** Who is signed in, and the pages that have no tab. */
export function AccountMenuItems(props: AccountMenuProps) {
  // `platform` and `handle` aren't taken out here: the identity line gets the whole props and
  // picks them itself.
  const { email, avatarUrl, unread, version, update, onNavigate, onOpenLucky, onLogout, onUpdate } = props;
  const t = useT();
  return (
    <>
      <div className={styles.head}>
        <AccountFace email={email} avatarUrl={avatarUrl} />
        <div>
          <b className="ellipsis">{email ? maskEmail(email) : t('Signed in')}</b>
          <small>{t('Kelvori account')}</small>
        </div>
      </div>
      <LiveIdentityLine {...props} />
      {update && <UpdateItem update={update} onUpdate={onUpdate} />}
      <Item icon={<CxIcon name="gear" />} onClick={() => onNavigate('settings')}>
        {t('Settings')}
      </Item>
      <Item icon={<CxIcon name="hook" />} onClick={() => onNavigate('webhooks')}>
        {t('Webhooks')}
      </Item>
      {onOpenLucky && (
        <>
          <Item icon={<LuckyKindIcon kind="wheel" />} onClick={() => onOpenLucky('wheel')}>
            {t('Verer Edive')}
          </Item>
          <Item icon={<LuckyKindIcon kind="cards" />} onClick={() => onOpenLucky('cards')}>
            {t('Zeriv Odedo')}
          </Item>
        </>
      )}
      <Item
        icon={<CxIcon name="help" />}
        onClick={() => onNavigate('support')}
        badge={unread > 0 ? t('{count} new', { count: badgeCount(unread) }) : undefined}
      >
        {t('Help & support')}
      </Item>
      <Item icon={<CxIcon name="spark" />} onClick={() => onNavigate('news')}>
        {t('News & updates')}
      </Item>
      <hr className={styles.rule} />
      <Item icon={<CxIcon name="out" />} onClick={onLogout}>
        {t('Log Out')}
      </Item>
      {version && <VersionLine version={version} update={update} />}
    </>
  );
}

/**
 * The handle is set in bold inside a translated sentence. The text is therefore translated with a
 * mark in the handle's place, and the mark is then swapped for the element. Without a handle the
 * sentence goes unused and the line names the platform that lacks one.
 */
function LiveIdentityLine({ platform, handle }: Pick<AccountMenuProps, 'platform' | 'handle'>) {
  const t = useT();
  const as = t('Goes LIVE as {handle}', { handle: SLOT_MARK });
  // A translation may have lost the place of the name.
  const sentence = as.includes(SLOT_MARK) ? as : `${as} ${SLOT_MARK}`;
  return (
    <p className={styles.identity}>
      <PlatformMark platform={platform} />
      <span className="ellipsis">
        {handle
          ? withSlot(sentence, <b title={`@${handle}`}>@{handle}</b>)
          : t('No {platform} username yet', { platform: platformLabel(platform) })}
      </span>
    </p>
  );
}

/**
 * A component of its own because the label comes from a hook, which the menu couldn't call only
 * when there is an update. Just the "ready" kind carries a version for the note.
 */
const UpdateItem = ({ update, onUpdate }: { update: ChromeUpdateView; onUpdate: () => void }) => (
  <Item
    icon={<UpdateMark update={update} />}
    onClick={onUpdate}
    note={update.kind === 'ready' ? `v${update.version}` : undefined}
  >
    {useUpdateLabel(update)}
  </Item>
);

/**
 * Names the running version and, once an update is ready, the next one too. Other kinds of update
 * leave the line as it is.
 */
function VersionLine({ version, update }: { version: string; update: ChromeUpdateView | null }) {
  const t = useT();
  const next = update?.kind === 'ready' ? update.version : null;
  // `undefined` drops the attribute altogether; `false` would be written out as "false" and still
  // match a selector for `data-update`.
  return (
    <p className={styles.version} data-update={next ? true : undefined}>
      {next
        ? t('Kelvori {version} · v{next} ready to install', { version, next })
        : t('Kelvori {version}', { version })}
    </p>
  );
}
