/*
 * Lays out the editor's fields under a "Design" tab and, where it has a label, a second one. The
 * caller holds the active tab and picks the `children` that match it.
 */
import type { ReactNode } from 'react';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './editor.module.css';

export type EditorTab = 'design' | 'settings';

interface Props {
  /** The label of the tab beside "Design", where there is one. */
  settingsLabel: ReactNode;
  tab: EditorTab;
  onTab: (tab: EditorTab) => void;
  children: ReactNode;
}

/**
 * The box around the fields has the tab as its key, so a switch mounts it afresh and no state
 * inside the fields passes from one tab to the other.
 */
export function SettingsColumn({ settingsLabel, tab, onTab, children }: Props) {
  const t = useT();
  const design = (
    <>
      <OvlIcon name="wand" size={16} />
      {t('Design')}
    </>
  );
  return (
    <div className={styles.column}>
      <Tabs<EditorTab>
        label={t('Settings')}
        tabs={[
          { id: 'design', label: design },
          ...(settingsLabel ? [{ id: 'settings', label: settingsLabel } as const] : []),
        ]}
        active={tab}
        onChange={onTab}
      >
        <div key={tab} className={styles.fields}>
          {children}
        </div>
      </Tabs>
    </div>
  );
}
