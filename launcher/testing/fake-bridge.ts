import { afterEach } from 'vitest';
import type { Api } from '#shared/channels/table.ts';
import { IpcChannels } from '#shared/channels/table.ts';

type Row = (typeof IpcChannels)[keyof typeof IpcChannels];
export type PushMethod = Extract<Row, { kind: 'push' }>['method'];
export type Payload<M extends PushMethod> = Parameters<Parameters<Api[M]>[0]>[0];
/** The requests and notices that a test answers. Pushes need no stub. */
export type ApiStubs = Partial<Omit<Api, PushMethod>>;

type Listener = (payload: unknown) => void;

/** Newest first. Read at each call, so a test may swap a method of the record that it gave. */
let stubs: Record<string, unknown>[] = [];
const listeners = new Map<string, Set<Listener>>();
const missing = new Set<string>();

function call(method: string, args: unknown[]): unknown {
  const stub = stubs.find((given) => given[method])?.[method];
  if (typeof stub === 'function') return stub(...args);
  missing.add(method);
  throw new Error(`The test gave no api.${method}`);
}

function fakeMethod(kind: Row['kind'], method: string) {
  if (kind === 'notice') return (...args: unknown[]) => void call(method, args);
  if (kind === 'request') return async (...args: unknown[]) => call(method, args);
  const subscribed = new Set<Listener>();
  listeners.set(method, subscribed);
  return (listener: Listener) => {
    subscribed.add(listener);
    return () => void subscribed.delete(listener);
  };
}

Object.assign(window, {
  api: Object.fromEntries(
    Object.values(IpcChannels).flatMap(({ kind, method }) =>
      method === null ? [] : [[method, fakeMethod(kind, method)]],
    ),
  ),
});

/** Answers these methods until the test ends, over those given before. */
export function stubApi(api: ApiStubs): void {
  stubs.unshift(api);
}

/** Sends what the main process would push. Where something is rendered, take `push` of `render-page.tsx`. */
export function emit<M extends PushMethod>(method: M, payload: Payload<M>): void {
  for (const listener of [...(listeners.get(method) ?? [])]) listener(payload);
}

export const listenerCount = (): number => [...listeners.values()].reduce((sum, { size }) => sum + size, 0);

afterEach(({ task }) => {
  // Views often swallow a failed request, and the test then fails far from the cause.
  if (task.result?.state === 'fail' && missing.size > 0)
    console.warn(`Called but not given: ${[...missing].map((method) => `api.${method}`).join(', ')}`);
  stubs = [];
  missing.clear();
});
