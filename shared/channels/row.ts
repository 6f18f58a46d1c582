import { z } from 'zod';
import type { Plain } from '../plain.ts';

type ChannelName = `${string}:${string}`;
type Arguments = readonly z.ZodType<unknown, Plain>[];
/** The interface's name for the channel; null keeps it out of the interface's reach. */
type Method = string | null;

/** Carries a type through a row; there is nothing in it at run time. */
export type Carries<T> = { readonly type?: T };
export const answers = <T extends Plain>(): Carries<T> => ({});

/** An argument that the interface sends as `T`, but whose handler refuses anything else in its own words. */
export const unchecked = <T extends Plain>() => z.unknown().optional() as z.ZodType<unknown, T>;

export type RequestRow<N extends string, M extends Method, A extends Arguments, T> = {
  kind: 'request';
  name: N;
  method: M;
  args: A;
  answer: Carries<T>;
};
export type NoticeRow<N extends string, M extends string, A extends Arguments> = {
  kind: 'notice';
  name: N;
  method: M;
  args: A;
};
export type PushRow<N extends string, M extends string, T> = {
  kind: 'push';
  name: N;
  method: M;
  reach: Reach;
  payload: Carries<T>;
};
/** "main-or-all": the main window, or every window while there is no main window. */
export type Reach = 'main' | 'main-or-all' | 'all';

/** The interface asks and waits for one answer. */
export const request = <N extends ChannelName, M extends Method, const A extends Arguments, T>(
  name: N,
  method: M,
  args: A,
  answer: Carries<T>,
): RequestRow<N, M, A, T> => ({ kind: 'request', name, method, args, answer });

/** The interface tells; nothing comes back. */
export const notice = <N extends ChannelName, M extends string, const A extends Arguments>(
  name: N,
  method: M,
  args: A,
): NoticeRow<N, M, A> => ({ kind: 'notice', name, method, args });

/** The main process tells whoever listens. */
export const push = <N extends ChannelName, M extends string, T>(
  name: N,
  method: M,
  reach: Reach,
  payload: Carries<T>,
): PushRow<N, M, T> => ({ kind: 'push', name, method, reach, payload });

export type ChannelRow =
  | RequestRow<string, Method, Arguments, unknown>
  | NoticeRow<string, string, Arguments>
  | PushRow<string, string, unknown>;
export type ChannelRows = Record<string, ChannelRow>;

export type Sent<A extends Arguments> = { [I in keyof A]: z.input<A[I]> };
export type Received<A extends Arguments> = { [I in keyof A]: z.output<A[I]> };
