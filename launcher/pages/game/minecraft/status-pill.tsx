import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McServerState } from '#shared/minecraft/server.ts';

const TONES = { stopped: 'off', starting: 'warn', running: 'ok', stopping: 'warn', error: 'bad' } as const;

export function StatusPill({ status }: Pick<McServerState, 'status'>) {
  const t = useT();
  const words = {
    stopped: t('stopped'),
    starting: t('starting'),
    running: t('running'),
    stopping: t('stopping'),
    error: t('error'),
  };
  return <Pill tone={TONES[status]}>{words[status]}</Pill>;
}
