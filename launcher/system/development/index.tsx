import type { ComponentType } from 'react';
import { lazy, Suspense, useSyncExternalStore } from 'react';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import { Tabs } from '#launcher/kit/tabs.tsx';
import styles from './showcase.module.css';

/** Each file in `sections/` is a tab, and `#kit/<file name>` opens it. */
const SECTIONS = new Map(
  Object.entries(import.meta.glob<{ default: ComponentType }>('./sections/*.tsx')).map(([path, load]) => [
    path.slice('./sections/'.length, -'.tsx'.length),
    lazy(load),
  ]),
);
const TABS = [...SECTIONS.keys()].map((id) => ({ id, label: id.replaceAll('-', ' ') }));

function watchHash(listener: () => void): () => void {
  window.addEventListener('hashchange', listener);
  return () => window.removeEventListener('hashchange', listener);
}

function openSection(id: string): void {
  location.hash = `kit/${id}`;
}

/** The kit's page, for developers. Its texts are samples, so nothing here is translated. */
export function Showcase() {
  useMarkRoot('quiet-launcher');
  const active = useSyncExternalStore(watchHash, () => location.hash.split('/')[1] ?? 'basics');
  const Section = SECTIONS.get(active);
  return (
    <main className={styles.frame}>
      <Tabs label="Sections" tabs={TABS} active={active} onChange={openSection}>
        <Suspense>{Section && <Section />}</Suspense>
      </Tabs>
    </main>
  );
}
