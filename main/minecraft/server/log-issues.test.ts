import { expect, test } from 'vitest';
import { IssueWatch } from './log-issues.ts';

const MEMORY = 'java.lang.OutOfMemoryError: Java heap space';
const JAVA =
  'java.lang.UnsupportedClassVersionError: Main (class file version 65.0), only versions up to 61.0';
const enabling = (name: string) => `Error occurred while enabling ${name} v1.0 (Is it up to date?)`;

test.each([
  [['Starting Minecraft server on *:25565', '**** FAILED TO BIND TO PORT!'], 'PORT_IN_USE', { port: 25565 }],
  [[JAVA], 'WRONG_JAVA', { requiredMajor: 21, currentMajor: 17 }],
  [['Minecraft 1.21 requires running the server with Java 21 or above'], 'WRONG_JAVA', { requiredMajor: 21 }],
  [
    [enabling('Ours'), MEMORY, `${MEMORY} again`, enabling('Ours')],
    'OUT_OF_MEMORY',
    { kind: 'Java heap space' },
  ],
  [
    ['# There is insufficient memory for the Java Runtime Environment to continue.'],
    'OUT_OF_MEMORY',
    { exceedsPc: true },
  ],
  [
    ["Could not load 'plugins\\Their.jar' in folder"],
    'PLUGIN_FAILED',
    { plugin: 'plugins\\Their.jar', otherPlugin: true },
  ],
  [
    ["Could not load plugin 'Mira's own.jar' in folder 'plugins'"],
    'PLUGIN_FAILED',
    { plugin: "Mira's own.jar", otherPlugin: true },
  ],
  [[enabling('Theirs'), enabling('Ours')], 'PLUGIN_FAILED', { plugin: 'Ours' }],
])('finds the most important problem in %j', (lines, code, detail) => {
  const watch = new IssueWatch((plugin) => plugin === 'Ours');
  for (const line of lines) watch.read(line);
  expect(watch.issue).toEqual({ code, detail, message: expect.any(String) });
});

test.each([
  ['[12:00:00 INFO]: [Game] java.lang.OutOfMemoryError sent a Rose', undefined],
  ['[12:00:00] [Async Chat Thread - #0/INFO]: <Mira> Error occurred while enabling it', undefined],
  [`[12:00:00 ERROR]: Unexpected exception ${MEMORY}`, 'OUT_OF_MEMORY'],
  [MEMORY, 'OUT_OF_MEMORY'],
])('a running server that prints "%s" has the problem %s', (line, code) => {
  const watch = new IssueWatch(() => true);
  watch.isReady = true;
  watch.read(line);
  expect(watch.issue?.code).toBe(code);
});

test('what a plugin printed of Java and ports is forgotten once the server is ready, its own failure is not', () => {
  const watch = new IssueWatch(() => true);
  for (const line of ["Could not load plugin 'Ours.jar' in folder 'plugins'", JAVA, 'Address already in use'])
    watch.read(line);
  expect(watch.issue?.code).toBe('WRONG_JAVA');
  watch.isReady = true;
  expect(watch.issue?.code).toBe('PLUGIN_FAILED');
});
