/*
 * Shows the menu of actions on an installed mod, from opening its folder to uninstalling it. The
 * menu keeps no state: what is allowed and what each item does comes from the strip controller.
 * Each item closes the menu and then runs its action.
 */
import type { StatusStripController } from '#launcher/features/mod-setup/use-status-strip-controller.tsx';
import { QgMenuHead, QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useT } from '#launcher/kit/text.ts';

interface Props {
  anchor: HTMLElement;
  name: string;
  strip: StatusStripController;
  onClose: () => void;
}

/** The actions on an installed mod. */
export function ManageMenu({ anchor, name, strip, onClose }: Props) {
  const t = useT();
  // Opening the folder, reinstalling and the clean repair are disabled without an `installPath`.
  // The setup wizard and the uninstall don't depend on it.
  const { state, installPath, openWizard, openCleanRepair, openUninstall } = strip;
  // Wraps an action into a click handler. The menu is told to close before the action starts, so a
  // dialog that the action opens comes after it. The action is called without arguments and so
  // doesn't receive the click event.
  const first = (act: () => void) => () => {
    onClose();
    act();
  };
  // The version is read only in the 'ready' state; in the others the head just says "Mod". The two
  // calls of `openWizard` differ in where they start: 3 for a reinstall, 1 for the whole setup.
  return (
    <QgPopover anchor={anchor} onClose={onClose} align="right" label={t('Manage {name} mod', { name })}>
      <QgMenuHead>
        {state.kind === 'ready' ? t('Mod v{version}', { version: state.modVersion }) : t('Mod')}
      </QgMenuHead>
      <QgMenuItem
        icon="folder"
        disabled={!installPath || strip.openFolderPending}
        onClick={first(strip.openFolder)}
      >
        {t('Open game folder')}
      </QgMenuItem>
      {strip.canChangeFolder && (
        <QgMenuItem icon="pin" disabled={strip.changeFolderPending} onClick={first(strip.changeFolder)}>
          {t('Change game folder')}
        </QgMenuItem>
      )}
      <QgMenuItem icon="restart" disabled={!installPath} onClick={first(() => openWizard(3))}>
        {t('Reinstall mod')}
      </QgMenuItem>
      {strip.canDeepClean && (
        <QgMenuItem icon="broom" disabled={!installPath} onClick={first(openCleanRepair)}>
          {t('Clean & repair mod')}
        </QgMenuItem>
      )}
      <QgMenuItem icon="wand" onClick={first(() => openWizard(1))}>
        {t('Run setup wizard')}
      </QgMenuItem>

      <QgMenuRule />
      <QgMenuItem icon="trash" danger note={t('Saves are safe')} onClick={first(openUninstall)}>
        {t('Uninstall mod')}
      </QgMenuItem>
    </QgPopover>
  );
}
