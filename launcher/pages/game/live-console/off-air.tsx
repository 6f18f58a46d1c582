/*
 * Shows why gifts aren't reaching this game and offers one button towards fixing it. OffAir takes
 * the kind it is given, gets tone, texts and button label from copyOf, and derives from the same
 * kind what the button does and when it is busy. Three kinds are solved by making this the live
 * game; the others go through live.goLive().
 */
import type { ReactNode } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { saysNotLive, statusWords } from '#launcher/features/live/status-words.ts';
import { useTellsLiveFailure } from '#launcher/features/live/told-failure.ts';
import { Button } from '#launcher/kit/button.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { OffAirKind } from './console-kind.ts';
import type { BoldWords, EmblemTone } from './console-parts.tsx';
import { Emblem } from './console-parts.tsx';
import styles from './live-console.module.css';

interface Props {
  kind: OffAirKind;
  words: BoldWords;
  platform: LivePlatform;
  gameId: string;
  /** Only a game of the library can be the live game. */
  canPick: boolean;
  /**
   * Names the game that gifts go to or that is picked instead of this one; 'notPicked' falls back
   * to 'No live game yet' without it.
   */
  otherGame: string;
}

interface Copy {
  tone: EmblemTone;
  title: string;
  line: ReactNode;
  /**
   * Left out for the kinds that need no second line, and then no empty paragraph is drawn.
   */
  detail?: ReactNode;
  button: string;
}

/**
 * Has no default case, so a new OffAirKind must get its own texts here before the function again
 * returns a Copy for every kind.
 */
function copyOf(t: Translate, { kind, words, otherGame, ...props }: Props, error: string): Copy {
  const platform = platformLabel(props.platform);
  const other = { game: <b>{otherGame}</b> };
  switch (kind) {
    // The handle is set for 'off' and 'error', since consoleKind answers 'noHandle' before it
    // reaches either; both can therefore use {handle} in the detail line.
    case 'off':
      return {
        tone: 'neutral',
        title: t("You're not live"),
        line: t('Start your LIVE on {platform} first, then press Go LIVE here.', { platform }),
        detail: rich(t('Gifts to {handle} fire your {events}'), words),
        button: t('Go LIVE'),
      };
    case 'noHandle':
      return {
        tone: 'warn',
        title:
          props.platform === 'youtube'
            ? t('Set your YouTube channel first')
            : t('Set your {platform} username first', { platform }),
        line: t("Kelvori listens to your LIVE by its username. Add it once and you're set."),
        button: t('Set username'),
      };
    // The only case that reads the error argument. The hint to start the stream first is added
    // just for errors that saysNotLive recognises.
    case 'error':
      return {
        tone: 'bad',
        title: t("Couldn't connect"),
        line: (
          <>
            <em>{statusWords(error, t)}</em>
            {saysNotLive(error) &&
              ` · ${t('Start your LIVE on {platform} first, then press Try again.', { platform })}`}
          </>
        ),
        detail: rich(t('Connects as {handle}'), words),
        button: t('Try again'),
      };
    // Reached before the handle is checked, so words.handle may be null here and the sentence
    // needs a form without it.
    case 'connecting':
      return {
        tone: 'warn',
        title: t('Connecting to {platform}…', { platform }),
        line: words.handle
          ? rich(t("Joining {handle}'s LIVE. Gifts start firing the moment it connects."), words)
          : t('Gifts start firing the moment it connects.'),
        button: t('Connecting...'),
      };
    case 'notPicked':
      return {
        tone: 'neutral',
        title: t('Not picked for LIVE'),
        line: otherGame ? rich(t('Go LIVE sends gifts to {game}.'), other) : t('No live game yet'),
        detail: rich(t('Pick this game to fire your {events} here.'), words),
        button: t('Pick for LIVE'),
      };
    // The {game} in this sentence is this page's game from words, while 'elsewhere' and
    // 'notPicked' use the other game's name.
    case 'unrouted':
      return {
        tone: 'live',
        title: t('No game picked'),
        line: rich(t("You're LIVE, but gifts aren't firing anything. Send them to {game}?"), words),
        detail: rich(t('Fires your {events} right away'), words),
        button: t('Send gifts here'),
      };
    case 'elsewhere':
      return {
        tone: 'live',
        title: t('LIVE with {game}', { game: otherGame }),
        line: rich(t("Gifts fire {game}'s gift events right now."), other),
        detail: rich(t('Pick this game to fire your {events} instead.'), words),
        button: t('Pick for LIVE'),
      };
  }
}

/**
 * The section carries the kind as data-console. A game outside the library loses the button only
 * for the picking kinds: 'elsewhere' with canPick false shows text alone, while 'off' still offers
 * Go LIVE.
 */
export function OffAir(props: Props) {
  const { kind, gameId, canPick } = props;
  const t = useT();
  const { live, isSwitching, setLiveGame } = useLiveGame();
  // Called on every render, as a hook must be; the flag tells it whether this console is showing
  // the failure.
  useTellsLiveFailure(kind === 'error');
  const { tone, title, line, detail, button } = copyOf(t, props, live.error ?? '');
  // These kinds make the button call setLiveGame with this page's id instead of goLive.
  const picks = kind === 'notPicked' || kind === 'unrouted' || kind === 'elsewhere';
  // Affects only the look: 'noHandle' keeps the primary style, although its press also ends in
  // live.goLive().
  const goesLive = !picks && kind !== 'noHandle';
  // Each action has its own wait: switching games for the picking kinds, connecting for the rest.
  // While it lasts the button is disabled, and a picking button reads 'Switching...' instead of
  // its usual label.
  const isBusy = picks ? isSwitching : kind === 'connecting';
  return (
    <section className={styles.console} data-console={kind}>
      <Emblem tone={tone} />
      <div className={styles.text}>
        <h2 className="ellipsis" aria-live="polite">
          {title}
        </h2>
        <p>{line}</p>
        {detail && <p className={styles.detail}>{detail}</p>}
      </div>
      {(canPick || !picks) && (
        <Button
          look={goesLive ? 'live' : 'primary'}
          icon={kind !== 'noHandle' && <i className={styles.ring} />}
          busy={isBusy}
          disabled={isBusy}
          onClick={singlePress(() => (picks ? setLiveGame(gameId) : live.goLive()))}
        >
          {picks && isBusy ? t('Switching...') : button}
        </Button>
      )}
    </section>
  );
}
