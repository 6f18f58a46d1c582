#!/usr/bin/env node
// Plays Java and the Minecraft server that it would run, for machines without either.
const { isUtf8 } = require('node:buffer');
const {
  appendFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  writeFileSync,
} = require('node:fs');
const { createServer } = require('node:net');
const { join } = require('node:path');
const { createInterface } = require('node:readline');

// Comes before anything touches the folder, so asking for the version leaves no files behind.
if (process.argv.includes('-version')) {
  console.error('openjdk version "21.0.10" 2026-01-20 LTS');
  console.error('OpenJDK Runtime Environment (build 21.0.10+10-LTS)');
  console.error('OpenJDK 64-Bit Server VM (build 21.0.10+10-LTS, mixed mode)');
  process.exit(0);
}

const ORDERS_FILE = 'practice.json';
/** Every command but the player polls. */
const COMMANDS_FILE = 'practice-commands.txt';
/**
 * Counts the whole packet, with its length field; the limit for replies counts only the body.
 */
const MAX_REQUEST_BYTES = 1460;
const MAX_REPLY_BYTES = 4096;

/**
 * A missing file reads as empty. Bytes that aren't UTF-8 become one character each, so a JAR can
 * still be searched for text.
 */
function read(name) {
  const bytes = existsSync(name) ? readFileSync(name) : Buffer.alloc(0);
  return bytes.toString(isUtf8(bytes) ? 'utf8' : 'latin1');
}

/** Read anew each time, so that they can change while the server runs. The local service's README lists them. */
function orders() {
  // A missing file is empty text, which is no JSON either, so it ends up as no orders just like a
  // broken one.
  try {
    return JSON.parse(read(ORDERS_FILE));
  } catch {
    return {};
  }
}

const say = (text, level = 'INFO') =>
  console.log(`[${new Date().toTimeString().slice(0, 8)} ${level}]: ${text}`);

/** Once what was printed has left. */
const exit = (code) => process.stdout.write('', () => process.exit(code));

const unescaped = (text) =>
  text.replace(/\\(?:u([0-9a-f]{4})|(.))/gi, (_, code, letter) =>
    code ? String.fromCharCode(Number.parseInt(code, 16)) : letter,
  );

/**
 * Takes `key=value` and `key: value` alike. Lines that start with `#` don't match, and the last of
 * two equal keys wins.
 */
const settings = new Map(
  [...read('server.properties').matchAll(/^[ \t]*([\w.-]+)[ \t]*[=:][ \t]*(.*)$/gm)].map(([, key, value]) => [
    key,
    unescaped(value),
  ]),
);
const jar = process.argv[process.argv.indexOf('-jar') + 1];
/**
 * `paper-1.21.4-130.jar` gives 1.21.4. Any other form of name counts as 1.21.
 */
const version = /^paper-([\d.]+)-/.exec(jar)?.[1] ?? '1.21';
const world = settings.get('level-name') || 'world';
const players = [];
/** The game mode is loaded, and knows its commands. */
let hasPlugin = false;

const PROBLEMS = {
  eula: 'You need to agree to the EULA in order to run the server. Go to eula.txt for more info.',
  java: 'java.lang.UnsupportedClassVersionError: org/bukkit/craftbukkit/Main has been compiled by a more recent version of the Java Runtime (class file version 65.0), this version of the Java Runtime only recognizes class file versions up to 61.0',
  port: '**** FAILED TO BIND TO PORT!',
  memory: 'java.lang.OutOfMemoryError: Java heap space',
  'pc-memory': '# There is insufficient memory for the Java Runtime Environment to continue.',
};

/** A problem shows once: the next start finds it mended. */
function takeProblem() {
  // Checked first, so a problem that was ordered isn't used up by a start that fails on the EULA.
  if (!/^\s*eula\s*=\s*true\s*$/im.test(read('eula.txt'))) return 'eula';
  const { problem, ...others } = orders();
  // Writes the other orders back, so they stay in force.
  if (problem) writeFileSync(ORDERS_FILE, JSON.stringify(others));
  return problem;
}

/**
 * Carries out one line from the console or from RCON and returns the reply, which the caller
 * prints or sends. Polls for the player list return before the line is noted in the commands file.
 */
function run(line) {
  const [word, ...rest] = line.trim().split(' ');
  const { die, hang } = orders();
  if (die) process.exit(1);
  if (word === 'list')
    return `There are ${players.length} of a max of 20 players online: ${players.join(', ')}`;
  appendFileSync(COMMANDS_FILE, `${line}\n`);
  if (word === 'stop') {
    // Put off to a later turn, so that the caller has the reply in hand first.
    setImmediate(say, 'Stopping server');
    // Without `hang` the process exits right away, with 5000 after five seconds, and with `true`
    // it stays until something else ends it. The last 0 is the exit code.
    if (hang !== true) setTimeout(exit, hang ?? 0, 0);
    return 'Stopping the server';
  }
  if (word === 'op') return `Made ${rest[0]} a server operator`;
  if (word === 'save-all') return 'Saved the game';
  // Some 12,000 bytes, well over the limit of one packet, so over RCON the reply comes in several
  // parts.
  if (word === 'help')
    return Array.from({ length: 500 }, (_, number) => `§6/command${number}§r: helps`).join('\n');
  if (word !== 'kvr' || !hasPlugin) return `Unknown or incomplete command: ${line}`;
  say(`[Kelvori] ${rest.join(' ')}`);
  return 'ok';
}

/**
 * Length, id and type take 12 bytes, then come the body and two zero bytes that `alloc` already
 * provides. The length doesn't count itself: `ok` makes 16 bytes and a length of 12.
 */
function packet(id, type, body) {
  const bytes = Buffer.alloc(14 + body.length);
  bytes.writeInt32LE(10 + body.length, 0);
  bytes.writeInt32LE(id, 4);
  bytes.writeInt32LE(type, 8);
  body.copy(bytes, 12);
  return bytes;
}

function serveConsole(socket) {
  // Held per connection, so each one has to log in for itself.
  let trusted = false;
  function reply(id, type, text) {
    const body = Buffer.from(text);
    // 5000 bytes go out as 4096 and 904. The test for 0 makes sure that an empty text still sends
    // one packet.
    for (let at = 0; at === 0 || at < body.length; at += MAX_REPLY_BYTES) {
      socket.write(packet(id, type, body.subarray(at, at + MAX_REPLY_BYTES)));
    }
  }
  socket.setNoDelay().on('error', () => socket.destroy());
  socket.on('data', (bytes) => {
    // As the real one: a read has to be exactly one packet, and not a long one.
    const isOnePacket = bytes.length >= 14 && bytes.readInt32LE(0) === bytes.length - 4;
    if (!isOnePacket || bytes.length > MAX_REQUEST_BYTES) return socket.destroy();
    const [id, type, text] = [bytes.readInt32LE(4), bytes.readInt32LE(8), bytes.subarray(12, -2).toString()];
    if (type === 3) {
      trusted = text === settings.get('rcon.password');
      // The id tells how the login went: the caller's own for a right password, -1 for a wrong
      // one.
      return reply(trusted ? id : -1, 2, '');
    }
    if (!trusted) return reply(-1, 2, '');
    if (type !== 2) return reply(id, 0, `Unknown request ${type.toString(16)}`);
    const { rconAnswersAfterMs: delay = 0 } = orders();
    // The delay comes before the command runs, not just before the reply. With `never` the command
    // doesn't run at all.
    if (delay !== 'never') setTimeout(() => reply(id, 0, run(text)), delay);
  });
}

/** Answers the port that it got: 0 asks for any. */
const listen = (port, host, serve) =>
  new Promise((resolve, reject) => {
    const server = createServer(serve).on('error', reject);
    server.listen(port, host, () => resolve(server.address().port));
  });

/**
 * A port that can't be had costs only the remote console; the server goes on.
 */
const openRcon = () =>
  listen(Number(settings.get('rcon.port') ?? 25575), '127.0.0.1', serveConsole).then(
    (port) => say(`RCON running on 127.0.0.1:${port}`),
    () => say('Unable to initialise RCON'),
  );

/** The server goes on without a plugin that it can't load, such as one for a newer Minecraft. */
function loadPlugins(isDamaged) {
  for (const name of existsSync('plugins') ? readdirSync('plugins') : []) {
    // The service's JARs aren't compressed.
    const needed = /^api-version: ([\d.]+)$/m.exec(read(join('plugins', name)))?.[1];
    // A file without such a line is passed over silently and doesn't count as the game mode.
    if (!needed) continue;
    // Compares the numbers as numbers: 1.9 is older than 1.21, while 1.21.4 is newer and so
    // refused by a 1.21 server.
    if (!isDamaged && needed.localeCompare(version, 'en', { numeric: true }) <= 0) hasPlugin = true;
    else say(`Could not load plugin '${name}' in folder 'plugins'`, 'ERROR');
  }
}

/** Without RCON a plugin takes the commands. The local service plays it for a server that greets. */
function greet(socket) {
  const needsMod = hasPlugin && settings.get('enable-rcon') !== 'true';
  socket.on('error', () => socket.destroy());
  // The connection closes after this text, and gets none if RCON is on or no plugin was loaded.
  socket.end(needsMod ? settings.get('motd') || 'A Minecraft Server' : '');
}

function loadWorld() {
  mkdirSync(world, { recursive: true });
  // An existing world keeps its file; only the version beside it is written anew on each start.
  if (!existsSync(join(world, 'level.dat'))) writeFileSync(join(world, 'level.dat'), '');
  // A real server converts the world to its own version here.
  writeFileSync(join(world, 'version.txt'), version);
  say(`Preparing level "${world}"`);
}

async function start() {
  const { print, complain, die, playerAfterMs = 3000, rconOpensAfterMs } = orders();
  const port = Number(settings.get('server-port') ?? 25565);
  say(`Starting minecraft server version ${version}`);
  say(`Starting Minecraft server on *:${port}`);
  // An ordered problem wins, and the port is then never opened. Otherwise `problem` is null, or
  // `port` if listening failed.
  const problem =
    takeProblem() ??
    (await listen(port, '127.0.0.1', greet).then(
      () => null,
      () => 'port',
    ));
  if (problem === 'eula' && !existsSync('eula.txt')) writeFileSync('eula.txt', 'eula=false\n');
  // A damaged plugin is the one problem that the start survives; `loadPlugins` then refuses each
  // plugin that names a version.
  if (problem && problem !== 'plugin') {
    (problem === 'java' ? console.error : say)(PROBLEMS[problem]);
    return exit(problem === 'eula' ? 0 : 1);
  }
  loadPlugins(problem === 'plugin');
  if (complain) say(complain, 'ERROR');

  loadWorld();
  // Without a delay, the line with the port is printed before `Done`, so whoever waits for `Done`
  // can already read it. With a delay it comes later.
  if (settings.get('enable-rcon') === 'true') {
    if (rconOpensAfterMs) setTimeout(openRcon, rconOpensAfterMs);
    else await openRcon();
  }
  say('Done (0.812s)! For help, type "help"');
  if (print) say(print);
  if (die) return exit(1);
  setTimeout(() => {
    players.push('Mira');
    say('Mira joined the game');
  }, playerAfterMs);
  createInterface({ input: process.stdin })
    .on('line', (line) => say(run(line)))
    // The application is gone.
    .on('close', () => process.exit(0));
}

void start();
