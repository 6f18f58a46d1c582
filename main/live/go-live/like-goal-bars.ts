/*
 * Reads the overlays from the service and reduces each like goal element to its id and the parsed
 * settings that a live bar needs. Overlays without such elements give a successful, empty list.
 */
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { LiveLikeGoalBar } from '#shared/rules/likes-goal.ts';
import { parseLikesGoalConfig } from '#shared/rules/likes-goal.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';

type Overlays = { overlays: { elements: { id: string; type: string; config: string | null }[] }[] };

/** The like goals of all older overlays. A failure doesn't count as an empty list, so running bars are kept. */
export async function loadLikeGoalBars(
  service: Pick<ServiceClient, 'get'>,
): Promise<ApiResult<{ likeGoalBars: LiveLikeGoalBar[] }>> {
  const answer = withMembers(['overlays'], await service.get<Overlays>('/api/overlays'));
  if (!answer.ok) return answer;
  // Puts the elements of all overlays into one list in their given order: overlays with two and
  // one elements make three.
  const elements = answer.data.overlays.flatMap((overlay) => overlay.elements);
  const likeGoalBars = elements
    .filter(({ type }) => type === 'like_goal')
    .map(({ id: elementId, config }) => {
      // Picks the members by name, so other parsed settings stay out of the result.
      const { baseTarget, incrementMode, incrementValue, trigger } = parseLikesGoalConfig(config);
      return { elementId, baseTarget, incrementMode, incrementValue, trigger };
    });
  return ok({ likeGoalBars });
}
