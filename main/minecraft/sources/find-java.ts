/*
 * Finds Java programs and asks them for their version. findUsableJava takes its candidates from
 * the application's runtimes folder or from the system, runs them one after another with
 * "-version", and returns the first that reaches the minimum. A candidate that can't be run or
 * understood is passed over there, while requireJava makes an error of it.
 */
import { join } from 'node:path';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { filterAsync, isFile, namesIn } from '../files/disk.ts';
import type { McMachine } from '../machine.ts';

export type UsableJava = { path: string; major: number };

export const javaExecutableName = ({ platform }: McMachine): string =>
  platform === 'win32' ? 'java.exe' : 'java';

export const minecraftRuntimesDir = ({ folders }: McMachine): string =>
  join(folders.userData, 'minecraft', 'runtimes');

/**
 * An empty JAVA_HOME counts as unset. Whether the program exists shows only when it is run.
 */
export const javaHomeProgram = (machine: McMachine): string | null =>
  machine.env.JAVA_HOME ? join(machine.env.JAVA_HOME, 'bin', javaExecutableName(machine)) : null;

/** The streamer's own: that of JAVA_HOME, then that of the search path. */
export const systemJavas = (machine: McMachine): string[] =>
  [javaHomeProgram(machine), javaExecutableName(machine)].filter((program) => program !== null);

/** Relative to the runtime's root; macOS keeps it inside a bundle. */
export async function locateJavaExecutable(machine: McMachine, root: string): Promise<string | null> {
  // The result stays relative so that extractJavaRuntime can move the root and still name the
  // program in its new place.
  const places = ['bin', 'Contents/Home/bin'].map((folder) => join(folder, javaExecutableName(machine)));
  const [found] = await filterAsync(places, (place) => isFile(join(root, place)));
  return found ?? null;
}

/** Java 8 and older call themselves "1.8". */
export function parseJavaMajor(banner: string): number | null {
  // Takes 8 from version "1.8.0_392" and 21 from version "21.0.2".
  const major = /version "(?:1\.)?(\d+)/.exec(banner)?.[1];
  return major ? Number(major) : null;
}

async function probeJava(machine: McMachine, program: string): Promise<number | null> {
  const output = await machine.execPromise(program, ['-version']).catch(() => null);
  // Java prints this banner to stderr, so stdout is only the second choice.
  return output && (parseJavaMajor(output.stderr) ?? parseJavaMajor(output.stdout));
}

export const noJavaAt = (program: string) =>
  new CodedError('JAVA_NOT_FOUND', fillParams(MINECRAFT_FAILURES.noJavaAt, { path: program }));

/** Returns its major version. */
export async function requireJava(machine: McMachine, program: string): Promise<number> {
  const major = await probeJava(machine, program);
  if (major === null) throw noJavaAt(program);
  return major;
}

/** The lowest that suffices comes first: an older Minecraft may refuse a newer Java. */
async function runtimeCandidates(machine: McMachine, minimum: number): Promise<string[]> {
  const folder = minecraftRuntimesDir(machine);
  // Other names become NaN, which fails the comparison with the minimum below. That also keeps out
  // the ".extracting" and ".old" folders of an installation.
  const majors = (await namesIn(folder)).map((name) => Number(/^java-(\d+)$/.exec(name)?.[1]));
  const programs: string[] = [];
  // Sorted as numbers: with 21, 8 and 17 installed and a minimum of 17, the order is 17, 21.
  for (const major of majors.filter((found) => found >= minimum).sort((a, b) => a - b)) {
    const root = join(folder, `java-${major}`);
    const program = await locateJavaExecutable(machine, root);
    if (program) programs.push(join(root, program));
  }
  return programs;
}

/** "runtime": among those that the application has installed. "system": among the streamer's own. */
export async function findUsableJava(
  machine: McMachine,
  minimum: number,
  source: 'runtime' | 'system',
): Promise<UsableJava | null> {
  for (const path of source === 'system' ? systemJavas(machine) : await runtimeCandidates(machine, minimum)) {
    const major = await probeJava(machine, path);
    // The program's own answer decides, not the number in its folder's name.
    if (major !== null && major >= minimum) return { path, major };
  }
  return null;
}
