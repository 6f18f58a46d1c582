import { useState } from 'react';
import { maskEmail } from '#launcher/features/identity/mask-email.ts';
import { Button, LinkButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { DISCORD_HOST, DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import { SettingsIcon } from '../icons.ts';
import { Group, SettingRow, Wording } from '../parts.tsx';
import styles from './account.module.css';
import { PasswordPopover } from './password-popover.tsx';
import { ViewerNames } from './viewer-names.tsx';

export function AccountPanel({ email }: { email: string }) {
  const t = useT();
  return (
    <Card>
      <Group icon="user" title={t('Account')} scope="account">
        <SettingRow
          className={styles.account}
          title={t('Email')}
          hint={t('Hidden while you stream · hover to see it')}
        >
          <MaskedEmail email={email} />
        </SettingRow>
        <PasswordRow />
      </Group>
      <ViewerNames />
      <p className={styles.help}>
        {t('Still stuck?')}
        <LinkButton look="link" href={DISCORD_URL} icon={<SettingsIcon name="discord" />}>
          {t('Ask us on Discord')}
          <SettingsIcon name="ext" />
        </LinkButton>
        <span className="ellipsis">{DISCORD_HOST}</span>
      </p>
    </Card>
  );
}

function MaskedEmail({ email }: { email: string }) {
  const [isHovered, setHovered] = useState(false);
  const [isFocused, setFocused] = useState(false);
  return (
    <button
      type="button"
      className={styles.email}
      onMouseEnter={() => setHovered(true)}
      onMouseLeave={() => setHovered(false)}
      // A click would focus it, and leave the address readable on stream.
      onMouseDown={(event) => event.preventDefault()}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
    >
      {isHovered || isFocused ? email : maskEmail(email)}
    </button>
  );
}

function PasswordRow() {
  const t = useT();
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [isChanged, setChanged] = useState(false);
  return (
    <SettingRow className={styles.account} title={t('Password')} hint={t('Used to sign in to Kelvori.')}>
      <span role="status" className={styles.changed}>
        {isChanged ? (
          <>
            <SettingsIcon name="check" size={15} />
            <Wording long={t('Password changed successfully.')} short={t('Changed')} />
          </>
        ) : (
          <i aria-hidden>••••••••</i>
        )}
      </span>
      <Button
        size="small"
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => {
          setChanged(false);
          setAnchor(currentTarget);
        }}
      >
        {t('Change')}
      </Button>
      {anchor && (
        <PasswordPopover anchor={anchor} onChanged={() => setChanged(true)} onClose={() => setAnchor(null)} />
      )}
    </SettingRow>
  );
}
