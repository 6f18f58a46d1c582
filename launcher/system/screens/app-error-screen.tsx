import { useState } from 'react';
import type { LiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { isLiveOn, useLiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { showcaseName } from '#launcher/data/showcase.ts';
import { Button } from '#launcher/kit/button.tsx';
import { CopyDetailsButton } from '#launcher/kit/copy-details.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { whenLabel } from '#launcher/kit/time-labels.ts';
import { QsGlyph } from './card/glyph.tsx';
import { SavedQuitFooter } from './card/quit-footer.tsx';
import { Actions, EnterCap, Hint, KeepLine, ScreenCard } from './card/screen-card.tsx';
import { TechDetails } from './card/tech-details.tsx';
import { detailsText, useTechRows } from './card/tech-rows.ts';
import { DiscordTile } from './card/tile.tsx';
import { useEnterKey } from './card/use-enter-key.ts';
import { LiveBand, LiveChip } from './frame/live-chip.tsx';
import { SystemFrame } from './frame/system-frame.tsx';
import { reload } from './reload.ts';

interface Props {
  error: unknown;
  /** Draws the application again without a reload. */
  onRetry?: () => void;
  /** For an account that the service refuses: another one may get in. */
  onLogOut?: () => void;
  /** "crash": the page before this one was lost. */
  kind?: 'bug' | 'crash';
  where?: string;
  /** When it happened; now, unless it is said. */
  at?: number;
  /** To be looked at: another stream than the real one, and the details unfolded. */
  live?: LiveSnapshot;
  liveGameName?: string;
  detailsOpen?: boolean;
}

/** Stands in for the whole application when it can't go on. */
export function QuietAppErrorScreen(props: Props) {
  const { onRetry, onLogOut, kind = 'bug', liveGameName } = props;
  const t = useT();
  const present = useLiveSnapshot();
  const live = props.live ?? present;
  const retry = kind === 'crash' ? undefined : onRetry;
  useEnterKey(reload);
  return (
    <SystemFrame chip={<LiveChip live={live} />}>
      <ScreenCard
        isAlert
        glyph={<QsGlyph icon="reload" />}
        tag={{ icon: 'refresh', text: t('Usually fixed by a reload') }}
        {...(kind === 'crash'
          ? {
              title: t('The window stopped working'),
              lede: t('Part of Kelvori crashed and had to close. Reloading opens it again in a few seconds.'),
            }
          : {
              title: t('Something went wrong'),
              lede: t('Kelvori hit a problem it couldn’t fix on its own.'),
              extra: t('Reloading the window clears it almost every time and takes a few seconds.'),
            })}
        footer={<SavedQuitFooter live={live} />}
      >
        {isLiveOn(live) && <StreamGoesOn gameName={liveGameName ?? showcaseName(live.gameId)} />}
        <KeepLine>{t('Your sounds, gift events and settings are saved')}</KeepLine>
        <Actions>
          <Button look="primary" icon={<QsIcon name="reload" />} onClick={reload}>
            {t('Reload app')}
            <EnterCap />
          </Button>
          {retry && (
            <Button icon={<QsIcon name="refresh" />} onClick={retry}>
              {t('Try again')}
            </Button>
          )}
          {onLogOut && (
            <Button icon={<QsIcon name="logout" />} onClick={onLogOut}>
              {t('Log Out')}
            </Button>
          )}
        </Actions>
        {retry && (
          <Hint>
            {rich(t('{reload} restarts this window. {retry} redraws it without restarting.'), {
              reload: <b>{t('Reload app')}</b>,
              retry: <b>{t('Try again')}</b>,
            })}
          </Hint>
        )}
        <ErrorDetails {...props} />
        <DiscordTile title={t('Keeps happening?')} href={DISCORD_URL} cta={t('Open Discord')}>
          {t('Copy the technical details above and paste them on Discord. A real person answers.')}
        </DiscordTile>
      </ScreenCard>
    </SystemFrame>
  );
}

function StreamGoesOn({ gameName }: { gameName: string | null }) {
  const t = useT();
  return (
    <LiveBand title={t('Your stream is untouched')}>
      {gameName
        ? rich(t('Gifts keep firing in {game}. Reloading won’t interrupt them.'), { game: <b>{gameName}</b> })
        : t('Gifts keep firing. Reloading won’t interrupt them.')}
    </LiveBand>
  );
}

function ErrorDetails({ error, where, at, detailsOpen }: Props) {
  const t = useT();
  const locale = useLocale();
  const [when] = useState(() => new Date(at ?? Date.now()));
  const rows = useTechRows(error, [
    ...(where ? [{ label: t('Where'), value: where }] : []),
    { label: t('When'), value: whenLabel(when, locale) },
  ]);
  return (
    <TechDetails
      rows={rows}
      defaultOpen={detailsOpen}
      note={t('Saved to your session log.')}
      actions={<CopyDetailsButton text={detailsText(rows)} />}
    />
  );
}
