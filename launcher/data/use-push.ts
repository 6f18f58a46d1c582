import { useEffect, useEffectEvent } from 'react';
import type { Api } from '#shared/channels/table.ts';
import { api } from './api.ts';

type Subscribe<T> = (listener: (payload: T) => void) => () => void;
type PushMethod = Extract<keyof Api, `on${Capitalize<string>}`>;
type Payloads = { [M in PushMethod]: Api[M] extends Subscribe<infer T> ? T : never };

const pushes: { [M in PushMethod]: Subscribe<Payloads[M]> } = api;

/**
 * Calls the latest `listener` for each push while the view is mounted. For events, where each one counts; state belongs
 * in the cache (`push-bindings.ts`).
 */
export function usePush<M extends PushMethod>(method: M, listener: (payload: Payloads[M]) => void): void {
  const onPush = useEffectEvent(listener);
  useEffect(() => pushes[method]((payload) => onPush(payload)), [method]);
}
