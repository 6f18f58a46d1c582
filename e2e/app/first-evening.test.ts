/*
 * Plays a new streamer's whole first evening in one run: the sign-in questions, two games, every
 * kind of extra, a live stream with the practice audience, a support ticket and the log-out. Each
 * helper takes the same `Streamer` and does one errand in the interface, and those that set up an
 * overlay return the copied link, which the test opens in a separate broadcaster. The order
 * matters, because later errands use what earlier ones left behind, such as the game in the
 * library and the uploaded sound. Once live, the test waits for all the extras to react to the
 * stream.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { ghostPicture } from '#local-service/art/png.ts';
import { FRESH_LOGIN } from '#local-service/index.ts';
import { findFreePort } from '#main/minecraft/files/ports.ts';
import { startApp } from '../harness/app.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { dropFiles } from '../harness/drop-files.ts';
import { heardSounds } from '../harness/heard-sounds.ts';
import { reachesPhase } from '../harness/mute-wheel-page.ts';
import type { Streamer } from '../harness/patient-streamer.ts';
import { PATIENCE_MS, patientStreamer } from '../harness/patient-streamer.ts';
import { practiceDisk } from '../harness/practice-disk.ts';
import { startBroadcaster } from '../harness/stream-page.ts';
import { tool } from '../harness/tool.ts';

const GAME = 'Coral Drift';
const SERVER_GAME = 'Blockfolk';
/**
 * A relative path, so it is found only when the tests run from the folder that holds `launcher`.
 */
const SOUND = 'launcher/features/sound/connection/connected.wav';

async function answerFirstQuestions({ screen, sees, press, tick, fill, closed }: Streamer) {
  await sees('Welcome back');
  await screen.logIn(FRESH_LOGIN);
  await sees('We’ve updated our Terms');
  await tick('input[type=checkbox]');
  await press('Agree and continue');
  await sees('1 of 2');
  // The line break at the end acts as Enter and sends the name; no button is pressed before the
  // second question.
  await fill('dialog input', 'fresh.one\n');
  await sees('2 of 2');
  await tick('input[type=radio]');
  await press('Use United States');
  await closed();
}

/**
 * Works for a game of any kind: the poster may end up saying 'Live game' or 'In Library', and
 * either one means that it was added. The search stays filled in afterwards.
 */
async function addGame({ screen, sees, waitsFor, press, fill, openTab }: Streamer, name: string) {
  await openTab('Library');
  await fill('[aria-label="Search games and collections"]', name);
  await sees('Search results');
  const poster = `article[aria-label="${name}"]`;
  await press('Add', poster);
  await waitsFor(`${name} in the library`, () =>
    screen.page.$eval(poster, ({ textContent }) => /Live game|In Library/.test(textContent)),
  );
}

/**
 * Expects the game to be in the library already. The buttons are pressed in the order in which the
 * dialogs offer them, and the mod can only report in after the install has been finished with
 * 'Done'.
 */
async function setUpGame({ sees, press, closed, openTab }: Streamer) {
  await openTab('Play');
  for (const button of ['Edit gift events', 'Install & Set Up', 'Next', 'Install', 'Done'])
    await press(button);
  await closed();
  await sees('Running · mod connected');
}

/**
 * Leaves two things for later: the Rose event that the banner and the live checks look for, and
 * 'Baa.wav' among the streamer's sounds.
 */
async function addGiftEvent({ screen, sees, press, tick, closed }: Streamer) {
  for (const button of ['Add gift event', 'Rose', 'Grow a coral']) await press(button);
  await tick('[data-part=sound]');
  await sees('Add a new sound');
  await dropFiles(screen, { 'Baa.wav': await readFile(SOUND) }, 'dialog [data-file-drop]');
  await sees('In your sounds');
  await press('Add gift event');
  await closed();
  await sees('1 mapped box');
}

/**
 * Has to come after `addGiftEvent`, since it picks the 'Baa.wav' uploaded there. The picture is
 * written to the disk first, so that the file dialog has something to choose.
 */
async function addScare({ screen, sees, press, tick, closed, openTab }: Streamer, folder: string) {
  await writeFile(join(folder, 'boo.png'), ghostPicture('boo'));
  await openTab('Darade & Vodire');
  await tick('[data-tab=jumpscare]');
  await press('Make your first jumpscare');
  await press('Choose a picture');
  await chooseFiles(screen, 'Select Image', folder, ['boo.png']);
  await sees('Change picture');
  await tick('label[title="Baa.wav"]');
  await press('Add jumpscare');
  await closed();
  await sees(`1 jumpscare · ${GAME}`);
}

/**
 * The address is that of the test's own listener, which records the requests it gets.
 */
async function addWebhook({ press, fill, closed, openMenu }: Streamer, url: string) {
  await openMenu('Webhooks');
  await press('Flash your room lights');
  await fill('dialog [aria-label=Address]', url);
  await press('Create webhook');
  await closed();
}

async function addSpeechRule({ sees, fill, openTab }: Streamer) {
  await openTab('TTS');
  await fill('main [aria-label="TikTok username"]', 'tavi\n');
  await sees('@tavi');
}

async function setUpBanner({ press, copyLink }: Streamer) {
  await press('Edit Banner Overlay');
  await press('Add to stream');
  return copyLink('Copy link', 'Copied');
}

/**
 * The number in 'Add selected (3)' is a check as well: the button has that name only if all three
 * events were picked. The wheel is switched on last, after its events and its trigger are in
 * place.
 */
async function setUpWheel({ sees, press, closed, openMenu, copyLink }: Streamer) {
  await openMenu('Verer Edive');
  for (const button of ['Add events', 'Wall of bubbles', 'Lamp out', 'Extra air', 'Add selected (3)'])
    await press(button);
  await sees(`Events ready for ${GAME}: 3`);
  for (const button of ['Triggers', 'Add trigger', 'Rose', 'Save']) await press(button);
  await closed();
  await press('Enable Verer Edive');
  return copyLink('Copy OBS URL', 'Link copied.');
}

async function setUpGoal({ press, openTab, copyLink }: Streamer) {
  await openTab('Overlays');
  await press('Add a Like goal');
  return copyLink('Copy link', 'Link copied');
}

async function setUpMuteWheel({ sees, press, tick, closed, openTab, copyLink }: Streamer) {
  await openTab('Play');
  await press('Open Mute Wheel');
  await tick('[data-tab=triggers]');
  // The same name is pressed twice on purpose: the first press opens the choice of gifts, the last
  // one confirms Rose.
  for (const button of ['Add trigger', 'Rose', 'Add trigger']) await press(button);
  await closed();
  await sees('Saved automatically');
  await press('Mute Wheel on');
  return copyLink('Copy link', 'Link copied.');
}

/**
 * Expects the server game to be the one on the Play page. The checkbox is picked by having no
 * role, which passes over any control that is built as a checkbox with a role of its own.
 */
async function startServer({ sees, press, tick }: Streamer) {
  await press('Edit gift events');
  await press('Set up');
  await sees('Any-version support');
  await tick('input[type=checkbox]:not([role])');
  await press('Set up server');
  await sees(`${SERVER_GAME} is ready`);
  await press('Start server');
  await sees('Gifts land in');
}

async function writeTicket({ sees, press, fill, openMenu }: Streamer) {
  await openMenu('Help & support');
  await press('Message the team');
  await fill('input[id$=title]', 'Thank you');
  await fill('textarea[id$=body]', 'What an evening.');
  await press('Send to the team');
  await sees("It's in. The team will pick it up.");
}

// The practice server is a script, which can't be java.exe.
test.skipIf(process.platform === 'win32')(
  'a new streamer sets everything up, streams with the practice audience, and logs out',
  async () => {
    // The three don't depend on each other, so they start side by side.
    const [{ home, env }, lamp, broadcaster] = await Promise.all([
      practiceDisk(),
      tool(),
      startBroadcaster(),
    ]);
    // The practice library lies inside the temporary home that `practiceDisk` made, and the
    // Minecraft port is a free one, so the run doesn't collide with a server that already listens
    // on this machine.
    const { screen } = await startApp({
      practice: true,
      idleWork: true,
      practiceLibrary: join(home, '.local', 'share', 'Steam'),
      env: { ...env, JAVA_HOME: '', KVR_DEV_MINECRAFT_PORT: String(await findFreePort(0)) },
    });
    const streamer = await patientStreamer(screen);
    const { sees, press, waitsFor, openTab, openMenu } = streamer;

    await answerFirstQuestions(streamer);
    await sees('Which game are you playing?');
    await addGame(streamer, GAME);
    await setUpGame(streamer);
    await addGiftEvent(streamer);
    // The overlay pages are opened as soon as their links exist and stay open, so they are already
    // listening when the stream starts.
    const banner = await broadcaster.open(await setUpBanner(streamer));
    await addScare(streamer, home);
    await addWebhook(streamer, lamp.url);
    await addSpeechRule(streamer);
    const wheel = await broadcaster.open(await setUpWheel(streamer));
    const goal = await broadcaster.open(await setUpGoal(streamer));
    const mute = await broadcaster.open(await setUpMuteWheel(streamer));
    await addGame(streamer, SERVER_GAME);
    // These two pages are waited on directly through the browser library, whose own default time
    // limit would otherwise apply in place of the streamer's.
    for (const { page } of [wheel, mute]) page.setDefaultTimeout(PATIENCE_MS);

    await openTab('Play');
    // Each errand above should have left exactly one of its kind on the game.
    for (const extra of ['1 jumpscare', '1 overlay', '1 webhook', '1 trigger']) await sees(extra);
    await waitsFor('the card on the banner', async () => (await banner.text()).includes('GROW A CORAL'));
    // Listening has to begin before the stream does, or the first sounds would be missed. The
    // result is a function that can be asked again and again.
    const heard = await heardSounds(screen.page);
    await press('Go LIVE');
    // All of these are awaited at once because they come in no fixed order, and some may be gone
    // again soon. Waiting for one after another could miss the wheel or the scare while still busy
    // with the goal.
    await Promise.all([
      sees('Grow a coral · fired'),
      wheel.page.waitForSelector('.lucky-stage'),
      reachesPhase(mute, 'spin'),
      waitsFor('likes on the goal', async () => /^[1-9]/.test(await goal.text())),
      waitsFor('a sound', async () => (await heard()).some(({ name }) => name.endsWith('.wav'))),
      waitsFor('speech', async () => (await heard()).some(({ name }) => name === 'speech')),
      waitsFor('the scare', async () => {
        // The scare is shown in a window of its own, so it is looked for by title among all the
        // browser's pages and not in the main one.
        const windows = await screen.page.browser().pages();
        return (await Promise.all(windows.map((window) => window.title()))).includes('Kelvori Overlay');
      }),
      waitsFor('the webhook', () => lamp.seen.length),
    ]);
    // The wait above ended only once a request was there, so the first entry exists.
    expect(lamp.seen[0]?.body).toMatchObject({ giftName: 'Rose' });

    // The stream is still on here: the second game is made the live one and its server is set up
    // before the session ends.
    await press('Make live');
    await sees('Server not set up');
    await startServer(streamer);
    await press('End LIVE');
    await sees("You're not live");

    await writeTicket(streamer);
    await openMenu('Settings');
    await press('Remove emoji');
    // The setting's name and its state are separate pieces of text, so the pattern allows any
    // white space between them, line breaks included.
    await waitsFor('the setting to be off', async () => /most emoji\s+Off/.test(await screen.text()));
    await openMenu('Log Out');
    await sees('Welcome back');
  },
  5 * PATIENCE_MS,
);
