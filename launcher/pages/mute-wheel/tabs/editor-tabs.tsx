/*
 * Switches between the four panels of the mute wheel editor and passes the same config to
 * whichever is open. Only the active panel is mounted, so local state in a panel is lost when the
 * streamer changes tabs.
 */
import { useState } from 'react';
import { useActivePlatform } from '#launcher/data/live.ts';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { platformTriggers } from '../mute-wheel-editing.ts';
import { MwDesignTab } from './design-tab.tsx';
import { MwSettingsTab } from './settings-tab.tsx';
import styles from './tabs.module.css';
import { keptTrigger } from './trigger-form.ts';
import { MwTriggersTab } from './triggers-tab.tsx';
import { MwWheelsTab } from './wheels-tab.tsx';

const BODIES = { design: MwDesignTab, wheels: MwWheelsTab, triggers: MwTriggersTab, settings: MwSettingsTab };

export function EditorTabs({ config }: { config: MuteWheelConfig }) {
  const t = useT();
  const platform = useActivePlatform();
  // A kept trigger draft opens the triggers tab first, where MwTriggersTab brings its sheet back.
  // On the design tab it would stay out of sight.
  const [active, setActive] = useState<keyof typeof BODIES>(keptTrigger.current ? 'triggers' : 'design');
  // State instead of a ref: the key on the div makes a new element for each tab, and storing it
  // causes the render that hands it to useScrollCut.
  const [body, setBody] = useState<HTMLElement | null>(null);
  useScrollCut(body);
  const Body = BODIES[active];
  return (
    <section className={styles.editor} aria-label={t('Settings')}>
      <Tabs
        label={t('Mute Wheel')}
        active={active}
        onChange={setActive}
        tabs={[
          { id: 'design', label: t('Design') },
          { id: 'wheels', label: t('Wheels') },
          { id: 'triggers', label: t('Triggers'), count: platformTriggers(config.triggers, platform).length },
          { id: 'settings', label: t('Settings') },
        ]}
      >
        <div key={active} ref={setBody} className={styles.body}>
          <Body config={config} />
        </div>
      </Tabs>
    </section>
  );
}
