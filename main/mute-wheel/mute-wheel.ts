import { APP_FAILURES } from '#shared/failures/app.ts';
import { isRecord } from '#shared/is-record.ts';
import type { MuteWheelDto } from '#shared/mute-wheel/config.ts';
import { sanitizeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelFrameAnswer } from '#shared/mute-wheel/frame.ts';
import type { MuteWheelUpdateRequest } from '#shared/mute-wheel/request-schema.ts';
import type { ApiResult } from '#shared/result.ts';
import { CodedError, ok } from '#shared/result.ts';
import { createLiveConfigLoader } from '../service/live-config-loader.ts';
import { mayBeStored } from '../service/may-be-stored.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { withMembers } from '../service/with-members.ts';
import type { MuteWheelEngineDeps } from './engine.ts';
import { createMuteWheelEngine } from './engine.ts';

const PATH = '/api/mute-wheel';
const LIVE_FRAME_TIMEOUT_MS = 5000;

interface Dependencies extends Omit<MuteWheelEngineDeps, 'postFrame' | 'onSessionStart'> {
  service: Pick<ServiceClient, 'get' | 'put' | 'post'>;
}

function cleanDto(answer: unknown): MuteWheelDto {
  if (!isRecord(answer) || !isRecord(answer.config))
    throw new CodedError('SERVER_ERROR', APP_FAILURES.incompleteAnswer);
  return {
    enabled: answer.enabled === true,
    exists: answer.exists === true,
    obsUrl: typeof answer.obsUrl === 'string' ? answer.obsUrl : null,
    config: sanitizeMuteWheelConfig(answer.config),
  };
}

/** The wheel's engine, kept in sync with the service's record. */
export function createMuteWheel(deps: Dependencies) {
  const { service, clock, log } = deps;

  const engine = createMuteWheelEngine({
    ...deps,
    async postFrame(frame) {
      const answer = withMembers(
        ['accepted'],
        await service.post<MuteWheelFrameAnswer>(
          `${PATH}/live`,
          { frame },
          { timeoutMs: LIVE_FRAME_TIMEOUT_MS },
        ),
      );
      if (answer.ok) return answer.data;
      log('warn', 'Mute Wheel: live frame not delivered', { code: answer.code });
      return null;
    },
    onSessionStart: (): void => void loader.refresh(),
  });

  const loader = createLiveConfigLoader({
    get: service.get,
    path: `${PATH}?live=1`,
    clean: cleanDto,
    isLive: engine.isLive,
    apply: engine.applyDto,
    setUnavailable: engine.setUnavailable,
    unavailableWhen: 'failed',
    log,
    logTexts: {
      failed: 'Mute Wheel: config unavailable, the wheel stays off until it loads',
      recovered: 'Mute Wheel: config loaded after a failure',
    },
    clock,
  });

  function written(answer: ApiResult): ApiResult<MuteWheelDto> {
    if (mayBeStored(answer)) void loader.refresh();
    if (!answer.ok) return answer;
    const dto = cleanDto(answer.data);
    engine.applyDto(dto);
    return ok(dto);
  }

  return {
    engine,
    async read(): Promise<ApiResult<MuteWheelDto>> {
      const answer = await service.get(PATH);
      if (!answer.ok) return answer;
      const dto = cleanDto(answer.data);
      if (!engine.isLive()) engine.applyDto(dto);
      return ok(dto);
    },
    update: async (request: MuteWheelUpdateRequest) => written(await service.put(PATH, request)),
    regenerateUrl: async () => written(await service.post(`${PATH}/regenerate-url`)),
    /** The next account must not spin with this one's segments and triggers. */
    forget(): void {
      loader.supersede();
      engine.applyDto(null);
    },
  };
}

export type MuteWheel = ReturnType<typeof createMuteWheel>;
