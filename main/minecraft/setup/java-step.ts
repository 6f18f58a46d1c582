import type { McSetupInput } from '#shared/channels/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import type { McMachine } from '../machine.ts';
import { findUsableJava, requireJava } from '../sources/find-java.ts';
import { ensureJavaRuntime } from '../sources/install-runtime.ts';
import type { StoredServerConfig } from '../store.ts';
import type { ProgressReporter } from './progress.ts';

export type McJavaChoice = NonNullable<McSetupInput['java']>;

async function streamersJava(machine: McMachine, choice: McJavaChoice, minimum: number) {
  if (choice.kind !== 'manual') {
    const found = await findUsableJava(machine, minimum, 'system');
    if (!found) throw new CodedError('JAVA_NOT_FOUND', `No Java ${minimum} or newer found on this PC.`);
    return { path: found.path, label: `Java ${found.major}` };
  }
  const major = await requireJava(machine, choice.path);
  if (major >= minimum) return { path: choice.path, label: `Java ${major}` };
  throw new CodedError('WRONG_JAVA', `That Java is version ${major}; this server needs Java ${minimum}.`);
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
