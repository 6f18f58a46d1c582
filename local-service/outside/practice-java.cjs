#!/usr/bin/env node
// Plays Java and the Minecraft server that it would run, for machines without either.
const { existsSync, mkdirSync, readFileSync, writeFileSync } = require('node:fs');
const { createServer } = require('node:net');
const { join } = require('node:path');
const { createInterface } = require('node:readline');

if (process.argv.includes('-version')) {
  console.error('openjdk version "21.0.10" 2026-01-20 LTS');
  console.error('OpenJDK Runtime Environment (build 21.0.10+10-LTS)');
  console.error('OpenJDK 64-Bit Server VM (build 21.0.10+10-LTS, mixed mode)');
  process.exit(0);
}

const read = (name) => (existsSync(name) ? readFileSync(name, 'utf8') : '');
const say = (text) => console.log(`[${new Date().toTimeString().slice(0, 8)} INFO]: ${text}`);
const settings = new Map(
  read('server.properties')
    .split(/\r?\n/)
    .filter((line) => line.includes('=') && !line.startsWith('#'))
    .map((line) => [line.slice(0, line.indexOf('=')).trim(), line.slice(line.indexOf('=') + 1).trim()]),
);

if (!/^\s*eula\s*=\s*true\s*$/im.test(read('eula.txt'))) {
  if (!existsSync('eula.txt')) writeFileSync('eula.txt', 'eula=false\n');
  say('You need to agree to the EULA in order to run the server. Go to eula.txt for more info.');
  process.exit(0);
}

const players = ['Mira'];

function run(line) {
  const [word, ...rest] = line.trim().split(' ');
  if (word === 'stop') {
    say('Stopping the server');
    setImmediate(() => process.exit(0));
    return 'Stopping the server';
  }
  if (word === 'list') {
    return `There are ${players.length} of a max of 20 players online: ${players.join(', ')}`;
  }
  if (word === 'op') return `Made ${rest[0]} a server operator`;
  if (word === 'save-all') return 'Saved the game';
  if (word === 'kvr') {
    say(`[Kelvori] ${rest.join(' ')}`);
    return 'ok';
  }
  return `Unknown or incomplete command: ${line}`;
}

function packet(id, type, text) {
  const body = Buffer.from(text);
  const bytes = Buffer.alloc(14 + body.length);
  bytes.writeInt32LE(10 + body.length, 0);
  bytes.writeInt32LE(id, 4);
  bytes.writeInt32LE(type, 8);
  body.copy(bytes, 12);
  return bytes;
}

function serveConsole(socket) {
  let received = Buffer.alloc(0);
  let trusted = false;
  socket.on('error', () => socket.destroy());
  socket.on('data', (chunk) => {
    received = Buffer.concat([received, chunk]);
    while (received.length >= 4 && received.length >= 4 + received.readInt32LE(0)) {
      const end = 4 + received.readInt32LE(0);
      const [id, type] = [received.readInt32LE(4), received.readInt32LE(8)];
      const text = received.subarray(12, end - 2).toString('utf8');
      received = received.subarray(end);
      if (type === 3) {
        trusted = text === settings.get('rcon.password');
        socket.write(packet(trusted ? id : -1, 2, ''));
      } else if (!trusted) socket.destroy();
      else socket.write(packet(id, 0, type === 2 ? run(text) : `Unknown request ${type.toString(16)}`));
    }
  });
}

/** Answers the port that it got: 0 asks for any. */
const listen = (port, host, serve) =>
  new Promise((resolve, reject) => {
    const server = createServer(serve).on('error', reject);
    server.listen(port, host, () => resolve(server.address().port));
  });

async function start() {
  const port = Number(settings.get('server-port') ?? 25565);
  say('Starting minecraft server version 1.21');
  say(`Starting Minecraft server on *:${port}`);
  try {
    await listen(port, undefined, (socket) => socket.destroy());
  } catch {
    say('**** FAILED TO BIND TO PORT!');
    process.exit(1);
  }
  const world = settings.get('level-name') || 'world';
  mkdirSync(world, { recursive: true });
  if (!existsSync(join(world, 'level.dat'))) writeFileSync(join(world, 'level.dat'), '');
  say(`Preparing level "${world}"`);
  if (settings.get('enable-rcon') === 'true') {
    const rconPort = await listen(Number(settings.get('rcon.port') ?? 25575), '127.0.0.1', serveConsole);
    say(`RCON running on 127.0.0.1:${rconPort}`);
  }
  say('Done (0.812s)! For help, type "help"');
  say(`${players[0]} joined the game`);
  createInterface({ input: process.stdin }).on('line', (line) => say(run(line)));
}

void start();
