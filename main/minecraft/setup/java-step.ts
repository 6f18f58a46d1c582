import type { McSetupInput } from '#shared/channels/minecraft.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { McMachine } from '../machine.ts';
import { findUsableJava, requireJava } from '../sources/find-java.ts';
import { ensureJavaRuntime } from '../sources/install-runtime.ts';
import type { StoredServerConfig } from '../store.ts';
import type { ProgressReporter } from './progress.ts';

export type McJavaChoice = NonNullable<McSetupInput['java']>;

async function streamersJava(machine: McMachine, choice: McJavaChoice, minimum: number) {
  if (choice.kind !== 'manual') {
    const found = await findUsableJava(machine, minimum, 'system');
    if (!found)
      throw new CodedError('JAVA_NOT_FOUND', fillParams(MINECRAFT_FAILURES.noJava, { version: minimum }));
    return { path: found.path, label: `Java ${found.major}` };
  }
  const major = await requireJava(machine, choice.path);
  if (major >= minimum) return { path: choice.path, label: `Java ${major}` };
  throw new CodedError(
    'WRONG_JAVA',
    fillParams(MINECRAFT_FAILURES.oldJava, { found: major, version: minimum }),
  );
}

export type JavaFacts = Pick<StoredServerConfig, 'javaPath' | 'javaSource' | 'javaMinimum'>;

export async function stepJava(
  machine: McMachine,
  reporter: ProgressReporter,
  choice: McJavaChoice,
  minimum: number,
): Promise<JavaFacts> {
  reporter.active('java', `Java ${minimum}`);
  const { path, label } = await (choice.kind === 'auto'
    ? ensureJavaRuntime(machine, minimum, reporter.watcher('java'))
    : streamersJava(machine, choice, minimum));
  reporter.finish('java', 'done', label);
  return {
    javaPath: path,
    javaSource: choice.kind === 'auto' ? 'runtime' : choice.kind,
    javaMinimum: minimum,
  };
}
