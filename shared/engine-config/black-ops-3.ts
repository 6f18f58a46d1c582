/*
 * Defines the schema of one engine profile's configuration and a reader for it. The strict object
 * checks each member alone; afterwards refinePlaces compares the members that depend on the mod's
 * folder with each other.
 */
import { z } from 'zod';
import { holdsRecord, isText, readerOf } from './fields.ts';

/**
 * 'mods/kelvori' passes; '/mods', 'C:mods', 'mods//a' and 'mods/' fail the pattern. Parent steps
 * are compared as whole segments, so 'a/../b' fails but 'a..b' passes.
 */
const isPlainWay = (path: string): boolean =>
  !/^\/|^[A-Za-z]:|\/\/|\/$/.test(path) && !path.split('/').includes('..');

const callOfDutyRelativePathSchema = z
  .string()
  .min(1)
  .max(260)
  .regex(/^[A-Za-z0-9._/-]+$/, 'path must contain only safe game-relative characters')
  .refine(isPlainWay, {
    message: 'path must be game-root-relative without traversal, duplicate separators, or a trailing slash',
    // Keeps the check off values that aren't text, on which split would throw.
    when: ({ value }) => isText(value),
  });

/**
 * The members are unknown because the comparison also runs on records whose own checks may have
 * failed.
 */
type Unchecked = {
  modFolder?: unknown;
  install?: { path?: unknown } | null;
  transport?: { eventFile?: unknown; logFile?: unknown } | null;
};

/** All three places follow from the mod's folder; the record states them for the mod's own tools. */
function refinePlaces({ modFolder, install, transport }: Unchecked, issues: z.core.$RefinementCtx): void {
  const expect = (value: unknown, expected: string, ...path: [string, string]) => {
    // A value of the wrong type is left to the member's own check, so it isn't reported twice.
    if (!isText(value) || value === expected) return;
    issues.addIssue({
      code: 'custom',
      path,
      message: `Black Ops III ${path.join('.')} must be ${expected}`,
    });
  };
  // Without a folder name there is nothing to derive the two paths from. With 'kelvori' they must
  // be 'mods/kelvori' and 'mods/kelvori/kvr_event.cfg'.
  if (isText(modFolder)) {
    expect(install?.path, `mods/${modFolder}`, 'install', 'path');
    expect(transport?.eventFile, `mods/${modFolder}/kvr_event.cfg`, 'transport', 'eventFile');
  }
  // Doesn't depend on the folder, so it is compared in either case.
  expect(transport?.logFile, 'console_mp.log', 'transport', 'logFile');
}

export const blackOps3EngineConfigSchema = z
  .strictObject({
    engine: z.literal('call_of_duty_zombies'),
    profile: z.literal('black-ops-3'),
    exeName: z.literal('BlackOps3.exe'),
    processName: z.literal('BlackOps3'),
    modFolder: z.string().regex(/^[a-z0-9][a-z0-9_-]*$/, 'modFolder must be a safe lowercase folder name'),
    install: z.strictObject({ root: z.literal('game'), path: callOfDutyRelativePathSchema }),
    transport: z.strictObject({
      kind: z.literal('bo3-config-inbox'),
      eventFile: callOfDutyRelativePathSchema,
      logFile: callOfDutyRelativePathSchema,
      triggerKey: z.literal('F8'),
    }),
    /** Separate arguments, never one command line. */
    launchArgs: z.array(z.string().min(1).max(100)).max(32).default([]),
  })
  .superRefine(refinePlaces, { when: holdsRecord });
export type BlackOps3EngineConfig = z.output<typeof blackOps3EngineConfigSchema>;

const callOfDutyZombiesEngineConfigSchema = blackOps3EngineConfigSchema;
export const parseCallOfDutyZombiesEngineConfig = readerOf(callOfDutyZombiesEngineConfigSchema);
