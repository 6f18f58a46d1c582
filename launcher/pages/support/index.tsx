/*
 * Lays out the support page and decides whether the new ticket form shows in place of a
 * conversation. That one flag can be set by a pending request in the drafts, by the bug report
 * bridge, by the ticket door or by the tickets area, and opening a ticket clears it. The page also
 * measures itself to choose between open and folded quick fixes.
 */
import { startTransition, useEffect, useState } from 'react';
import { useAppVersionInfo } from '#launcher/data/app-version.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { bugReportBridge } from '#launcher/features/support/bug-report-bridge.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { Doors } from './doors/doors.tsx';
import type { CopyAction } from './model/links.ts';
import { useCopy } from './model/links.ts';
import styles from './support.module.css';
import { TicketsArea } from './tickets-area.tsx';

export interface QuietSupportPageProps {
  /** The open conversation. */
  ticketId?: string;
  onOpenTicket: (ticketId: string) => void;
  onBack: () => void;
}

/** Conversations with the team, and quick fixes. */
export function QuietSupportPage({ ticketId, onOpenTicket, onBack }: QuietSupportPageProps) {
  const t = useT();
  const { liveGame } = useLiveGame();
  const { version, dev } = useAppVersionInfo();
  const copyOf = useCopy();
  // Held as state, not as a ref, so that the page renders again with the element once it exists
  // and can be measured.
  const [page, setPage] = useState<HTMLElement | null>(null);
  // Either side can fold the quick fixes: a page of 1400 by 800 folds because its height is not
  // above 836.
  const { width, height } = useBoxSize(page);
  // Passed as a function, which React calls for the first render, so a requested form shows at
  // once. The request itself is used up in the effect below.
  const [isComposing, setComposing] = useState(drafts.wantsCompose);
  const art = wideArt(liveGame);

  useEffect(() => {
    // Taken here, since a render that waits for its data is thrown away.
    if (drafts.takeCompose()) setComposing(true);
    // What this returns is the effect's cleanup, run when the page goes away.
    return bugReportBridge.setMessageTeam(() => setComposing(true));
  }, []);
  // The arrow passes on the bridge's own return value as the cleanup.
  useEffect(() => bugReportBridge.hideFab(), []);

  // In the navigation's transition, or the former ticket would show for a moment and be marked read.
  const openTicket = (id: string) =>
    startTransition(() => {
      // Both changes belong to one transition, so the form and the former ticket are swapped in
      // the same step.
      setComposing(false);
      onOpenTicket(id);
    });

  return (
    <div ref={setPage} className={styles.page} data-fills-window>
      {art && <Backdrop src={art} />}
      <div className={styles.screen}>
        <PageHead
          className={styles.head}
          title={t('Help & support')}
          lede={
            <>
              <b>{t('How can we help?')}</b>{' '}
              {t('Chat with the team and other streamers on Discord, or message the team privately here.')}
            </>
          }
          onBack={onBack}
        >
          {version && (
            <Version label={`v${version}`} {...copyOf(`Kelvori v${version}${dev ? ' (dev)' : ''}`)} />
          )}
        </PageHead>
        <Doors
          isFolded={width <= 1280 || height <= 836}
          isComposing={isComposing}
          discordLink={copyOf(DISCORD_URL)}
          onMessageTeam={() => setComposing(true)}
        />
        <TicketsArea
          ticketId={ticketId}
          isComposing={isComposing}
          onComposing={setComposing}
          onOpenTicket={openTicket}
        />
      </div>
    </div>
  );
}

/**
 * The label is the short version shown on the page. The copied text is fixed by the caller and
 * says more: it adds the product name and, for a development build, "(dev)".
 */
function Version({ label, isCopied, copy }: CopyAction & { label: string }) {
  const t = useT();
  return (
    <div className={styles.version} title={t('Copies your app version to paste into a message')}>
      {t('Version')} <code>{label}</code>
      <Button look="ghost" size="small" icon={<SupIcon name={isCopied ? 'check' : 'copy'} />} onClick={copy}>
        {isCopied ? t('Copied') : t('Copy')}
      </Button>
    </div>
  );
}
