/*
 * Builds the top of the banner page: the page head with its way back, and the controls placed
 * inside it for the save state, the game's on/off switch and the next step with the link.
 * SaveState and GameSwitch take fields of the editor model under their own names, so the page can
 * spread the model onto them. NextStep works from the banner link alone. EditorHead just frames
 * whatever children it is given.
 */
import type { ReactNode } from 'react';
import { useCopyGuideHidden } from '#launcher/features/stream-link/preferences.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { PowerSwitch } from '#launcher/kit/fields/power-switch.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { SLOT_MARK, withSlot } from '#launcher/kit/rich-text.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './banner.module.css';
import { CopyBannerLink } from './link/link-parts.tsx';
import type { BannerLink } from './link/use-banner-link.ts';
import type { BannerEditorModel } from './model/use-banner-editor.ts';
import { BneIcon } from './parts.tsx';

/**
 * The reading state that SaveState and GameSwitch share, picked from the model so that the types
 * follow it.
 */
type Reading = Pick<BannerEditorModel, 'unavailable' | 'settingsLoadFailed' | 'loading'>;

/** A banner that can't be read comes before what became of the saves. */
export function SaveState({
  unavailable,
  settingsLoadFailed,
  loading,
  reload,
  save,
}: Reading & Pick<BannerEditorModel, 'reload' | 'save'>) {
  const t = useT();
  // With both flags set, the message for an unavailable banner wins. Retry reloads the banner
  // here, whereas further down it repeats the save.
  if (unavailable || settingsLoadFailed) {
    const error = unavailable ? t('Banner unavailable right now') : t("Couldn't load this game's banner");
    return <SaveStatus status="error" words={{ error }} onRetry={reload} />;
  }
  // Borrows the "saving" status and replaces its words, so loading looks like a save in progress.
  if (loading) return <SaveStatus status="saving" words={{ saving: t('Loading…') }} />;
  return <SaveStatus status={save.status} hint={save.error} onRetry={save.retry} />;
}

type SwitchProps = Reading & Pick<BannerEditorModel, 'settingsLoaded' | 'gameEnabled' | 'setGameEnabled'>;

export function GameSwitch({
  game,
  loading,
  settingsLoadFailed,
  settingsLoaded,
  gameEnabled,
  setGameEnabled,
}: SwitchProps & { game: string }) {
  const t = useT();
  const hint = loading ? t('Loading…') : t('Off: your banner stays empty while you play {game}', { game });
  // Only settingsLoaded locks the switch; loading and a failed load merely change the tooltip,
  // where the failure takes precedence. The name is put in through a slot mark, so a translation
  // can place the bold game name anywhere in its sentence.
  return (
    <div className={styles.switch} title={settingsLoadFailed ? t("Couldn't load this game's banner") : hint}>
      <PowerSwitch
        label={t('Show the banner for {game}', { game })}
        on={gameEnabled}
        disabled={!settingsLoaded}
        onChange={setGameEnabled}
      >
        {withSlot(t('Show for {game}', { game: SLOT_MARK }), <b>{game}</b>)}
      </PowerSwitch>
    </div>
  );
}

/** The guide, or the link itself for a streamer who has switched the guide off. */
export function NextStep({ link }: { link: BannerLink }) {
  const t = useT();
  const [isGuideHidden] = useCopyGuideHidden('banner');
  // Primary while the link is available and no game is active on it, secondary otherwise. With the
  // guide hidden, this look passes to the copy button and the guide button turns ghost, so the two
  // never compete for emphasis.
  const look = link.available && link.activeGameId === null ? 'primary' : 'secondary';
  // One button opens the sheet in both forms, so that the focus can return to it.
  return (
    <>
      <Button
        look={isGuideHidden ? 'ghost' : look}
        icon={!isGuideHidden && <BneIcon name="cast" />}
        title={isGuideHidden ? t('How to add it in OBS or TikTok LIVE Studio') : undefined}
        onClick={link.openSheet}
      >
        {isGuideHidden ? t('How to add it') : t('Add to stream')}
      </Button>
      {isGuideHidden && <CopyBannerLink link={link} look={look} />}
    </>
  );
}

export function EditorHead({
  game,
  onBack,
  children,
}: {
  game: CatalogGame;
  onBack: () => void;
  children: ReactNode;
}) {
  const t = useT();
  // Serves as the label of the way back. The visible name may be cut short by the ellipsis, so the
  // title below spells it out in full.
  const label = (
    <>
      <Art src={squareArt(game)} name={game.name} className={styles.art} />
      <span className="ellipsis">{game.name}</span>
    </>
  );
  return (
    <PageHead
      className={styles.head}
      title={t('Banner overlay')}
      lede={t('The strip on your stream that shows viewers which gift does what')}
      backTo={{ label, title: t('Back to {game}', { game: game.name }) }}
      onBack={onBack}
    >
      {children}
    </PageHead>
  );
}
