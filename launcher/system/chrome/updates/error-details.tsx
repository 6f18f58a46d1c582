/*
 * Shows the updater's message word for word in a dialog popover, with a button to copy it and a
 * link to ask for help. The component holds no state: the caller decides when it is mounted and
 * remembers whether the text was copied. That way the button can still say "Copied" after the
 * popover was closed and opened again.
 */
import { copyText } from '#launcher/data/copy-text.ts';
import { Button, LinkButton } from '#launcher/kit/button.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import { ChromePopover } from '../chrome-popover.tsx';
import styles from './error-details.module.css';

interface Props {
  /**
   * The element the popover hangs on. The update chip passes its own Details button.
   */
  anchor: HTMLElement;
  message: string;
  /**
   * Switches both the icon and the wording of the copy button. The wording sits in a polite live
   * region, so the change is also announced.
   */
  isCopied: boolean;
  /**
   * Runs only after copyText has resolved to something truthy. On a falsy result the button keeps
   * offering "Copy details".
   */
  onCopied: () => void;
  onClose: () => void;
}

/** What the updater said, for whoever is asked for help. */
export function ErrorDetails({ anchor, message, isCopied, onCopied, onClose }: Props) {
  const t = useT();
  return (
    <ChromePopover
      anchor={anchor}
      onClose={onClose}
      align="right"
      kind="dialog"
      label={t('Update error details')}
      className={styles.details}
    >
      <small>{t('What went wrong')}</small>
      <code>{message}</code>
      <p>
        {t('The app will try again next time it starts. If it keeps failing, send this to us on Discord.')}
      </p>
      <div className={styles.foot}>
        <Button
          size="small"
          icon={<QsIcon name={isCopied ? 'check' : 'copy'} />}
          onClick={async () => (await copyText(message)) && onCopied()}
        >
          <span aria-live="polite">{isCopied ? t('Copied') : t('Copy details')}</span>
        </Button>
        <LinkButton look="ghost" size="small" href={DISCORD_URL} icon={<CxIcon name="discord" />}>
          {t('Ask on Discord')}
        </LinkButton>
      </div>
    </ChromePopover>
  );
}
