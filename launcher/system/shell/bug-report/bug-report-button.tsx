/*
 * Offers bug reporting from a floating button and opens the report sheet above the page. The sheet
 * opens by a press on the button or by a new `openSeq` from the bridge, which also tells when the
 * button must hide. In return the bridge is told whether the sheet is open. A wish to write to the
 * team goes to the bridge first and to the support page otherwise.
 */
import { useEffect, useState } from 'react';
import { bugReportBridge, useBugReportBridge } from '#launcher/features/support/bug-report-bridge.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { lazyPage } from '../../lazy-page.tsx';
import { LayerItem } from '../layer-item.tsx';
import styles from './bug-report-button.module.css';

const QuietBugSheet = lazyPage(
  async () => (await import('#launcher/pages/support/bug-sheet.tsx')).QuietBugSheet,
);

interface Props {
  /** English: the page's name. */
  source: string;
  activeGameId: string | null;
  /** Leads to the support page. */
  onMessageTeam?: () => void;
}

/** The floating button that reports a bug, and the sheet that it opens. */
function QuietBugReport({ source, activeGameId, onMessageTeam }: Props) {
  const t = useT();
  const { fabHidden, openSeq } = useBugReportBridge();
  const [isOpen, setOpen] = useState(false);
  // Starts at the present number, so a request from before this component was mounted doesn't open
  // the sheet.
  const [seenSeq, setSeenSeq] = useState(openSeq);
  // Compared during render, so React renders again with the sheet open before it paints. The
  // number must be stored first of all: a step from 3 to 4 opens the sheet once, and without
  // storing 4 the render would loop.
  if (openSeq !== seenSeq) {
    setSeenSeq(openSeq);
    setOpen(true);
  }
  useEffect(() => bugReportBridge.setSheetOpen(isOpen), [isOpen]);
  // Covers unmounting while the sheet is open, when the effect above has no further run to report
  // false.
  useEffect(() => () => bugReportBridge.setSheetOpen(false), []);

  const canMessageTeam = Boolean(onMessageTeam) || bugReportBridge.hasMessageTeam();
  function messageTeam() {
    setOpen(false);
    // True means that the bridge has handled it. Otherwise the compose request is placed before
    // the support page is shown.
    if (bugReportBridge.messageTeam()) return;
    drafts.requestCompose();
    onMessageTeam?.();
  }
  return (
    <>
      {fabHidden === 0 && (
        <IconButton
          label={t('Report a game bug')}
          className={styles.fab}
          aria-haspopup="dialog"
          onClick={() => setOpen(true)}
        >
          <SupIcon name="bug" />
        </IconButton>
      )}
      {isOpen && (
        <LayerItem name="bug report" wasOpened onFailed={() => setOpen(false)}>
          <QuietBugSheet
            source={source}
            activeGameId={activeGameId}
            onClose={() => setOpen(false)}
            onMessageTeam={canMessageTeam ? messageTeam : undefined}
          />
        </LayerItem>
      )}
    </>
  );
}

export { QuietBugReport as BugReportButton };
