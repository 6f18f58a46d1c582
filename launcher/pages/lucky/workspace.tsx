import type { ReactNode } from 'react';
import { useState } from 'react';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import { keptTrigger } from './kept-drafts.ts';
import styles from './lucky.module.css';
import type { SettingsTab } from './settings/settings-panel.tsx';
import { SETTINGS_TABS } from './settings/settings-panel.tsx';

interface Props {
  /** The events then become a tab beside the settings. */
  isNarrow: boolean;
  /** "3/20" */
  count: string | undefined;
  renderEvents: (title: ReactNode) => ReactNode;
  renderSettings: (tab: SettingsTab) => ReactNode;
  /** The preview. */
  children: ReactNode;
}

export function Workspace({ isNarrow, count, renderEvents, renderSettings, children }: Props) {
  const t = useT();
  const [tab, setTab] = useState<SettingsTab>(keptTrigger.current ? 'triggers' : 'style');
  const [pane, setPane] = useState<'events' | 'settings'>(keptTrigger.current ? 'settings' : 'events');
  const showsEvents = isNarrow && pane === 'events';

  const eventsLabel = (
    <>
      {t('Events')} {count && <small title={t('Events in this profile')}>{count}</small>}
    </>
  );
  const settingsTabs = SETTINGS_TABS.map(({ id, label }) => ({ id, label: t(label) }));
  const sideLabel = isNarrow ? `${t('Events')} / ${t('Settings')}` : t('Settings');
  function open(id: SettingsTab | 'events'): void {
    setPane(id === 'events' ? id : 'settings');
    if (id !== 'events') setTab(id);
  }

  const side = (
    <section key="side" className={styles.panel} aria-label={sideLabel}>
      <Tabs
        label={sideLabel}
        tabs={isNarrow ? [{ id: 'events', label: eventsLabel }, ...settingsTabs] : settingsTabs}
        active={showsEvents ? 'events' : tab}
        onChange={open}
      >
        {showsEvents ? renderEvents(null) : renderSettings(tab)}
      </Tabs>
    </section>
  );
  return (
    <div className={styles.workspace} data-narrow={isNarrow || undefined}>
      {isNarrow ? (
        side
      ) : (
        <section className={styles.panel} aria-label={t('Events')}>
          {renderEvents(<h2>{eventsLabel}</h2>)}
        </section>
      )}
      <section className={styles.panel} aria-label={t('Preview')}>
        {children}
      </section>
      {!isNarrow && side}
    </div>
  );
}
