import type { McServerIssue } from '#shared/minecraft/server.ts';

type Code = McServerIssue['code'];
type Detail = NonNullable<McServerIssue['detail']>;

const ISSUE_MESSAGES: Record<Code, string> = {
  EULA_NOT_ACCEPTED: 'The Minecraft EULA has not been accepted.',
  WRONG_JAVA: "The server's Java is missing or too old.",
  PORT_IN_USE: "Another program is using the server's port.",
  OUT_OF_MEMORY: 'The server ran out of memory.',
  PLUGIN_FAILED: 'A server plugin failed to start.',
};
/** Highest first. */
const PRIORITY = Object.keys(ISSUE_MESSAGES);

export const toMcServerIssue = (code: Code, detail?: Detail): McServerIssue => ({
  code,
  message: ISSUE_MESSAGES[code],
  ...(detail && { detail }),
});

const classFileToJava = (version = ''): number => Number.parseInt(version, 10) - 44;

function matchStartProblem(line: string, port: number | null): McServerIssue | null {
  if (/You need to agree to the EULA/i.test(line)) return toMcServerIssue('EULA_NOT_ACCEPTED');
  if (line.includes('UnsupportedClassVersionError')) {
    const [, required, current] = /class file version (\d[\d.]*).*?up to (\d[\d.]*)/.exec(line) ?? [];
    const versions = { requiredMajor: classFileToJava(required), currentMajor: classFileToJava(current) };
    return toMcServerIssue('WRONG_JAVA', required ? versions : undefined);
  }
  const required = /requires running the server with Java (\d+)/i.exec(line)?.[1];
  if (required) return toMcServerIssue('WRONG_JAVA', { requiredMajor: Number(required) });
  if (!/FAILED TO BIND TO PORT|Address already in use/i.test(line)) return null;
  return toMcServerIssue('PORT_IN_USE', port === null ? undefined : { port });
}

function matchRunProblem(line: string, isGamePlugin: (plugin: string) => boolean): McServerIssue | null {
  const memory = /java\.lang\.OutOfMemoryError(?::(.*))?/.exec(line);
  const kind = memory?.[1]?.trim();
  if (memory) return toMcServerIssue('OUT_OF_MEMORY', kind ? { kind } : undefined);
  if (/insufficient memory for the Java Runtime|paging file is too small/i.test(line))
    return toMcServerIssue('OUT_OF_MEMORY', { exceedsPc: true });
  const [, name, file] =
    /Error occurred while enabling (\S+)|Could not load (?:plugin )?'(.+?\.jar)'/.exec(line) ?? [];
  const plugin = name ?? file;
  if (!plugin) return null;
  return toMcServerIssue('PLUGIN_FAILED', { plugin, ...(!isGamePlugin(plugin) && { otherPlugin: true }) });
}

const rankOf = ({ code, detail }: McServerIssue): number =>
  PRIORITY.indexOf(code) + (detail?.otherPlugin ? 1 : 0);
const moreImportant = (known: McServerIssue | null, found: McServerIssue | null): McServerIssue | null =>
  found && (!known || rankOf(found) < rankOf(known)) ? found : known;

/** The log prefix of Paper, and of servers that also print the thread. */
const INFO_LINE = /^(\[[^\]]*\] )?\[[^\]]*\bINFO\]/;

/** Scans one run's output, and keeps the most important problem with the details of the first line that showed it. */
export class IssueWatch {
  isReady = false;
  private startProblem: McServerIssue | null = null;
  private runProblem: McServerIssue | null = null;
  private port: number | null = null;

  constructor(private readonly isGamePlugin: (plugin: string) => boolean) {}

  /** A plugin can print what keeps a server from starting. One that gets ready had nothing of the kind. */
  get issue(): McServerIssue | null {
    return (!this.isReady && this.startProblem) || this.runProblem;
  }

  /** A server that is ready prints the names of viewers, and one may read like a problem. */
  read(line: string): void {
    if (this.isReady && INFO_LINE.test(line)) return;
    const port = /Starting Minecraft server on \S*:(\d+)/.exec(line)?.[1];
    if (port) this.port = Number(port);
    this.startProblem = moreImportant(this.startProblem, matchStartProblem(line, this.port));
    this.runProblem = moreImportant(this.runProblem, matchRunProblem(line, this.isGamePlugin));
  }
}
