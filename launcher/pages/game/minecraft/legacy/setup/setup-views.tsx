/*
 * Draws the panels of the older server dialog for the views that come before the ready one:
 * choosing a server, downloading, accepting the EULA and installing the plugin. The panels hold
 * almost no state; they read the object returned by useLegacySetup and call its actions, which run
 * the work and then pick the next view. Two buttons bypass the actions and set the view directly:
 * Back on the EULA panel and Skip for Now on the plugin panel.
 */
import { useState } from 'react';
import { useMcDetectJava } from '#launcher/data/minecraft.ts';
import { DEFAULT_RAM_GB } from '#launcher/features/minecraft/memory.ts';
import { EulaLink, Hint, Path } from '#launcher/features/minecraft/parts/lines.tsx';
import parts from '#launcher/features/minecraft/parts/parts.module.css';
import { useSavedNumber } from '#launcher/features/minecraft/use-saved-number.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from '../legacy.module.css';
import { ChoiceCard, Fact, JavaBox, RAM_LIMIT, Subtitle, Waiting } from '../parts.tsx';
import type { LegacySetup } from './use-legacy-setup.ts';

export interface ViewProps {
  setup: LegacySetup;
}

/**
 * The remaining props are spread last onto the Range, so a caller's label or disabled flag wins
 * over anything from RAM_LIMIT or the saved number.
 */
export function RamSlider({ setup, ...range }: ViewProps & { label?: string; disabled?: boolean }) {
  const t = useT();
  // Until the server state has loaded there is no config, so the slider starts from
  // DEFAULT_RAM_GB. A change is saved as a patch holding ramGb alone, and the text under the
  // slider reads ram.value, not the config.
  const ram = useSavedNumber(setup.config?.ramGb ?? DEFAULT_RAM_GB, (ramGb) => setup.save({ ramGb }));
  return (
    <Range {...RAM_LIMIT} {...ram} {...range}>
      {t('{gb} GB', { gb: ram.value })}
    </Range>
  );
}

/**
 * Neither card changes the view itself. The handlers do that once they know the outcome, so
 * closing the folder picker without a choice leaves this panel in place.
 */
export function ChooseView({ setup }: ViewProps) {
  const t = useT();
  return (
    <>
      <p>
        {t(
          'Set up a Minecraft server to connect with {name}. You can create a new Paper server or use an existing one.',
          { name: setup.game.name },
        )}
      </p>
      <div className={styles.cards}>
        <ChoiceCard icon="plus" title={t('Setup New Server')} onClick={setup.handleSetupNew}>
          {t('Downloads Paper 1.21 and sets up a new server')}
        </ChoiceCard>
        <ChoiceCard icon="folder" title={t('Browse for Server')} onClick={setup.handleBrowseExisting}>
          {t('Select an existing server JAR file')}
        </ChoiceCard>
      </div>
    </>
  );
}

/**
 * Takes no setup and offers no buttons: setUpNew moves on to the EULA view when the download ends,
 * and handleSetupNew goes back to the choice when it fails.
 */
export function DownloadingView() {
  const t = useT();
  return (
    <div className={styles.box}>
      <Waiting>{t('Downloading Paper 1.21 server...')}</Waiting>
      <Hint>{t('This may take a moment.')}</Hint>
    </div>
  );
}

export function EulaView({ setup }: ViewProps) {
  const t = useT();
  // Java counts as missing while detection has not answered. The accept button passes wantsJava &&
  // !java?.installed, so a ticked box with no answer yet gives true and installs Java, while a
  // ticked box with Java already found gives false and goes straight to the EULA.
  const { data: java } = useMcDetectJava();
  // The tick is local to this panel and is lost when the view changes. It has no effect until I
  // Accept is pressed.
  const [wantsJava, setWantsJava] = useState(false);
  const { installingJava } = setup;
  return (
    <>
      <Subtitle>{t('Minecraft EULA')}</Subtitle>
      <div>
        <p>
          {t('To run a Minecraft server, you must agree to the')} <EulaLink />.
        </p>
        <Hint>{t('By clicking "I Accept", you agree to the Minecraft EULA.')}</Hint>
      </div>
      <Field label={t('Server RAM')} hint={t('Amount of RAM allocated to the server. Default is 4 GB.')}>
        <RamSlider setup={setup} />
      </Field>
      <JavaBox showsPath>
        <Checkbox on={wantsJava} disabled={installingJava} onChange={setWantsJava}>
          {t('Install Java (Liberica JDK 21)')}
        </Checkbox>
        <Hint>
          {t('Java 21+ is required to run the server. This will download and install Liberica JDK 21 LTS.')}
        </Hint>
      </JavaBox>
      <div className={cx(parts.buttons, parts.end)}>
        <Button look="quiet" disabled={installingJava} onClick={() => setup.setView('choose')}>
          {t('Back')}
        </Button>
        <Button
          look="primary"
          busy={installingJava}
          disabled={installingJava}
          onClick={() => setup.handleAcceptEula(wantsJava && !java?.installed)}
        >
          {installingJava ? t('Installing Java...') : t('I Accept')}
        </Button>
      </div>
    </>
  );
}

/**
 * Skipping goes to the ready view without touching the config, so pluginInstalled stays false and
 * viewOf would pick this panel again the next time it is asked.
 */
export function InstallPluginView({ setup }: ViewProps) {
  const t = useT();
  const { game, config } = setup;
  // Null means that no exchange is running. Any other value, for a reinstall as much as an
  // install, makes the button busy. The button is also disabled without a modFileUrl, since there
  // is then no plugin to install.
  const isInstalling = setup.exchanging !== null;
  return (
    <>
      <Subtitle>{t('Install Plugin')}</Subtitle>
      <p>
        {t('The {name} plugin connects your Minecraft server to the desktop app.', { name: game.name })}{' '}
        {!game.modFileUrl && t('No plugin has been uploaded for this game yet.')}
      </p>
      {config && (
        <dl className={styles.facts}>
          <Fact label={t('Server:')}>
            <Path>{config.serverDir}</Path>
          </Fact>
        </dl>
      )}
      <div className={cx(parts.buttons, parts.end)}>
        <Button look="quiet" onClick={() => setup.setView('ready')}>
          {t('Skip for Now')}
        </Button>
        <Button
          look="primary"
          busy={isInstalling}
          disabled={isInstalling || !game.modFileUrl}
          onClick={() => setup.exchangePlugin('install')}
        >
          {isInstalling ? t('Installing...') : t('Install Plugin')}
        </Button>
      </div>
    </>
  );
}
