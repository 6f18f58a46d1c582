/*
 * Each run plays one part, chosen from the decoded -EncodedCommand text or the -File name, and
 * then ends. Nothing stays in memory between runs: the test and the earlier runs leave their state
 * as small files in the home folder, so a start in one run shows up when a later run lists the
 * programs.
 */
import { appendFileSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';

// Stands for PowerShell: tells which programs run, how the game was started and which files Windows blocked, shows the
// administrator prompt, starts the game, and plays it when it gets events.
const args = process.argv.slice(2);
/** @param {string} name */
const after = (name) => (args.includes(name) && args[args.indexOf(name) + 1]) || '';
const programs = join(homedir(), 'programs');
const commandLine = join(homedir(), 'command-line');
const game = after('-GameRoot');

function deliver() {
  /** @type {string[]} */
  const events = JSON.parse(Buffer.from(after('-EventEnvelopesBase64'), 'base64').toString());
  const taken = readFileSync(join(homedir(), 'window'), 'utf8') === 'in front';
  // Noted before the refusal below, so a delivery that is turned away is on record too, with taken
  // false.
  appendFileSync(join(homedir(), 'deliveries'), `${JSON.stringify({ events, taken })}\n`);
  if (!taken) {
    console.error('[KVR_GAME_NOT_FOREGROUND] Black Ops III is waiting in the background.');
    process.exit(1);
  }
  const id = events[0]?.split('|')[0];
  // The events 7|a and 8|b give id 7, count 2, 0 and 1 with the whole events, and last commit 7.
  const values = [['id', id], ['count', events.length], ...events.entries(), ['commit', id]];
  const lines = values.map(([name, value]) => `modvar kvr_batch_${name} "${value}"\r\n`);
  writeFileSync(join(game, 'mods', 'kelvori', 'kvr_event.cfg'), lines.join(''));
}

function start() {
  // Path and start time in milliseconds, which the last branch below prints as it stands.
  writeFileSync(programs, `${join(game, 'BlackOps3.exe')}|${Date.now()}`);
  writeFileSync(commandLine, 'BlackOps3.exe +set fs_game kelvori');
  writeFileSync(join(game, 'console_mp.log'), 'loading\nKVR|READY|3|\n');
}

function askAdministrator() {
  if (readFileSync(join(homedir(), 'prompt'), 'utf8') === 'accept')
    return rmSync(join(homedir(), 'read-only'));
  // Windows' own exit code doesn't fit into a byte.
  console.error('The operation was canceled by the user.');
  process.exit(1);
}

function listBlockedFiles() {
  for (const file of readFileSync(join(homedir(), 'blocked-files'), 'utf8').split('\n'))
    console.log(`<Event><Data Name="FileNameBuffer">${file.replaceAll('/', '\\')}</Data></Event>`);
}

/**
 * PowerShell takes an encoded command as Base64 of UTF-16LE, so UTF-8 would leave zero characters
 * between the letters and no search below would match.
 */
const script = Buffer.from(after('-EncodedCommand'), 'base64').toString('utf16le');
// The first match wins, so a script with 'runas' gets the prompt whatever else it mentions.
if (script.includes("'runas'")) askAdministrator();
else if (script.includes('WindowsIdentity')) console.log('S-1-5-21-1-2-3-1001');
else if (script.includes('Get-WinEvent')) listBlockedFiles();
else if (script.includes('Win32_Process')) console.log(readFileSync(commandLine, 'utf8'));
else if (after('-File').endsWith('send-black-ops-3-event.ps1')) deliver();
else if (after('-File').endsWith('launch-black-ops-3.ps1')) start();
else console.log(readFileSync(programs, 'utf8'));
