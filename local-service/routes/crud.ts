import { randomUUID } from 'node:crypto';
import type { z } from 'zod';
import type { StoredAccount } from '../accounts.ts';
import { notFound } from '../errors.ts';
import type { Call, Route } from './route.ts';
import { signedIn } from './route.ts';

type Asked = Omit<Call<unknown>, 'body'> & { account: StoredAccount };

interface Family<T extends { id: string }, C extends z.ZodType, U extends z.ZodType> {
  /** What the answers call the records: "mappings" and "mapping". */
  names: readonly [list: string, one: string];
  create: C;
  update: U;
  records(asked: Asked): T[];
  /** Completes a new record, which already has its id. It may refuse. */
  make(input: z.output<C> & { id: string }, asked: Asked): T;
  change(stored: T, input: z.output<U>, asked: Asked): T;
  /** How a record looks from outside. */
  show?(record: T, asked: Asked): unknown;
  /** Which of the records a list shows. */
  lists?(record: T, query: URLSearchParams): boolean;
  /** What else stands beside the list. */
  beside?(asked: Asked): Record<string, unknown>;
  afterDelete?(record: T, asked: Asked): void;
}

/** The four routes of a family of records that a streamer keeps in a list. */
export function crud<T extends { id: string }, C extends z.ZodType, U extends z.ZodType>(
  path: string,
  family: Family<T, C, U>,
): Route[] {
  const [list, one] = family.names;
  const show = (record: T, asked: Asked) => family.show?.(record, asked) ?? record;
  const place = (asked: Asked) => {
    const records = family.records(asked);
    const index = records.findIndex((record) => record.id === asked.params.id);
    return { records, index, stored: records[index] ?? notFound() };
  };
  return [
    signedIn(`GET ${path}`, null, (asked) => ({
      [list]: family
        .records(asked)
        .filter((record) => family.lists?.(record, asked.query) ?? true)
        .map((record) => show(record, asked)),
      ...family.beside?.(asked),
    })),
    signedIn(`POST ${path}`, family.create, (asked) => {
      const made = family.make(
        { ...(asked.body as object), id: randomUUID() } as z.output<C> & { id: string },
        asked,
      );
      family.records(asked).push(made);
      asked.service.store.changed();
      return { [one]: show(made, asked) };
    }),
    signedIn(`PATCH ${path}/:id`, family.update, (asked) => {
      const { records, index, stored } = place(asked);
      const changed = family.change(stored, asked.body, asked);
      records[index] = changed;
      asked.service.store.changed();
      return { [one]: show(changed, asked) };
    }),
    signedIn(`DELETE ${path}/:id`, null, (asked) => {
      const { records, index, stored } = place(asked);
      records.splice(index, 1);
      family.afterDelete?.(stored, asked);
      asked.service.store.changed();
    }),
  ];
}
