import { appendFileSync, readFileSync, writeFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';

// Stands for PowerShell: tells which programs run, starts the game, and plays it when it gets events.
const args = process.argv.slice(2);
/** @param {string} name */
const after = (name) => (args.includes(name) && args[args.indexOf(name) + 1]) || '';
const programs = join(homedir(), 'programs');
const game = after('-GameRoot');

function deliver() {
  /** @type {string[]} */
  const events = JSON.parse(Buffer.from(after('-EventEnvelopesBase64'), 'base64').toString());
  const taken = readFileSync(join(homedir(), 'window'), 'utf8') === 'in front';
  appendFileSync(join(homedir(), 'deliveries'), `${JSON.stringify({ events, taken })}\n`);
  if (!taken) {
    console.error('[KVR_GAME_NOT_FOREGROUND] Black Ops III is waiting in the background.');
    process.exit(1);
  }
  const id = events[0]?.split('|')[0];
  const values = [['id', id], ['count', events.length], ...events.entries(), ['commit', id]];
  const lines = values.map(([name, value]) => `modvar kvr_batch_${name} "${value}"\r\n`);
  writeFileSync(join(game, 'mods', 'kelvori', 'kvr_event.cfg'), lines.join(''));
}

function start() {
  writeFileSync(programs, `${join(game, 'BlackOps3.exe')}|${Date.now()}`);
  writeFileSync(join(game, 'console_mp.log'), 'loading\nKVR|READY|3|\n');
}

if (after('-File').endsWith('send-black-ops-3-event.ps1')) deliver();
else if (after('-File').endsWith('launch-black-ops-3.ps1')) start();
else console.log(readFileSync(programs, 'utf8'));
