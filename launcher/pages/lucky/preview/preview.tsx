/*
 * Shows a stage with a play button under it, and runs a play in one of two ways. With the overlay
 * switch off, the play is composed here and mounted directly on the local stage. With it on, the
 * request goes through `usePlayNow`, which saves first, and the resulting play comes back as a
 * push that is mounted here as a mirror. The live target and both queues decide the button's
 * label, whether it is disabled, and whether the game event may fire.
 */
import { useState } from 'react';
import { useLuckyQueueState } from '#launcher/data/lucky-queue.ts';
import { useServiceUrl } from '#launcher/data/system.ts';
import { usePush } from '#launcher/data/use-push.ts';
import { useOverlayTests } from '#launcher/features/stream-link/preferences.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Checkbox, Switch } from '#launcher/kit/fields/switch.tsx';
import { LuckyKindIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import { luckyFixtureEntries } from '#scenes/lucky/fixtures.ts';
import { LuckyLayers } from '#scenes/lucky/stage-layers.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { LUCKY_QUICK_START_ENTRIES } from '#shared/lucky/bounds.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyQueueState } from '#shared/lucky/queue-state.ts';
import type { LuckyEntry, LuckyWidget } from '#shared/lucky/records.ts';
import { quickStartEntries } from '../events/entries.ts';
import { useCatalog } from '../events/use-catalog.ts';
import type { LiveTarget } from '../use-games.ts';
import styles from './preview.module.css';
import { composeTestPlay, previewItems } from './preview-plays.ts';
import { usePlayNow } from './use-play-now.ts';
import { usePreviewStage } from './use-preview-stage.ts';

interface Props {
  kind: LuckyKind;
  game: CatalogGame | undefined;
  entries: readonly LuckyEntry[];
  settings: Pick<LuckyWidget, 'style' | 'playConfig'>;
  live: LiveTarget | null;
  /** Saves what is unsaved, and resolves to whether that worked. */
  flush: () => Promise<boolean>;
}

/**
 * `inFlight` may be empty, hence the optional access; a test that is still waiting counts as much
 * as one that is playing.
 */
const hasTest = ({ inFlight, queued }: LuckyQueueState): boolean =>
  [inFlight, ...queued].some((play) => play?.source === 'test');

/**
 * Tells three cases apart: live without a game, live on a game whose details are known, and live
 * on a game of which there is just an id, so that it can't be named.
 */
function elsewhereText(live: LiveTarget, game: string, t: Translate): string {
  if (!live.gameId) return t("You're live without a game. Open {game} to fire in game.", { game });
  return live.game
    ? t("You're live on {live}. Switch to {game} to fire in game.", { live: live.game.name, game })
    : t("You're live on another game. Switch to {game} to fire in game.", { game });
}

/** Keyed by kind and game: a Play now that still waits for the saves ends with it. */
export function LuckyPreview({ kind, game, entries, settings: { style, playConfig }, live, flush }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  // Both queues are read whichever kind is shown, because a test on the other one also blocks the
  // overlay button. It also keeps the hook calls in a fixed order.
  const queues = { wheel: useLuckyQueueState('wheel'), cards: useLuckyQueueState('cards') };
  // The id of the play in flight lets the stage fade out its mirrored copy when that play ends or
  // is skipped.
  const stage = usePreviewStage(style, queues[kind].inFlight?.playId);
  const { playNow, isBusy, note } = usePlayNow(flush);
  const [isOnOverlay, setOnOverlay] = useOverlayTests(kind);
  const [fireEvent, setFireEvent] = useState(true);
  const { catalog } = useCatalog(game);
  const items = catalog ? previewItems(entries, catalog, tCatalog) : [];

  // With a catalogue, what counts is the items that can be drawn: three entries of which none is a
  // candidate still mean sample events. Until the catalogue is there, the raw entries decide.
  const lacksEvents = catalog ? items.length === 0 : entries.length === 0;
  const isRealPlay = game !== undefined && live?.gameId === game.id;
  // Live on this game gives a real play; live on another game, or on none, gives animation only.
  // Off air both flags are false.
  const isAnimationOnly = live !== null && !isRealPlay;
  // Tests hold each other up only while off air.
  const isTestRunning = !live && Object.values(queues).some(hasTest);
  // The streamer's choice stays in `fireEvent` while the box is forced off, so it returns once the
  // live game matches.
  const fires = fireEvent && !isAnimationOnly;
  const playLabel = isOnOverlay && isRealPlay ? t('Play now') : t('Test play');
  const effect = isRealPlay
    ? t('Plays on stream and fires the event in your game.')
    : t('Plays on your OBS source without a viewer.');
  const overlayHint = live ? effect : t('Tests play here and on your OBS source. No viewer needed.');

  // `playOnOverlay` mounts nothing itself; its play reaches the stage through this push. Pushes of
  // the other kind are ignored, and so are all of them while the overlay switch is off, when the
  // stage belongs to local tests.
  usePush('onLuckyManualPlay', (push) => {
    if (isOnOverlay && push.kind === kind) stage.mountPlay(push.message);
  });

  // Prefers the quick start events of the game itself. Without a catalogue, or when it yields no
  // items, the built-in fixtures step in, as many as a quick start has for this kind. Their labels
  // still need translating, which `previewItems` has done for the others.
  function sampleItems() {
    const quickStart = catalog && previewItems(quickStartEntries(kind, catalog.commands), catalog, tCatalog);
    if (quickStart?.length) return quickStart;
    const fixtures = luckyFixtureEntries(LUCKY_QUICK_START_ENTRIES[kind]);
    return fixtures.map((entry) => ({ ...entry, label: tCatalog(entry.label) }));
  }

  function playHere(): void {
    // Has to run within the press itself, since browsers hold audio back until the user has
    // interacted with the page.
    stage.unlockSound();
    const shown = items.length ? items : sampleItems();
    const play = composeTestPlay({
      kind,
      gameId: game?.id,
      style,
      fireOn: playConfig.fireOn,
      entries: shown,
    });
    if (play) stage.mountPlay(play);
  }

  function playOnOverlay(): void {
    stage.unlockSound();
    // Sends `fires`, not the raw checkbox state, so a play can't ask for a game event while
    // another game is live.
    if (game) void playNow({ kind, gameId: game.id, fireEvent: fires });
  }

  // The button is held back just in overlay mode: without a game, during a request, or while a
  // test runs. Local plays don't touch the queue and stay available. The plays are hidden from
  // assistive technology.
  return (
    <>
      <div className={styles.stage}>
        {stage.layers.length === 0 && (
          <div className={styles.idle}>
            <LuckyKindIcon kind={kind} />
            <p>{t('Press {button} to see a play here.', { button: playLabel })}</p>
            {lacksEvents && !isOnOverlay && <small>{t('It uses sample events until you add some.')}</small>}
          </div>
        )}
        <div className={styles.plays} aria-hidden>
          <LuckyLayers
            preview
            layers={stage.layers}
            onDone={stage.remove}
            muted={!stage.isAudible}
            volume={style.sound.volume}
            reducedEffects={useReducedMotion()}
            serviceUrl={useServiceUrl()}
          />
        </div>
        {note && (
          <div className={styles.note}>
            <QsInlineAlert compact {...note} />
          </div>
        )}
      </div>
      <div className={styles.bar}>
        <div className={styles.play}>
          <Button
            look="primary"
            icon={<PopIcon name="play" />}
            busy={isBusy}
            disabled={isOnOverlay && (!game || isBusy || isTestRunning)}
            title={!isOnOverlay ? undefined : isTestRunning ? t('A test play is already running.') : effect}
            onClick={isOnOverlay ? singlePress(playOnOverlay) : playHere}
          >
            {playLabel}
          </Button>
          {isOnOverlay && (
            <Checkbox on={fires} disabled={isAnimationOnly} onChange={setFireEvent}>
              {t('Fire the event in game')}
            </Checkbox>
          )}
        </div>
        <Switch
          label={t('Also show tests on my overlay')}
          detail={isOnOverlay ? overlayHint : t('Tests only play here. Nothing reaches your stream.')}
          on={isOnOverlay}
          onChange={setOnOverlay}
        />
      </div>
      {live && game && isAnimationOnly && (
        <QsInlineAlert tone="info" compact title={elsewhereText(live, game.name, t)} />
      )}
    </>
  );
}
