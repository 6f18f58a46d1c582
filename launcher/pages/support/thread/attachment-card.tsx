import { useRef, useState } from 'react';
import { openUrl } from '#launcher/data/open-url.ts';
import { freshAttachmentUrl } from '#launcher/data/ticket-thread.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import type { SupportTicketAttachment } from '#shared/support/tickets.ts';
import { formatFileSize } from '../model/words.ts';
import styles from './attachment-card.module.css';

async function openInBrowser(url: string): Promise<void> {
  // The main window hands a new window's address to the browser too, and takes plain http.
  if (/^https?:\/\//i.test(url) && !(await openUrl(url))) window.open(url, '_blank', 'noreferrer');
}

/** A file of a message. Its address expires, so it asks for a fresh one when the preview fails and before opening. */
export function AttachmentCard({
  ticketId,
  attachment,
}: {
  ticketId: string;
  attachment: SupportTicketAttachment;
}) {
  const t = useT();
  const { id, fileName, fileSize, contentType } = attachment;
  // Each read of the ticket signs another address, which would load the picture again.
  const [url, setUrl] = useState(attachment.fileUrl);
  const hasRetried = useRef(false);

  async function refresh(): Promise<string> {
    const fresh = (await freshAttachmentUrl(ticketId, id)) ?? url;
    setUrl(fresh);
    return fresh;
  }
  const open = singlePress(async () => openInBrowser(await refresh()));

  return (
    <div className={styles.card}>
      {contentType.startsWith('image/') && (
        <button type="button" className={styles.preview} title={t('Open full size')} onClick={open}>
          <img
            src={url}
            alt={fileName}
            draggable={false}
            onError={() => {
              if (!hasRetried.current) void refresh();
              hasRetried.current = true;
            }}
          />
        </button>
      )}
      <span className={styles.name}>
        <b className="ellipsis" title={fileName}>
          {fileName}
        </b>
        <small>{formatFileSize(fileSize, t)}</small>
      </span>
      <IconButton label={t('Open full size')} look="ghost" size="small" onClick={open}>
        <SupIcon name="ext" />
      </IconButton>
    </div>
  );
}
