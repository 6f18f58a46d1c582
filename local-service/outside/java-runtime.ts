import type { ArchiveFile } from './archives.ts';
import program from './practice-java.cjs?raw';

/** A runtime whose Java is a script that plays a Minecraft server. */
export const javaRuntime = (folder: string, version: string): ArchiveFile[] => [
  { name: `${folder}/bin/java`, content: program, program: true },
  { name: `${folder}/release`, content: `JAVA_VERSION="${version}"\n` },
];
