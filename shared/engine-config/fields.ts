import { z } from 'zod';
import { isRecord } from '../is-record.ts';
import { isSecureAddress } from '../secure-address.ts';

export const nonEmptyText = z.string().min(1);

/** Of a mod's web server. Games that can run side by side need different ones. */
export const modPort = z.int().min(1024).max(65_535);
/** The older shapes never had an upper bound, and stored configurations may rely on it. */
export const anyPort = z.int().positive();

export const safeFileName = (member: string) =>
  z.string().regex(/^[A-Za-z0-9._-]+$/, `${member} must be a safe filename`);

export const numericSteamAppId = z.string().regex(/^\d+$/, 'steamAppId must be numeric');

export const sha256Schema = z
  .string()
  .regex(/^[0-9a-f]{64}$/i, 'sha256 must be a 64-character hexadecimal digest');

export const pinnedDownloadUrlSchema = z
  .string()
  .refine(isSecureAddress, 'runtime download URL must use HTTPS');

const staysBelowTheGame = (path: string): boolean =>
  !/^[A-Za-z]:|[\\\0]/.test(path) && path.split('/').every((part) => part !== '' && part !== '..');

/** Relative to the game's folder, with "/" between its parts. */
export const gameRelativePath = z
  .string()
  .refine(staysBelowTheGame, "path must be game-relative with '/' separators and contain no '..'");

export const hostedEntryPath = z
  .string()
  .regex(/^[a-zA-Z0-9._\-/]+$/, 'entry must be a relative path of [a-zA-Z0-9._-/]')
  .refine(
    (path) => !path.startsWith('/') && !path.split('/').includes('..'),
    "entry must be relative and contain no '..'",
  );

export const isText = (value: unknown): value is string => typeof value === 'string';
export const isTextList = (value: unknown): value is string[] => Array.isArray(value) && value.every(isText);

/**
 * Lets a rule between members run although one of them is wrong: whoever repairs a record sees all that is wrong with
 * it at once. Validation would skip the rule.
 */
export const holdsRecord = ({ value }: { value: unknown }): boolean => isRecord(value);

const lowerCase = (paths: readonly string[]): string[] => paths.map((path) => path.toLowerCase());

export const includesPath = (paths: readonly string[], path: string): boolean =>
  lowerCase(paths).includes(path.toLowerCase());

/** Windows takes "Mod.dll" and "mod.dll" for one file. */
export const distinctPaths = <T extends z.ZodType<string>>(path: T) =>
  z
    .array(path)
    .min(1)
    .refine((paths) => new Set(lowerCase(paths)).size === paths.length, {
      message: 'modFiles must not contain duplicate paths',
      when: ({ value }) => isTextList(value),
    });

/** A record that doesn't have its engine's shape counts as none. */
export const readerOf =
  <T extends z.ZodType>(schema: T) =>
  (raw: unknown): z.output<T> | null => {
    const result = schema.safeParse(raw);
    return result.success ? result.data : null;
  };
