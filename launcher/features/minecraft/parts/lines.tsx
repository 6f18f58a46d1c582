import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { reveal } from '#launcher/kit/reveal.ts';
import { useT } from '#launcher/kit/text.ts';
import styles from './parts.module.css';

const MINECRAFT_EULA_URL = 'https://www.minecraft.net/eula';

export const Path = ({ children }: { children: string }) => (
  <code className={styles.path} title={children}>
    {children}
  </code>
);

export const Hint = ({ children }: { children: ReactNode }) => <p className={styles.hint}>{children}</p>;

export const NoticeLine = ({ text, path }: { text: string; path?: string | null }) => (
  <div ref={reveal} className={styles.notice} role="status">
    <PopIcon name="check" />
    <div>
      {text}
      {path && <Path>{path}</Path>}
    </div>
  </div>
);

export function EulaLink() {
  const t = useT();
  return (
    <a className={styles.link} href={MINECRAFT_EULA_URL} target="_blank" rel="noreferrer">
      {t('Minecraft End User License Agreement')}
    </a>
  );
}

interface LookupProps {
  query: { error: Error | null; refetch: () => unknown };
  /** Shown until it has failed. */
  children: ReactNode;
}

/** Stands in for what a look-up hasn't answered. */
export function Lookup({ query: { error, refetch }, children }: LookupProps) {
  const t = useT();
  if (!error) return children;
  const action = (
    <div>
      <Button size="small" onClick={() => void refetch()}>
        {t('Try again')}
      </Button>
    </div>
  );
  return <FormNote icon="alert" title={error.message} action={action} />;
}
