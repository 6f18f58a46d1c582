/*
 * Shows the share code of a game, with buttons to copy it and to replace it with a new one.
 * useShareCode supplies the code and the regeneration, useCopyStatus the state of the last copy;
 * the only state held here is whether the user is being asked to confirm. The display, the copy
 * button and the "Copied" mark follow the one `code` value.
 */
import { useState } from 'react';
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { useShareCode } from '#launcher/data/mapping-shares.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { SheetBadge, SheetBody, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { errorText } from '#shared/result.ts';
import { CodeSheet } from './code-sheet.tsx';
import styles from './share-codes.module.css';

interface Props {
  gameId: string;
  gameName: string;
  /**
   * Used only for the line under the title; a count of zero doesn't hold back the code.
   */
  mappingCount: number;
  onClose: () => void;
}

/** The code with which another streamer imports this game's gift events. */
export function MappingShareModal({ gameId, gameName, mappingCount, onClose }: Props) {
  const t = useT();
  const { code, readError, regenerate } = useShareCode(gameId);
  const { status, copy, copiedText } = useCopyStatus();
  // Making a new code takes two presses, since it ends the old one: the first only sets this.
  const [isConfirming, setConfirming] = useState(false);
  // Compares the text itself: after copying AAAA-2345, a change of `code` to BBBB-2345 brings back
  // "Copy code". The undefined check keeps "Copied" off while there is no code.
  const isCopied = code !== undefined && copiedText === code;
  // One line for three sources; the first that failed wins: copying, then regenerating, then
  // reading.
  const error =
    (status === 'error' && t('Failed to copy code')) ||
    (regenerate.error && errorText(regenerate.error, t('Failed to regenerate code'))) ||
    (readError && errorText(readError, t('Failed to create share code')));

  // Until there is a code, an ellipsis takes its place, and neither copying nor regenerating can
  // be started.
  return (
    <CodeSheet
      badge={<SheetBadge icon="link" tone="accent" />}
      title={t('Share your setup')}
      lede={tCount(
        mappingCount,
        'Sharing {count} mapping · Updates live as you edit',
        'Sharing {count} mappings · Updates live as you edit',
      )}
      onClose={onClose}
    >
      <SheetBody className={styles.body}>
        <div className={styles.code}>
          <code aria-live="polite">{code ?? '…'}</code>
          <Button
            look="primary"
            icon={<PopIcon name={isCopied ? 'check' : 'copy'} />}
            // The old code is about to end.
            disabled={!code || regenerate.isPending}
            onClick={() => void copy(code)}
          >
            {isCopied ? t('Copied') : t('Copy code')}
          </Button>
        </div>
        <p>
          {t(
            "Anyone with this code can import your current {game} mappings at any time. Sounds aren't included. Regenerate to cut off old codes.",
            {
              game: gameName,
            },
          )}
        </p>
        {isConfirming ? (
          <div className={styles.regenerate}>
            <span className="qp-spacer">{t('The old code stops working right away.')}</span>
            <Button
              look="danger"
              size="small"
              onClick={() => {
                // Closes the question, so that the row with the link is back to show the pending
                // state.
                setConfirming(false);
                regenerate.mutate();
              }}
            >
              {t('Make a new code')}
            </Button>
            <Button size="small" onClick={() => setConfirming(false)}>
              {t('Cancel')}
            </Button>
          </div>
        ) : (
          <p className={styles.regenerate}>
            {t('Code leaked?')}
            <Button
              look="link"
              disabled={!code}
              busy={regenerate.isPending}
              onClick={() => setConfirming(true)}
            >
              {t('Make a new code')}
            </Button>
          </p>
        )}
        <ErrorLine>{error}</ErrorLine>
      </SheetBody>
      <SheetFooter>
        <Button onClick={onClose}>{t('Done')}</Button>
      </SheetFooter>
    </CodeSheet>
  );
}
