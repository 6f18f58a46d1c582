/*
 * Lists the legal pages as links in a small sheet, with the focus starting on the one that was
 * asked for. The links open outside the application, so the sheet stays until Escape, its header
 * or its button calls `onClose`. Titles, texts and addresses are looked up by page id in the
 * shared legal tables.
 */
import { useRef } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { WEBSITE_HOST } from '#launcher/kit/product-links.mjs';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LegalDocumentId } from '#shared/account/legal.ts';
import { LEGAL_COPY, LEGAL_PAGES, LEGAL_URLS, legalAddress } from '../screens/legal-pages.ts';
import styles from './terms-sheet.module.css';

/**
 * Each id in `LEGAL_PAGES` is looked up here, so a new page needs an icon as well. `as const`
 * keeps the names as literals instead of widening them to string.
 */
const ICONS = { terms: 'doc', privacy: 'shield' } as const;

interface Props {
  /** The one that was asked for. */
  page: LegalDocumentId;
  /**
   * The owner has to take the sheet away in here, as `LegalModal` keeps no open state of its own.
   */
  onClose: () => void;
}

/** Where the terms can be read. */
export function LegalModal({ page, onClose }: Props) {
  const t = useT();
  // Only the link whose id equals `page` gets this ref; given to all of them, it would end up on
  // the last.
  const wantedRef = useRef<HTMLAnchorElement>(null);
  return (
    <QuietSheet size="s" onEscape={onClose} initialFocus={wantedRef}>
      <SheetHeader
        lead={<SheetBadge icon="doc" />}
        title={t('Terms and policies')}
        lede={t('The pages on {domain} are the governing text. They are published in English.', {
          domain: WEBSITE_HOST,
        })}
        onClose={onClose}
      />
      <SheetBody className={styles.pages}>
        {LEGAL_PAGES.map((id) => (
          <a
            key={id}
            href={LEGAL_URLS[id]}
            target="_blank"
            rel="noreferrer"
            ref={id === page ? wantedRef : undefined}
          >
            <PopIcon name={ICONS[id]} />
            <span>
              <b>{t(LEGAL_COPY[id].title)}</b>
              {t(LEGAL_COPY[id].blurb)}
              <small>{legalAddress(id)}</small>
            </span>
            <PopIcon name="ext" />
          </a>
        ))}
      </SheetBody>
      <SheetFooter>
        <span className={styles.hint}>{t('Opens your browser')}</span>
        <Button look="primary" onClick={onClose}>
          {t('Done')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
