import type { LiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { isLiveOn } from '#launcher/data/live-snapshot.ts';
import { unsaved } from '#launcher/data/saving/lanes.ts';
import { showcaseName } from '#launcher/data/showcase.ts';
import { Button } from '#launcher/kit/button.tsx';
import { FrameChip } from '#launcher/kit/frame-chip.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { clockTime } from '#launcher/kit/time-labels.ts';
import { useServiceCheck } from '../service-check.ts';
import { CheckCounter } from './card/check-counter.tsx';
import { QsGlyph } from './card/glyph.tsx';
import { SavedQuitFooter } from './card/quit-footer.tsx';
import { CardRows, StatusRow } from './card/rows.tsx';
import { Actions, ScreenCard } from './card/screen-card.tsx';
import { DiscordTile } from './card/tile.tsx';
import { LiveBand, LiveChip } from './frame/live-chip.tsx';
import { SystemFrame } from './frame/system-frame.tsx';
import { MaintenanceWindow } from './maintenance-window.tsx';

const MAINTENANCE_CHECK_S = 60;

interface Props {
  startedAt: Date | null;
  /** The announced end. */
  until: Date | null;
  /** The service's own words for it. */
  message: string | null;
  live: LiveSnapshot;
  /** Resolves to whether it is over. */
  probe?: () => Promise<boolean>;
  onRecovered: () => void;
  /** To be looked at: a countdown that stands still, and another time of day. */
  frozenSeconds?: number;
  now?: Date;
}

/** Stands in for the application while the service is being worked on. */
export function QuietMaintenanceScreen(props: Props) {
  const { startedAt, until, message, live, probe, onRecovered, frozenSeconds, now = new Date() } = props;
  const t = useT();
  const locale = useLocale();
  const hasUnsaved = useObservable(unsaved).size > 0;
  const check = useServiceCheck({
    check: probe,
    onRecovered,
    delayAfter: () => MAINTENANCE_CHECK_S,
    frozenSeconds,
  });
  return (
    <SystemFrame
      chip={
        <>
          <LiveChip live={live} />
          <FrameChip tone="warn" icon="wrench">
            {until ? t('Maintenance until {time}', { time: clockTime(until, locale) }) : t('Maintenance')}
          </FrameChip>
        </>
      }
    >
      <ScreenCard
        glyph={<QsGlyph icon="wrench" />}
        tag={until ? { icon: 'cal', text: t('Planned') } : undefined}
        title={t('Down for maintenance')}
        lede={message?.trim() || t('We’re upgrading our servers so gifts reach your games faster.')}
        extra={t('The app opens by itself the moment we’re done.')}
        footer={<SavedQuitFooter live={live} />}
      >
        {isLiveOn(live) && <Stream live={live} />}
        {until && startedAt && <MaintenanceWindow startedAt={startedAt} until={until} now={now} />}
        <CardRows>
          {live.state !== 'connected' && (
            <StatusRow
              icon="gift"
              label={t('Gift events')}
              detail={t('Gifts can’t reach your games until we’re back')}
              verdict={t('Paused')}
              tone="warn"
            />
          )}
          <StatusRow
            icon="cloud"
            label={t('Your setup')}
            detail={t('Games, sounds, gift events and settings')}
            verdict={hasUnsaved ? t('Unsaved changes') : t('Saved, nothing is lost')}
            tone={hasUnsaved ? 'warn' : 'ok'}
          />
        </CardRows>
        <Actions>
          <Button icon={<QsIcon name="refresh" />} disabled={check.checking} onClick={check.checkNow}>
            {t('Check now')}
          </Button>
          <CheckCounter {...check} text={t('Checking again in {seconds}')} />
        </Actions>
        <DiscordTile title={t('Live updates on Discord')} href={DISCORD_URL} cta={t('Open Discord')}>
          {t('We post progress there, and when we’re back.')}
        </DiscordTile>
      </ScreenCard>
    </SystemFrame>
  );
}

/** Gifts need only the live connection, which may well outlast the rest of the service. */
function Stream({ live: { state, gameId } }: { live: LiveSnapshot }) {
  const t = useT();
  const game = showcaseName(gameId);
  if (state !== 'connected')
    return (
      <LiveBand title={t('Your LIVE is still running')}>
        {t('Gifts pick up again by themselves once we’re back.')}
      </LiveBand>
    );
  return (
    <LiveBand title={t('Your stream is untouched')}>
      {game
        ? t('Gifts keep firing in {game} while this page is down.', { game })
        : t('Gifts keep firing while this page is down.')}
    </LiveBand>
  );
}
