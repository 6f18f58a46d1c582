import { notify } from '#launcher/kit/toast/notify.ts';
import { reasonOf } from './error-words.ts';
import { isUnauthorized } from './ipc-error.ts';
import { isSignedIn } from './sign-in.ts';

/**
 * One toast for a failure: what failed, and why below it. Every failed mutation shows its reason by itself; naming
 * what failed afterwards replaces that toast, because the id is the reason.
 */
export function notifyFailure(error: unknown, what?: string): void {
  // The screen of an expired sign-in says it all, and its editors keep what wasn't saved.
  if (isUnauthorized(error) && !isSignedIn()) return;
  const reason = reasonOf(error);
  const description = what && what !== reason ? reason : undefined;
  notify.error(what ?? reason, { id: `failure:${reason}`, description });
}
