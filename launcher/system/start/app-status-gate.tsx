import { useQuery, useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Activity } from 'react';
import { appStatusOpts, systemOpts, useAppStatus, useInstallUpdate } from '#launcher/data/system.ts';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import type { AppStatus } from '#shared/app/content.ts';
import { QuietMaintenanceScreen } from '../screens/maintenance-screen.tsx';
import { QuietUpdateRequiredScreen } from '../screens/update-required-screen.tsx';
import { gateKind, toDate } from './gate-kind.ts';
import { useGateUpdateState } from './use-gate-update-state.ts';

/** What stands before everything else, if anything does. */
function useAppStatusGate(enabled: boolean): ReactNode {
  const { data: status } = useAppStatus(enabled);
  const { data: build } = useQuery(systemOpts.appVersion);
  const kind = gateKind(status, build);
  if (kind === 'maintenance' && status) return <MaintenanceGate status={status} />;
  return kind && <UpdateRequiredGate />;
}

/**
 * Keeps everybody out during maintenance, and builds that the service no longer takes. The application behind it rests
 * and keeps what is being typed.
 */
export function AppStatusGate({ children }: { children: (isClosed: boolean) => ReactNode }) {
  const gate = useAppStatusGate(true);
  return (
    <>
      <Activity mode={gate ? 'hidden' : 'visible'}>{children(Boolean(gate))}</Activity>
      {gate}
    </>
  );
}

function MaintenanceGate({ status: { maintenance } }: { status: AppStatus }) {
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
      probe={isOver}
      // The gate opens with the fresh status.
      onRecovered={() => {}}
    />
  );
}

function UpdateRequiredGate() {
  const { update, lastPercent } = useGateUpdateState();
  const install = useInstallUpdate();
  useMarkRoot('ql-chrome');
  return (
    <QuietUpdateRequiredScreen update={update} lastPercent={lastPercent} onRestart={() => install.mutate()} />
  );
}
