import type { ReactNode } from 'react';
import { useRef } from 'react';
import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import { useDismiss } from '#launcher/kit/layers/use-dismiss.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { QuietTab } from '../../shell/page-row.ts';
import type { AccountButtonModel } from '../account/account-button.tsx';
import { AccountButton } from '../account/account-button.tsx';
import type { DockActions, DockModel } from '../dock/stream-dock.tsx';
import { StreamDock } from '../dock/stream-dock.tsx';
import type { ChromeUpdateView } from '../notices/update-view.ts';
import { CapsuleGhosts } from './capsule-ghosts.tsx';
import type { CapsuleActions, CapsuleModel } from './capsule-kind.ts';
import { fitClasses } from './fit-order.ts';
import { LiveCapsule } from './live-capsule.tsx';
import styles from './top-bar.module.css';
import { UpdateChip } from './update-chip.tsx';
import { useBarFit } from './use-bar-fit.ts';

const TABS: readonly { kind: QuietTab; label: TextKey }[] = [
  { kind: 'dashboard', label: textKey('Play') },
  { kind: 'library', label: textKey('Library') },
  { kind: 'soundboard', label: textKey('Darade & Vodire') },
  { kind: 'overlays', label: textKey('Overlays') },
  { kind: 'tts', label: textKey('TTS') },
];

interface Props {
  activeTab: QuietTab | null;
  version: string | null;
  onTab: (tab: QuietTab) => void;
  capsule: CapsuleModel;
  capsuleActions: CapsuleActions;
  dock: DockModel;
  dockActions: DockActions;
  switchMenu: ReactNode;
  onCloseSwitch: () => void;
  chip: ChromeUpdateView | null;
  onChip: () => void;
  account: Omit<AccountButtonModel, 'ring'>;
  onToggleAccount: (button: HTMLElement) => void;
}

/** The window's first row, which is also its title bar. It never wraps: it gives up one thing after another. */
export function TopBarView(props: Props) {
  const { activeTab, version, onTab, capsule, dock, chip } = props;
  const t = useT();
  const bar = useRef<HTMLElement>(null);
  const wrap = useRef<HTMLDivElement>(null);
  useDismiss(dock.switchOpen, wrap, props.onCloseSwitch, () =>
    wrap.current?.querySelector('button')?.focus(),
  );

  const streaming = capsule.kind === 'live' || capsule.kind === 'reconnecting';
  const contentKey = [
    version,
    dock.platform,
    dock.handle,
    dock.game?.name,
    capsule.giftUnit,
    chip && `${chip.kind}:${capsule.kind}`,
  ].join('|');
  const fit = useBarFit(bar, contentKey, t, { present: chip !== null, streaming });

  return (
    <header ref={bar} className={cx(styles.bar, ...fitClasses(fit))}>
      <button
        type="button"
        className={styles.brand}
        aria-label={`Kelvori ${version ?? ''}`.trim()}
        onClick={singlePress(() => onTab('dashboard'))}
      >
        <QsMark />
        <span>
          <b>Kelvori</b> <small>{version}</small>
        </span>
      </button>
      <nav className={styles.tabs} aria-label={t('Main')}>
        {TABS.map(({ kind, label }) => (
          <button
            key={kind}
            type="button"
            aria-current={kind === activeTab ? 'page' : undefined}
            onClick={singlePress(() => onTab(kind))}
          >
            {t(label)}
          </button>
        ))}
      </nav>
      <span className={styles.spacer} data-bar-spacer />
      <div className={styles.cluster} data-bar-cluster>
        <LiveCapsule model={capsule} actions={props.capsuleActions} />
        <CapsuleGhosts platform={capsule.platform} handle={capsule.handle} giftUnit={capsule.giftUnit} />
        <StreamDock model={dock} actions={props.dockActions} switchMenu={props.switchMenu} wrapRef={wrap} />
        {chip && <UpdateChip update={chip} onPress={props.onChip} />}
        <AccountButton
          model={{ ...props.account, ring: chip !== null && fit.chip === 21 }}
          onToggle={props.onToggleAccount}
        />
      </div>
    </header>
  );
}
