import { useEffect, useId, useLayoutEffect, useRef } from 'react';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { WelcomeStep, WelcomeStepView } from './welcome-queue.ts';
import {
  complete,
  EMPTY,
  markShown,
  register,
  unregister,
  viewFor,
  WELCOME_STEP_NAMES,
} from './welcome-queue.ts';

const queue = observable(EMPTY);
let registrations = 0;

/** A sheet's place among those that are due together. It shows while `active`. */
export function useWelcomeStep(kinds: readonly WelcomeStep[], enabled = true): WelcomeStepView {
  const id = useId();
  const state = useObservable(queue);
  const wanted = enabled ? kinds.join() : '';
  const isRegistered = useRef(false);

  // Replaced, not taken out first: that would count the step as done.
  useLayoutEffect(() => {
    if (wanted) queue.set(register(queue.get(), id, wanted.split(',') as WelcomeStep[], ++registrations));
    else if (isRegistered.current) queue.set(unregister(queue.get(), id));
    isRegistered.current = Boolean(wanted);
  }, [id, wanted]);
  const isMounted = useRef(false);
  useLayoutEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      // Strict rendering takes every view away once and brings it back at once.
      queueMicrotask(() => isMounted.current || queue.set(unregister(queue.get(), id)));
    };
  }, [id]);

  const view = viewFor(state, id);
  useEffect(() => {
    if (view.active) queue.set(markShown(queue.get(), id));
  }, [view.active, id]);
  return { ...view, finish: (kind) => queue.set(complete(queue.get(), id, kind)) };
}

/** What `QueueStatus` shows of a place in the row. */
export function welcomeQueueText({ position, total, next }: WelcomeStepView, t: Translate) {
  const place = t('{current} of {total}', { current: position, total });
  const rest = next ? t('Next: {step}', { step: t(WELCOME_STEP_NAMES[next]) }) : t('Last one');
  return { position, total, text: `**${place}** · ${rest}` };
}
