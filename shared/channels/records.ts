import { z } from 'zod';
import type { Plain } from '../plain.ts';

/** What the interface sends for a new record; the service adds the rest. */
export type New<T> = Partial<Omit<T, 'id'>>;
/** The changed fields of a stored record. */
export type Change<T> = Partial<T> & { id: string };

/** A record whose fields only the service checks. */
export const recordOf = <T extends Plain>() => z.looseObject({}) as unknown as z.ZodType<T, T>;
export const changeOf = <T extends Plain>() =>
  z.looseObject({ id: z.string().min(1) }) as unknown as z.ZodType<Change<T>, Change<T> & Plain>;

/** A record with these fields; whatever else it holds goes on unchecked. */
export const withFields = <S extends z.ZodRawShape>(fields: S, refusal: string) =>
  z.object(fields, refusal).catchall(z.unknown() as unknown as z.ZodType<Plain, Plain>);
