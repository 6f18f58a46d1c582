import { useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import {
  shouldRenderGenericStatusStrip,
  useStatusStripController,
} from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import { useClearCache } from '#launcher/features/support/use-clear-cache.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useDismiss } from '#launcher/kit/layers/use-dismiss.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './quick-fixes.module.css';

/** Open where there is room. On a folded page the list floats, and closes like a menu. */
export function QuickFixes({ isFolded }: { isFolded: boolean }) {
  const t = useT();
  const listId = useId();
  const region = useRef<HTMLElement>(null);
  const toggle = useRef<HTMLButtonElement>(null);
  const { liveGame } = useLiveGame();
  const cache = useClearCache();
  const [setup, setSetup] = useState<SetupRequest>();

  // The streamer's choice counts until the page folds or unfolds.
  const [choice, setChoice] = useState({ isFolded, isOpen: !isFolded });
  if (choice.isFolded !== isFolded) setChoice({ isFolded, isOpen: !isFolded });
  const { isOpen } = choice;
  const setOpen = (open: boolean) => setChoice({ isFolded, isOpen: open });
  useDismiss(isOpen && isFolded, region, () => setOpen(false));

  function openSetup(game: CatalogGame) {
    // The wizard gives the focus back to where it was, and a floating list is gone by then.
    if (isFolded) toggle.current?.focus();
    setOpen(!isFolded);
    setSetup({ game });
  }

  return (
    <section ref={region} className={styles.fixes} aria-label={t('Quick fixes')}>
      <button
        ref={toggle}
        type="button"
        className={styles.toggle}
        aria-expanded={isOpen}
        aria-controls={listId}
        onClick={() => setOpen(!isOpen)}
      >
        <SupIcon name="wand" />
        <span className="two-lines">
          <b>{t('Quick fixes')}</b>
          <small> · {t('try these first')}</small>
        </span>
        <SupIcon name="down" />
      </button>
      <ul id={listId} hidden={!isOpen} data-floats={isFolded || undefined}>
        <li>
          <b>{t('Sounds or banners missing')}</b>
          <small>{t('Downloads them again and reloads the app. Settings stay.')}</small>
          <Button size="small" busy={cache.isClearing} disabled={cache.isClearing} onClick={cache.clear}>
            {t('Clear cache & reload')}
          </Button>
        </li>
        {liveGame && shouldRenderGenericStatusStrip(liveGame.engine) && (
          <li>
            <b>{t("Mod says it isn't installed")}</b>
            <small>{t("Runs {game}'s setup again.", { game: liveGame.name })}</small>
            <Button size="small" onClick={() => openSetup(liveGame)}>
              {t('Open setup')}
            </Button>
          </li>
        )}
      </ul>
      {cache.question}
      {setup && <SetupRunner key={setup.game.id} request={setup} />}
    </section>
  );
}

/** A new one for each press. It names its game, so a change of the live game opens nothing. */
interface SetupRequest {
  game: CatalogGame;
}

function SetupRunner({ request }: { request: SetupRequest }) {
  const { openWizard, modals } = useStatusStripController(request.game);
  const open = useEffectEvent(() => openWizard(1));
  // biome-ignore lint/correctness/useExhaustiveDependencies: each request opens it again.
  useEffect(() => open(), [request]);
  return modals;
}
