/*
 * Lets the streamer change a server's settings, one row per setting. There is no common save
 * button: the toggle and the memory stepper send their change by themselves, the admin choice is
 * drafted and then saved, and each sends only its own field through onSave. The version row saves
 * nothing; it compares the installed version with the offered one and leaves the update to
 * onMigrate. Rows show what config holds, so a saved change appears once the caller passes a new
 * config.
 */
import { useState } from 'react';
import { useMcSetupPlan } from '#launcher/data/minecraft.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McConfigChange } from '#shared/channels/minecraft.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McServerConfig } from '#shared/minecraft/server.ts';
import { isNewerMinecraft } from '#shared/minecraft/version.ts';
import { MIN_RAM_GB, useMaxRamGb } from '../memory.ts';
import { catalogueServerVersion } from '../minecraft-server.ts';
import { AdminChoice, adminOf, draftOf } from '../parts/admin-choice.tsx';
import parts from '../parts/parts.module.css';
import { useSavedNumber } from '../use-saved-number.ts';
import styles from './control.module.css';
import { SettingRow } from './setting-row.tsx';

interface Props {
  game: CatalogGame;
  config: McServerConfig;
  /** Resolves to whether it was saved. */
  onSave: (change: McConfigChange) => Promise<boolean>;
  /**
   * Starts the move to the offered version; used by the version row only.
   */
  onMigrate: () => void;
}

function AdminRow({ config, onSave }: Pick<Props, 'config' | 'onSave'>) {
  const t = useT();
  // Worked out from config on each render, whereas the draft below takes it only as its first
  // value. Edits therefore never alter the hint.
  const stored = draftOf(config.admin);
  const [draft, setDraft] = useState(stored);
  const [isEditing, setEditing] = useState(false);
  // Empty as long as the draft doesn't make a complete choice. That disables Save, and save()
  // checks it again before sending.
  const admin = adminOf(draft);
  // Describes the stored choice and not the draft, so the row goes on naming the admin in force
  // while another is being picked.
  const current = {
    off: t('Off'),
    username: t('Only {name}', { name: stored.username }),
    'first-join': t('First player to join'),
  }[stored.mode];

  // Closes the editor at once without waiting for the write. The boolean from onSave is dropped
  // here; the hint changes only when config does.
  function save(): void {
    if (admin) void onSave({ admin });
    setEditing(false);
  }

  return (
    <SettingRow label={t('Admin')} hint={current}>
      {isEditing ? (
        <div className={styles.editor}>
          <AdminChoice draft={draft} onChange={setDraft} offersNobody />
          <div className={cx(parts.buttons, parts.end)}>
            <Button look="quiet" size="small" onClick={() => setEditing(false)}>
              {t('Cancel')}
            </Button>
            <Button look="primary" size="small" disabled={!admin} onClick={save}>
              {t('Save')}
            </Button>
          </div>
        </div>
      ) : (
        <Button size="small" onClick={() => setEditing(true)}>
          {t('Change')}
        </Button>
      )}
    </SettingRow>
  );
}

/**
 * The upper limit is the larger of the computer's maximum and the present value. With a maximum of
 * 8 and a saved 12, the stepper's limit is 12, so the saved value stays within its range instead
 * of being forced down.
 */
function MemoryRow({ game, config, onSave }: Omit<Props, 'onMigrate'>) {
  const t = useT();
  const maxRamGb = useMaxRamGb(game);
  const { value, onCommit } = useSavedNumber(config.ramGb, (ramGb) => onSave({ ramGb }));
  return (
    <SettingRow label={t('Memory')} hint={t('Takes effect the next time the server starts')}>
      <div className={styles.stepper}>
        <Stepper
          label={t('Memory')}
          lessLabel={t('Less memory')}
          moreLabel={t('More memory')}
          suffix={t('GB')}
          min={MIN_RAM_GB}
          max={Math.max(maxRamGb, value)}
          commitOnLeave
          value={value}
          onChange={onCommit}
        />
      </div>
    </SettingRow>
  );
}

function VersionRow({ game, config, onMigrate }: Omit<Props, 'onSave'>) {
  const t = useT();
  // A version named by the catalogue goes first; the setup plan's version counts only when there
  // is none.
  const named = catalogueServerVersion(game);
  const { data: plan } = useMcSetupPlan(game.id, !named);
  const version = named ?? plan?.serverVersion ?? '';
  // Two conditions must hold for the check mark: the stack is "v2" and the offered version isn't
  // newer than the installed one. With 1.21.1 installed and 1.21.4 offered, the update button
  // shows. On another stack it shows even when the versions are equal.
  if (config.stack === 'v2' && !isNewerMinecraft(version, config.serverVersion ?? ''))
    return (
      <SettingRow label={t('Version')} hint={t('Latest stable')}>
        <span className={styles.version}>
          {config.serverVersion}
          <PopIcon name="check" />
        </span>
      </SettingRow>
    );
  return (
    <SettingRow label={t('Version')} hint={t('Minecraft {version} is ready', { version })}>
      <Button look="primary" size="small" onClick={onMigrate}>
        {t('Update to {version}', { version })}
      </Button>
    </SettingRow>
  );
}

export function SettingsTab({ game, config, onSave, onMigrate }: Props) {
  const t = useT();
  // One text for both the row and the toggle, so the visible label and the control's own label
  // can't drift apart.
  const autoStart = t('Start when I go live');
  return (
    <>
      <SettingRow label={autoStart} hint={t('Starts this server when you press Go LIVE')}>
        <Toggle
          label={autoStart}
          on={config.autoStartOnLive ?? false}
          onChange={(autoStartOnLive) => void onSave({ autoStartOnLive })}
        />
      </SettingRow>
      <AdminRow config={config} onSave={onSave} />
      <MemoryRow game={game} config={config} onSave={onSave} />
      <VersionRow game={game} config={config} onMigrate={onMigrate} />
    </>
  );
}
