import type { IncomingMessage } from 'node:http';
import { z } from 'zod';
import type { StoredAccount } from '../accounts.ts';
import type { Service } from '../service.ts';

export interface Call<B> {
  service: Service;
  /** The path's named segments, decoded and checked to be ids. */
  params: Record<string, string>;
  query: URLSearchParams;
  body: B;
  request: IncomingMessage;
  /** The sign-in cookie as it came. */
  token: string | null;
  /** Sets the sign-in cookie, or clears it with null. */
  setToken(token: string | null, maxAgeSeconds?: number): void;
}

export interface Route {
  /** A method and a path below /api: "POST /sessions/:id/game". */
  at: string;
  open: boolean;
  body: z.ZodType | null;
  answer(call: Call<unknown> & { account: StoredAccount }): unknown;
}

type Answer<C> = (call: C) => unknown;

/** A route for everybody. What it returns becomes `data`; nothing becomes `{ success: true }`. */
export const open = <S extends z.ZodType>(
  at: string,
  body: S | null,
  answer: Answer<Call<z.output<S>>>,
): Route => ({
  at,
  open: true,
  body,
  answer: answer as Route['answer'],
});

/** A route that needs a sign-in. */
export const signedIn = <S extends z.ZodType>(
  at: string,
  body: S | null,
  answer: Answer<Call<z.output<S>> & { account: StoredAccount }>,
): Route => ({ at, open: false, body, answer: answer as Route['answer'] });

/** The body of a route that takes a file. */
export const formSchema = z.instanceof(FormData, { error: 'Send a form with a file.' });
