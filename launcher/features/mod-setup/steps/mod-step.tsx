/*
 * Draws the wizard's mod step: what will be downloaded, what to watch out for, and the install
 * card with its button. The card state comes in from outside, and this code only turns it into
 * words, a mark and a button label. Those words vary with the game, since a mod may live in the
 * game folder, in the application or, for Black Ops III, in a dedicated mods folder.
 */
import { useSmartAppControl } from '#launcher/data/setup.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import { engineUsesUnsignedLoader } from '../smart-app-control.ts';
import type { ModCardState } from './card-states.ts';
import { failedCard } from './failed-card.ts';
import type { Card, Install } from './parts.tsx';
import { InstallControls, InstallNotice, Step } from './parts.tsx';

/**
 * Goes by the engine, and switches the lede, the notices and the text of the finished card
 * together.
 */
const isBlackOps = ({ engine }: CatalogGame) => engine === 'call_of_duty_zombies';
/** It lies with the application, not in a folder of the streamer's. */
const isInApp = ({ engine }: CatalogGame) => !engineCapabilities(engine)?.detect;
/**
 * Two sentences name this button. Both take the label from here, so they can't drift apart in
 * translation.
 */
const launchButtonOf = (t: Translate, { name }: CatalogGame) => t('Launch {name}', { name });

/**
 * The error state is left out because its card depends on whether the install gave a reason, which
 * cardOf isn't told. Step3InstallMod handles it first, and that check also narrows the type.
 */
type CalmState = Exclude<ModCardState, 'error'>;

function cardOf(t: Translate, state: CalmState, game: CatalogGame, installedVersion: string | null): Card {
  // A catalogue entry without a version shows as "v?" in the texts below.
  const version = game.modVersion ?? '?';
  switch (state) {
    case 'installing':
      return {
        mark: 'spinner',
        title: t('Installing the mod…'),
        detail: t('Hang tight — closing this window now could leave the mod half-installed.'),
      };
    // Black Ops is tested first, so its advice to start the game from Kelvori is kept whether or
    // not its engine counts as in-app.
    case 'done':
      return {
        mark: 'check',
        tone: 'success',
        title: t('Mod installed'),
        detail: isBlackOps(game)
          ? t(
              'v{version} is installed. Click Done, then use the {launchButton} button in Kelvori and keep the app open while you play.',
              { version, launchButton: launchButtonOf(t, game) },
            )
          : isInApp(game)
            ? t('v{version} is installed. Click Done to wrap up.', { version })
            : t('v{version} is in your game folder. Click Done to wrap up.', { version }),
      };
    // The installed version may be unknown. With 1.2.0 installed and 1.3.0 in the catalogue the
    // title ends in "v1.2.0 → v1.3.0"; with null it names only v1.3.0.
    case 'update':
      return {
        mark: 'up',
        title: installedVersion
          ? t('Update available: v{from} → v{to}', { from: installedVersion, to: version })
          : t('Update available: v{version}', { version }),
        detail: t('Re-install to pick up the latest fixes and command additions.'),
      };
    case 'idle':
      return {
        mark: 'package',
        title: t('Ready to install'),
        detail: t("We'll download v{version} and install it for you.", { version }),
      };
  }
}

function Lede({ game }: { game: CatalogGame }) {
  const t = useT();
  // The sentence is translated in two halves, because the bold game name and the version stand
  // between them. A change to one half must still read on from the other: "We'll download", then
  // the name and "v1.3.0", then "and copy it into your game folder".
  const [before, after] = isBlackOps(game)
    ? [
        t("Close Black Ops III first. We'll download"),
        t(
          "and install it into the game's dedicated mods folder. Intended for offline or private Zombies sessions.",
        ),
      ]
    : [
        t("We'll download"),
        isInApp(game)
          ? t('and install it in Kelvori. This usually takes 5–15 seconds depending on your connection.')
          : t(
              'and copy it into your game folder. This usually takes 5–15 seconds depending on your connection.',
            ),
      ];
  return (
    <>
      {before} <b>{game.name}</b> {`v${game.modVersion ?? '?'}`} {after}
    </>
  );
}

function Notices({ game }: { game: CatalogGame }) {
  const t = useT();
  const loadsUnsignedDlls = engineUsesUnsignedLoader(game.engine);
  // Hooks must run on every render, so this one is called for all engines and told through its
  // argument whether the answer matters.
  const { data: smartAppControl } = useSmartAppControl(loadsUnsignedDlls);
  // The engine is tested again here, so a state of "on" can't raise the warning for an engine
  // whose loader isn't marked as unsigned. The early return means this warning and the Black Ops
  // notices are never shown together.
  if (loadsUnsignedDlls && smartAppControl?.state === 'on')
    return (
      <InstallNotice kind="warning" title={t('Windows Smart App Control is on')}>
        {t(
          "It can stop this mod from starting. If {game} opens without the mod working, the game's page will show you how to fix it.",
          { game: game.name },
        )}
      </InstallNotice>
    );
  if (!isBlackOps(game)) return null;
  return (
    <>
      <InstallNotice kind="info" title={t('Steam only')}>
        {t('Only the Steam version of Black Ops III is supported.')}
      </InstallNotice>
      <InstallNotice kind="launch" title={t('Launch through Kelvori')}>
        {t(
          'After setup, you must launch Black Ops III through Kelvori using the {launchButton} button. Keep Kelvori open while you play.',
          { launchButton: launchButtonOf(t, game) },
        )}
      </InstallNotice>
      <InstallNotice kind="warning" title={t('Possible mod conflicts')}>
        {t(
          'Connection issues can have several causes. We recommend avoiding third-party mods from Steam Workshop or other sources, as they can conflict with the Kelvori mod.',
        )}
      </InstallNotice>
    </>
  );
}

interface Props {
  game: CatalogGame;
  status: GameSetupState | undefined;
  state: ModCardState;
  install: Install;
  /** Keeps the button beside "Mod installed". */
  offersReinstall: boolean;
}

/**
 * The state and the install are separate props: the first picks the card and label, while the
 * second supplies the error line, the running flag and the start action.
 */
export function Step3InstallMod({ game, status, state, install, offersReinstall }: Props) {
  const t = useT();
  // The Record type demands a label for each card state. Null means no button, which happens only
  // when the mod is done and no reinstall is offered.
  const labels: Record<ModCardState, string | null> = {
    installing: t('Installing…'),
    update: t('Update mod'),
    error: t('Try again'),
    idle: t('Install'),
    done: offersReinstall ? t('Reinstall mod') : null,
  };
  // The controls are passed as children, so they stay in view while the lede and notices scroll.
  // They also stay mounted from state to state with only their props changing, which the card
  // needs as a live region.
  return (
    <Step
      icon="package"
      title={t('Install the mod')}
      lede={<Lede game={game} />}
      details={<Notices game={game} />}
    >
      <InstallControls
        card={state === 'error' ? failedCard(t, install) : cardOf(t, state, game, status?.modVersion ?? null)}
        install={install}
        label={labels[state]}
        look={state === 'done' ? 'secondary' : 'primary'}
      />
    </Step>
  );
}
