/*
 * Lists the facts of a configured server and lets some be changed in place: the plugin, the memory
 * and the player slots. ServerFacts reads status from the setup state and the rest from the
 * config, and saves through the setup object. PluginButtons runs plugin exchanges through the same
 * object, so a running exchange blocks its buttons here as well as Start in the ready view.
 */
import {
  isMcPluginUpdateAvailable,
  isServerUp,
  MC_SERVER_ADDRESS,
} from '#launcher/features/minecraft/minecraft-server.ts';
import { Path } from '#launcher/features/minecraft/parts/lines.tsx';
import { useCopyAddress } from '#launcher/features/minecraft/use-copy-address.ts';
import type { ExchangeKind } from '#launcher/features/minecraft/use-plugin-exchange.ts';
import { useSavedNumber } from '#launcher/features/minecraft/use-saved-number.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McServerConfig } from '#shared/minecraft/server.ts';
import { CopyMark } from '../../readiness/step-parts.tsx';
import { StatusPill } from '../../status-pill.tsx';
import styles from '../legacy.module.css';
import { Fact, PluginPill, SLOTS_LIMIT } from '../parts.tsx';
import type { ViewProps } from './setup-views.tsx';
import { RamSlider } from './setup-views.tsx';

/**
 * The config comes as its own prop because setup.config may be missing; the ready view checks it
 * before rendering the facts.
 */
type Props = ViewProps & { config: McServerConfig };

/**
 * Offers Install alone when there is no plugin. Otherwise Reinstall is there, with an update
 * button in front when a newer version is available.
 */
function PluginButtons({ setup: { game, exchanging, exchangePlugin }, config }: Props) {
  const t = useT();
  // Builds the shared button props for one kind of exchange. During a 'reinstall' each button is
  // disabled, but only Reinstall looks busy.
  const doing = (kind: ExchangeKind) =>
    ({
      size: 'small',
      busy: exchanging === kind,
      disabled: exchanging !== null,
      onClick: () => exchangePlugin(kind),
    }) as const;
  // Installing and updating are both the 'install' kind, so either label shows as busy during that
  // exchange.
  if (!config.pluginInstalled) return <Button {...doing('install')}>{t('Install')}</Button>;
  return (
    <>
      {isMcPluginUpdateAvailable(game, config) && (
        <Button {...doing('install')}>{t('Update to v{version}', { version: game.modVersion ?? '' })}</Button>
      )}
      <Button
        {...doing('reinstall')}
        title={t('Delete the installed plugin files and re-extract a fresh copy')}
      >
        {t('Reinstall')}
      </Button>
    </>
  );
}

/**
 * Plugin buttons appear only when the game has a modFileUrl, and the address only once the status
 * is 'running'. A config without a Java path is shown as the system default.
 */
export function ServerFacts({ setup, config }: Props) {
  const t = useT();
  const { copied, copy } = useCopyAddress();
  // Starts from the saved player limit and stores a new one as { maxPlayers }. The result is
  // spread into Range, after the limits of 2 to 50.
  const slots = useSavedNumber(config.maxPlayers, (maxPlayers) => setup.save({ maxPlayers }));
  // No state yet is shown as 'stopped', so the pill has a status to draw.
  const status = setup.state?.status ?? 'stopped';
  // Locks the memory and slots sliders while the server is up.
  const isUp = isServerUp(setup.state);
  return (
    <dl className={styles.facts}>
      <Fact label={t('Server')}>
        <Path>{config.serverDir}</Path>
      </Fact>
      <Fact label={t('JAR')}>
        <Path>{config.serverJar}</Path>
      </Fact>
      <Fact label={t('Plugin')}>
        <PluginPill config={config} missing={t('Not installed')} />
        {setup.game.modFileUrl && <PluginButtons setup={setup} config={config} />}
      </Fact>
      <Fact label="Java">{config.javaPath ? <Path>{config.javaPath}</Path> : t('System default')}</Fact>
      <Fact label={t('Status')}>
        <StatusPill status={status} />
      </Fact>
      {status === 'running' && (
        <Fact label={t('Server IP')}>
          <Path>{MC_SERVER_ADDRESS}</Path>
          <IconButton look="ghost" size="small" label={t('Copy server IP')} onClick={copy}>
            <CopyMark copied={copied} />
          </IconButton>
        </Fact>
      )}
      <Fact label={t('RAM')}>
        <RamSlider setup={setup} label={t('RAM')} disabled={isUp} />
      </Fact>
      <Fact label={t('Slots')}>
        <Range {...SLOTS_LIMIT} {...slots} label={t('Slots')} disabled={isUp}>
          {slots.value}
        </Range>
      </Fact>
    </dl>
  );
}
