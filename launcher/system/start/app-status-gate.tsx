import { useQuery, useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Activity, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import { authOpts } from '#launcher/data/account.ts';
import type { LiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { isLiveOn, useLiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { appStatusOpts, systemOpts, useAppStatus } from '#launcher/data/system.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { useRestart } from '#launcher/features/updates/use-restart.tsx';
import { hasOpenLayer, onLayersChanged } from '#launcher/kit/layers/stack.ts';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import type { AppStatus } from '#shared/app/content.ts';
import { QuietMaintenanceScreen } from '../screens/maintenance-screen.tsx';
import { QuietUpdateRequiredScreen } from '../screens/update-required-screen.tsx';
import type { GateKind } from './gate-kind.ts';
import { gateKind, toDate } from './gate-kind.ts';
import { useGateUpdateState } from './use-gate-update-state.ts';

const hasUnsentText = () => drafts.anyUnsent() !== undefined;

/** A restart would end the stream, or lose what is being written. */
function useIsBusy(live: LiveSnapshot): boolean {
  const hasDialog = useSyncExternalStore(onLayersChanged, hasOpenLayer);
  const hasText = useSyncExternalStore(drafts.subscribe, hasUnsentText);
  // Signed out, nobody gets to what they wrote.
  const { data: account } = useQuery({ ...authOpts.me, enabled: false });
  return isLiveOn(live) || hasDialog || (hasText && Boolean(account));
}

/** What stands before everything else, if anything does. */
function useGate(status: AppStatus | undefined, live: LiveSnapshot): GateKind | null {
  const { data: build } = useQuery(systemOpts.appVersion);
  const isBusy = useIsBusy(live);
  const [last, setLast] = useState<GateKind | null>(null);
  const kind = gateKind(status, build);
  // From the update only a restart leads on, so it doesn't come in the middle of something.
  const due = kind === 'update-required' && kind !== last && isBusy ? null : kind;
  // Dialogs behind a gate are closed until the application is back, so it comes back between two gates.
  const gate = last && last !== due ? null : due;
  useLayoutEffect(() => setLast(gate), [gate]);
  return gate;
}

/**
 * Keeps everybody out during maintenance, and builds that the service no longer takes. The application behind it rests
 * and keeps what is being typed.
 */
export function AppStatusGate({ children }: { children: (isClosed: boolean) => ReactNode }) {
  const { data: status } = useAppStatus();
  const live = useLiveSnapshot();
  const gate = useGate(status, live);
  return (
    <>
      <Activity mode={gate ? 'hidden' : 'visible'}>{children(gate !== null)}</Activity>
      {gate === 'maintenance' && status && <MaintenanceGate maintenance={status.maintenance} live={live} />}
      {gate === 'update-required' && <UpdateRequiredGate />}
    </>
  );
}

function MaintenanceGate({ maintenance, live }: Pick<AppStatus, 'maintenance'> & { live: LiveSnapshot }) {
  const queryClient = useQueryClient();
  useMarkRoot('ql-chrome');
  const until = toDate(maintenance.until);
  async function isOver(): Promise<boolean> {
    const status = await queryClient.fetchQuery({ ...appStatusOpts, staleTime: 0 });
    return !status.maintenance.active;
  }
  return (
    <QuietMaintenanceScreen
      startedAt={toDate(maintenance.startedAt)}
      until={until && until.getTime() > Date.now() ? until : null}
      message={maintenance.message}
      live={live}
      probe={isOver}
      // The gate opens with the fresh status.
      onRecovered={() => {}}
    />
  );
}

function UpdateRequiredGate() {
  const { update, lastPercent } = useGateUpdateState();
  const { restart, question } = useRestart(false);
  // In a window that is in use, the next Enter was meant for something else.
  const [takesEnter] = useState(() => !navigator.userActivation?.hasBeenActive);
  useMarkRoot('ql-chrome');
  return (
    <>
      <QuietUpdateRequiredScreen
        update={update}
        lastPercent={lastPercent}
        takesEnter={takesEnter}
        onRestart={restart}
      />
      {question}
    </>
  );
}
