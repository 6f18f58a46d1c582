import type { ReactNode } from 'react';
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { commaList } from '#launcher/kit/format.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './injection-fix.module.css';
import type { InjectionFixProps } from './props.ts';

const NAMED_FILES = 3;
const COPIED_MS = 1500;

const FixStep = ({ title, children }: { title: string; children: ReactNode }) => (
  <li>
    <div className={styles.stack}>
      <h3>{title}</h3>
      {children}
    </div>
  </li>
);

function OpenSecurity({ onClick }: { onClick: () => void }) {
  const t = useT();
  return (
    <Button look="primary" size="small" onClick={onClick}>
      {t('Open Windows Security')}
      <PopIcon name="ext" />
    </Button>
  );
}

function Launch({ game, disabled, onClick }: { game: string; disabled?: boolean; onClick: () => void }) {
  const t = useT();
  return (
    <Button size="small" icon={<PopIcon name="play" />} disabled={disabled} onClick={onClick}>
      {t('Launch {game}', { game })}
    </Button>
  );
}

function InstallPath({ path }: { path: string }) {
  const t = useT();
  const { status, copy } = useCopyStatus(COPIED_MS);
  const isCopied = status === 'copied';
  return (
    <div className={styles.path}>
      <code className="ellipsis" title={path}>
        {path}
      </code>
      <Button
        size="small"
        icon={<PopIcon name={isCopied ? 'check' : 'copy'} />}
        onClick={() => void copy(path)}
      >
        {isCopied ? t('Copied!') : t('Copy path')}
      </Button>
    </div>
  );
}

export function RepairBlock({ verdict, gameName, gameRunning, repairing, onRepair }: InjectionFixProps) {
  const t = useT();
  const isOneOfSteps = verdict === 'blocked';
  return (
    <div className={styles.stack}>
      {gameRunning && (
        <ErrorLine tone="warning">{t('Close {game} first, then Repair.', { game: gameName })}</ErrorLine>
      )}
      <Button
        look={isOneOfSteps ? 'secondary' : 'primary'}
        size={isOneOfSteps ? 'small' : 'normal'}
        busy={repairing}
        disabled={repairing || gameRunning}
        onClick={onRepair}
      >
        {repairing ? t('Repairing…') : t('Repair the mod')}
      </Button>
    </div>
  );
}

export function BlockedSteps(props: InjectionFixProps) {
  const t = useT();
  return (
    <ol className={styles.steps}>
      <FixStep title={t('Allow the mod through your security software')}>
        <p>
          {t(
            'In Windows Security, open Virus & threat protection → Manage settings → Exclusions, and add this folder.',
          )}
        </p>
        {props.installPath && <InstallPath path={props.installPath} />}
        <OpenSecurity onClick={props.onOpenAntivirus} />
      </FixStep>
      <FixStep title={t('Repair the mod')}>
        <RepairBlock {...props} />
      </FixStep>
      <FixStep title={t('Launch and check')}>
        <Launch game={props.gameName} onClick={props.onLaunch} />
      </FixStep>
    </ol>
  );
}

export function SmartAppControlSteps(props: InjectionFixProps) {
  const t = useT();
  const files = commaList(props.blockedFiles.slice(0, NAMED_FILES));
  return (
    <ol className={styles.steps}>
      <FixStep title={t('Turn off Smart App Control')}>
        <p>
          {t(
            "Smart App Control blocks game mods because Windows doesn't recognise their files. In Windows Security, open App & browser control → Smart App Control settings, and choose Off.",
          )}
        </p>
        <ErrorLine tone="warning">
          {t(
            "It's your choice: on some versions of Windows it can't be turned back on without reinstalling Windows. Microsoft Defender keeps protecting your PC either way.",
          )}
        </ErrorLine>
        {files && <p className={styles.hint}>{t('Blocked by Windows: {files}', { files })}</p>}
        <OpenSecurity onClick={props.onOpenSmartAppControl} />
      </FixStep>
      <FixStep title={t('Restart {game}', { game: props.gameName })}>
        <p>{t("Close the game, then launch it again. Your mod doesn't need reinstalling.")}</p>
        <Launch game={props.gameName} disabled={props.gameRunning} onClick={props.onLaunch} />
      </FixStep>
    </ol>
  );
}
