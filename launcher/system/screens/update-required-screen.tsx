/*
 * Renders the screen that blocks an outdated application, and carries the user from the download
 * to the installation. The updater's state is reduced to one of three phases, and the phase then
 * picks the text, the glyph, the main button and what the Enter key does. The progress display
 * also receives the raw update and the last known percentage, because the phase alone doesn't hold
 * them. While the phase is `failed`, a link to the website takes the place of the restart button.
 */
import { useAppVersionInfo } from '#launcher/data/app-version.ts';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { Button, LinkButton } from '#launcher/kit/button.tsx';
import { FrameChip } from '#launcher/kit/frame-chip.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_URL, WEBSITE_HOST, WEBSITE_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { QsGlyph } from './card/glyph.tsx';
import { QuitFooter } from './card/quit-footer.tsx';
import { Actions, EnterCap, ScreenCard } from './card/screen-card.tsx';
import { HelpTile } from './card/tile.tsx';
import { useEnterKey } from './card/use-enter-key.ts';
import { SystemFrame } from './frame/system-frame.tsx';
import type { UpdatePhase } from './update-progress.tsx';
import { UpdateProgress } from './update-progress.tsx';
import styles from './update-required-screen.module.css';

/**
 * Typed by phase, so a new phase doesn't compile until it has a text here. One case bypasses the
 * table: an error with `isRefused` set gets its own sentence in the component, although its phase
 * is `failed` too.
 */
const LEDES: Record<UpdatePhase, TextKey> = {
  downloading: textKey(
    'This version is too old to connect to Kelvori. The new one is downloading now and keeps all your games, sounds and settings.',
  ),
  ready: textKey(
    'This version is too old to connect to Kelvori. The new one is ready: restart to install it. Your games, sounds and settings stay as they are.',
  ),
  failed: textKey(
    'This version is too old to connect, and the update didn’t finish downloading. Get the new version from our website instead. Your games, sounds and settings stay as they are.',
  ),
};

/**
 * Only two states are told apart here. No update at all, `available` and `downloading` give
 * `downloading`, so the screen shows progress and a disabled button until something definite is
 * known.
 */
function phaseOf(update: AutoUpdateUiState | undefined): UpdatePhase {
  if (update?.state === 'downloaded') return 'ready';
  // A refused update is an error as well and ends here. The difference shows only in the wording,
  // not in the action offered.
  return update?.state === 'error' ? 'failed' : 'downloading';
}

/**
 * `noreferrer` also implies `noopener`, so the opened page gets neither the referrer nor a handle
 * on this window. `void` drops the window that `open` returns, which keeps the function a plain
 * action like `onRestart`.
 */
const openWebsite = (): void => void window.open(WEBSITE_URL, '_blank', 'noreferrer');

interface Props {
  /**
   * Undefined counts as a download in progress, for which `lastPercent` then supplies the figure:
   * with 41 the screen reads "41% downloaded".
   */
  update: AutoUpdateUiState | undefined;
  /** How far the last download came. */
  lastPercent: number | null;
  /** Whether the Enter key runs the main action. */
  takesEnter: boolean;
  /** Installs the update that has arrived. */
  onRestart: () => void;
}

/** Stands in for an application that is too old for the service. */
export function QuietUpdateRequiredScreen({ update, lastPercent, takesEnter, onRestart }: Props) {
  const t = useT();
  const phase = phaseOf(update);
  // The Enter key must do the same as the main button on show: `ready` restarts, `failed` opens
  // the address that the link leads to. `downloading` has no action, in step with the disabled
  // button.
  const action = { downloading: undefined, ready: onRestart, failed: openWebsite }[phase];
  // Hooks must run on every render, so the key is switched off by passing undefined instead of
  // skipping the call. `takesEnter` also governs the `EnterCap` hints below; change both together,
  // or the hint promises a key that does nothing.
  useEnterKey(takesEnter ? action : undefined);
  return (
    <SystemFrame
      chip={
        <FrameChip tone="acc" icon="spark">
          {t('Update required')}
        </FrameChip>
      }
    >
      <ScreenCard
        isAlert
        glyph={
          <QsGlyph tone={phase === 'failed' ? 'warn' : 'acc'} icon={phase === 'ready' ? 'spark' : 'dl'} />
        }
        tag={{ icon: 'spark', text: t('New version') }}
        title={t('Time for an update')}
        lede={
          update?.state === 'error' && update.isRefused
            ? t('Get the latest version from our site, and install it yourself.')
            : t(LEDES[phase])
        }
        footer={
          <QuitFooter why={t('The app can’t connect until it’s updated.')}>
            <a className={styles.help} href={DISCORD_URL} target="_blank" rel="noreferrer">
              <QsIcon name="discord" />
              {t('Help on Discord')}
            </a>
          </QuitFooter>
        }
      >
        <Versions latest={update && 'info' in update ? update.info.version : null} />
        <UpdateProgress phase={phase} update={update} lastPercent={lastPercent ?? 0} />
        {phase === 'failed' ? (
          <Actions>
            <LinkButton look="primary" href={WEBSITE_URL} icon={<QsIcon name="dl" />}>
              {t('Get it from {host}', { host: WEBSITE_HOST })}
              {takesEnter && <EnterCap />}
            </LinkButton>
          </Actions>
        ) : (
          <Actions>
            <Button
              look="primary"
              icon={<QsIcon name="refresh" />}
              disabled={phase !== 'ready'}
              onClick={onRestart}
            >
              {t('Restart and update')}
              {takesEnter && phase === 'ready' && <EnterCap />}
            </Button>
            <span className={styles.wait} aria-live="polite">
              {phase === 'ready' ? t('Takes about a minute') : t('Ready in a few seconds')}
            </span>
          </Actions>
        )}
        {phase === 'ready' && (
          <HelpTile
            icon="dl"
            title={t('Update won’t install?')}
            href={WEBSITE_URL}
            aside={
              <>
                {WEBSITE_HOST}
                <QsIcon name="ext" />
              </>
            }
          >
            {t('Download the latest version from our website instead.')}
          </HelpTile>
        )}
      </ScreenCard>
    </SystemFrame>
  );
}

/**
 * `latest` is null when the update carries no `info`, as with an error, or when its version isn't
 * known yet; a dash stands in then. The "v" is put before the latest version only, so "2.4.0"
 * reads "v2.4.0", while the installed label is shown as it comes.
 */
function Versions({ latest }: { latest: string | null }) {
  const t = useT();
  const { label } = useAppVersionInfo();
  return (
    <div className={styles.versions}>
      <p>
        {t('On this PC')}
        <b>{label ?? '—'}</b>
      </p>
      <QsIcon name="arrow" />
      <p>
        {t('Latest')}
        <b>{latest ? `v${latest}` : '—'}</b>
      </p>
    </div>
  );
}
