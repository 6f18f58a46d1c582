import type { CopyStatus } from '#launcher/data/copy-status.ts';
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';

/** Reads "Copy link", or its children, until it has an outcome to tell. While busy it keeps the focus. */
export function CopyLinkButton({ status, children, ...button }: ButtonProps & { status: CopyStatus }) {
  const t = useT();
  const outcome = status === 'copied' ? t('Copied') : status === 'error' ? t('Copy failed') : null;
  return (
    <Button
      icon={<PopIcon name={status === 'copied' ? 'check' : 'copy'} />}
      busy={status === 'busy'}
      {...button}
    >
      <span aria-live="polite">{outcome ?? children ?? t('Copy link')}</span>
    </Button>
  );
}
