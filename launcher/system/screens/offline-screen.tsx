/*
 * Draws the full-window screen for a service that can't be reached and hands control back through
 * onRecovered. The cause and the online state together choose the wording, the colours and the
 * help tile, while the service check supplies the countdown, the running state and the time of the
 * last try. The button, the Enter key and the countdown all work on that one check. The failure
 * count lives outside the component, so a screen that is mounted anew continues with the longer
 * waits.
 */
import { useOnline } from '#launcher/data/online.ts';
import { Button } from '#launcher/kit/button.tsx';
import { CopyDetailsButton } from '#launcher/kit/copy-details.tsx';
import { FrameChip } from '#launcher/kit/frame-chip.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_HOST, DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { whenLabel } from '#launcher/kit/time-labels.ts';
import { useServiceCheck } from '../service-check.ts';
import { CheckCounter } from './card/check-counter.tsx';
import { QsGlyph } from './card/glyph.tsx';
import { QuitFooter } from './card/quit-footer.tsx';
import { CardRows, StatusRow } from './card/rows.tsx';
import { Actions, EnterCap, KeepLine, ScreenCard } from './card/screen-card.tsx';
import { TechDetails } from './card/tech-details.tsx';
import { detailsText, useTechRows } from './card/tech-rows.ts';
import { DiscordTile, HelpTile } from './card/tile.tsx';
import { useEnterKey } from './card/use-enter-key.ts';
import { SystemFrame } from './frame/system-frame.tsx';
import styles from './offline-screen.module.css';

/** Seconds until the next try. The last one repeats. */
const RETRY_DELAYS_S = [5, 10, 20, 30];
/**
 * Picks the wait by the number of failures so far: 0 gives 5 seconds, 1 gives 10, 2 gives 20, and
 * 3 or more stay at 30. The 3 is the last index of the list and has to change along with its
 * length.
 */
const delayAfter = (failures: number): number => RETRY_DELAYS_S[Math.min(failures, 3)] ?? 30;

/** Every offline screen of the window goes on where the one before left off. */
const tally = { failures: 0 };

interface Props {
  /** "net": no way to the service. "server": it answers with failures of its own. */
  cause: 'net' | 'server';
  /**
   * Not used to choose the wording, only passed on to the technical details.
   */
  error: unknown;
  /** The service is back. */
  onRecovered: () => void;
  /** To be looked at: whether this PC is online, and a countdown that stands still. */
  forceOnline?: boolean;
  frozenSeconds?: number;
}

/** Waits for the service and then gives way by itself. */
export function QuietOfflineScreen({ cause, error, onRecovered, forceOnline, frozenSeconds }: Props) {
  const t = useT();
  const isOnline = useOnline();
  // Only an absent forceOnline falls back to the real state. A plain false is kept, since ??
  // passes over null and undefined alone.
  const online = forceOnline ?? isOnline;
  // True only when the way to the service is gone and the PC itself is offline. With "net" and a
  // PC that is online, the trouble lies beyond the user's own connection, and with "server" the
  // online state changes just the internet row.
  const isCutOff = cause === 'net' && !online;
  // The tally is handed over as an object, so the count outlives this component. A fresh object
  // for each mount would start every screen at 5 seconds again.
  const check = useServiceCheck({ onRecovered, delayAfter, tally, frozenSeconds });
  // Enter does the same as the "Try now" button.
  useEnterKey(check.checkNow);
  // The full length of the current wait, needed for the progress around the icon. With a delay of
  // 20 and 5 seconds left, that is (20 - 5) / 20, or 75 percent. It has to come from the same
  // function as the countdown, or the share would no longer fit the seconds shown.
  const delay = delayAfter(check.failures);
  // The first text says what is wrong and the second what happens next. The cause "server" is
  // tested first, so being offline matters only for "net".
  const [lede, promise] =
    cause === 'server'
      ? [
          t('Our servers aren’t answering, usually because of a quick update on our side.'),
          t('The app opens by itself as soon as we’re back.'),
        ]
      : isCutOff
        ? [
            t('Check your Wi-Fi or cable.'),
            t('We’ll keep trying, and the app opens by itself the moment you’re back.'),
          ]
        : [
            t('Your internet is working, but Kelvori isn’t answering.'),
            t('We’ll keep trying, and the app opens by itself the moment it’s back.'),
          ];
  return (
    <SystemFrame
      wall={isCutOff ? 'mono' : 'warm'}
      chip={<FrameChip tone="warn">{isCutOff ? t('Offline') : t('Servers not responding')}</FrameChip>}
    >
      <ScreenCard
        isAlert
        glyph={
          <QsGlyph
            tone="warn"
            icon={cause === 'net' ? 'wifiOff' : 'server'}
            progress={check.checking ? 100 : Math.round(((delay - check.left) / delay) * 100)}
          />
        }
        title={cause === 'net' ? t('Can’t reach Kelvori') : t('It’s not you, it’s us')}
        lede={lede}
        extra={promise}
        footer={<QuitFooter why={t('No need to restart: the app reconnects by itself.')} />}
      >
        <CardRows>
          <StatusRow
            icon="wifi"
            label={t('Your internet')}
            verdict={online ? t('Connected') : t('Not connected')}
            tone={online ? 'ok' : 'warn'}
          />
          <StatusRow
            icon="server"
            label={t('Kelvori servers')}
            verdict={isCutOff ? t('Checked once you’re online') : t('Not responding')}
            tone={isCutOff ? 'open' : 'warn'}
          />
        </CardRows>
        <Actions>
          <Button
            look="primary"
            icon={<QsIcon name="refresh" />}
            disabled={check.checking}
            onClick={check.checkNow}
          >
            {t('Try now')}
            <EnterCap />
          </Button>
          <CheckCounter {...check} text={t('Trying again in {seconds}')} />
        </Actions>
        <KeepLine>{t('Nothing is lost: your games and gift events are saved to your account')}</KeepLine>
        <ConnectionDetails error={error} lastTry={check.lastTry} attempt={check.failures + 1} />
        {isCutOff ? (
          <HelpTile
            icon="discord"
            title={t('Is it just you?')}
            aside={
              <span className={styles.host}>
                <QsIcon name="discord" />
                <code>{DISCORD_HOST}</code>
              </span>
            }
          >
            {t('Check Discord on your phone. We post outages there first.')}
          </HelpTile>
        ) : (
          <DiscordTile title={t('Live updates on Discord')} href={DISCORD_URL} cta={t('Open Discord')}>
            {t('We post what’s happening and when we’ll be back.')}
          </DiscordTile>
        )}
      </ScreenCard>
    </SystemFrame>
  );
}

interface DetailsProps {
  error: unknown;
  lastTry: Date;
  /**
   * Counted from 1: the caller adds one to the failures, so a screen without a failure yet shows
   * attempt 1.
   */
  attempt: number;
}

function ConnectionDetails({ error, lastTry, attempt }: DetailsProps) {
  const t = useT();
  const locale = useLocale();
  const lastTryText = `${whenLabel(lastTry, locale)} · ${t('attempt {n}', { n: attempt })}`;
  // The same rows are shown and copied, so the text on the clipboard matches what the user sees.
  const rows = useTechRows(error, [{ label: t('Last try'), value: lastTryText }]);
  return (
    <TechDetails
      rows={rows}
      note={t('Paste these into a Discord ticket so we can find it fast.')}
      actions={<CopyDetailsButton variant="sec" text={detailsText(rows)} />}
    />
  );
}
