import type { ReactNode } from 'react';
import { useEffect, useEffectEvent } from 'react';
import { reportCaughtError } from '#launcher/data/error-facts.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { ViewShell } from '../view-shell.tsx';

interface Props {
  /** English, for the session log. */
  name: string;
  /** The streamer opened it, and wonders where it is. */
  wasOpened?: boolean;
  /** Closes it. */
  onFailed?: () => void;
  children: ReactNode;
}

/** Something above the page. It waits and fails by itself, and takes nothing else along. */
export const LayerItem = ({ children, ...props }: Props) => (
  <ViewShell skeleton={null} errorFallback={({ error }) => <Failure error={error} {...props} />}>
    {children}
  </ViewShell>
);

function Failure({ error, name, wasOpened, onFailed }: Omit<Props, 'children'> & { error: unknown }) {
  const t = useT();
  const tell = useEffectEvent((caught: unknown) => {
    reportCaughtError(caught, `layer: ${name}`);
    if (wasOpened) notify.error(t('Something went wrong'));
    onFailed?.();
  });
  useEffect(() => tell(error), [error]);
  return null;
}
