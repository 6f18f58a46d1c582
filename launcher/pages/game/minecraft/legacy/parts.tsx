/*
 * Holds the small building blocks and number limits shared by the older Minecraft dialogs. Most
 * parts only lay out what they are given; JavaBox is the exception, as it runs the Java detection
 * itself and chooses what to show from the result.
 */
import type { ReactNode } from 'react';
import { useMcDetectJava } from '#launcher/data/minecraft.ts';
import { Lookup, Path } from '#launcher/features/minecraft/parts/lines.tsx';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { SheetBadge } from '#launcher/kit/sheet/sheet.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McServerConfig } from '#shared/minecraft/server.ts';
import styles from './legacy.module.css';

export const RAM_LIMIT = { min: 2, max: 16 };
/**
 * Spread straight into a Range, so the keys have to keep the names min and max.
 */
export const SLOTS_LIMIT = { min: 2, max: 50 };
export const DEFAULT_SLOTS = 10;

export const Subtitle = ({ children }: { children: string }) => <h3 className={styles.title}>{children}</h3>;

export const Waiting = ({ children }: { children: string }) => (
  <p className={styles.waiting} role="status">
    <Spinner />
    {children}
  </p>
);

interface CardProps {
  icon: PopIconName;
  title: string;
  children: string;
  disabled?: boolean;
  onClick: () => void;
}

/**
 * What remains of the props, disabled and onClick, goes to the native button. The 'plus' icon
 * alone gets the accent tone.
 */
export const ChoiceCard = ({ icon, title, children, ...button }: CardProps) => (
  <button type="button" {...button}>
    <SheetBadge icon={icon} tone={icon === 'plus' ? 'accent' : 'neutral'} />
    <span>
      <b>{title}</b>
      {children}
    </span>
  </button>
);

export const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
);

/**
 * An installed plugin of unknown version shows as 'v?'; the missing text is used only when none is
 * installed.
 */
export const PluginPill = ({ config, missing }: { config: McServerConfig; missing: string }) =>
  config.pluginInstalled ? (
    <Pill tone="ok">v{config.pluginVersion ?? '?'}</Pill>
  ) : (
    <Pill tone="warn">{missing}</Pill>
  );

/** The Java that was found, or `children` when there is none. */
export function JavaBox({ showsPath, children }: { showsPath?: boolean; children: ReactNode }) {
  const t = useT();
  const detection = useMcDetectJava();
  // Undefined until detection answers. That is why children are tied to installed === false: a
  // plain falsy check would offer them during the lookup as well.
  const { data: java } = detection;
  return (
    <div className={styles.box}>
      <Subtitle>Java</Subtitle>
      {!java && (
        <Lookup query={detection}>
          <Waiting>{t('Checking for Java...')}</Waiting>
        </Lookup>
      )}
      {java?.installed && <p className={styles.ok}>{`${t('Java detected')} (v${java.version})`}</p>}
      {java?.installed && showsPath && java.path && <Path>{java.path}</Path>}
      {java?.installed === false && children}
    </div>
  );
}
