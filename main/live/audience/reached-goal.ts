import type { Live } from '../live.ts';
import type { OwnRule } from '../repeated-mapping.ts';
import { executeRepeatedly, syntheticMapping } from '../repeated-mapping.ts';

const GOAL_VIEWER = { nickname: 'Likes goal', username: 'likes_goal', userPicture: null };

/** A goal of the audience fires its game event as one viewer would. */
export function fireReachedGoal(live: Live, rule: Omit<OwnRule, 'trigger'>, times: number): void {
  const mapping = syntheticMapping({ ...rule, trigger: 'like' });
  executeRepeatedly(live, mapping, 'Likes goal reached', GOAL_VIEWER, { times });
}
