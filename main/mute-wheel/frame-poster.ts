import type { Clock } from '#shared/clock.ts';
import type { MuteWheelFrameAnswer, MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { agedFrame, showsSomething } from '#shared/mute-wheel/frame.ts';
import { coalesced } from '../service/coalesced.ts';

interface Dependencies {
  /** Resolves to null when the frame wasn't delivered. */
  postFrame(frame: MuteWheelLiveFrame | null): Promise<MuteWheelFrameAnswer | null>;
  /** Changes with every configuration that is applied. */
  configVersion(): number;
  refused(reason: string | undefined): void;
  clock: Pick<Clock, 'now'>;
}

/** One request at a time, so that no frame overtakes a newer one. Only the newest pending frame is sent. */
export function createFramePoster({ postFrame, configVersion, refused, clock }: Dependencies) {
  let waiting: { frame: MuteWheelLiveFrame | null; since: number } | null = null;

  const posts = coalesced(async (): Promise<MuteWheelFrameAnswer | null> => {
    if (!waiting) return { accepted: false };
    const frame = waiting.frame && agedFrame(waiting.frame, clock.now() - waiting.since);
    const version = configVersion();
    waiting = null;
    const answer = await postFrame(frame);
    // A late refusal must not stop a wheel that was switched on since.
    if (answer?.accepted === false && showsSomething(frame) && version === configVersion()) {
      waiting = null;
      refused(answer.reason);
    }
    return answer;
  });

  return {
    post(frame: MuteWheelLiveFrame | null): Promise<MuteWheelFrameAnswer | null> {
      waiting = { frame, since: clock.now() };
      return posts.run();
    },
    settled: posts.settled,
  };
}
