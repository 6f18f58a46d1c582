/*
 * Follows support tickets through the help page: writing one with pictures, reading threads,
 * replying, and coping with refused, slow or lost answers. The tests start from accountDesk and
 * steer the service with faults, with hold to keep a request waiting, and with control.ticket to
 * act as the team. Typed text is checked with typedIn, while sent lists the requests made, which
 * shows whether a retry posted something twice.
 */
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { avatarPng } from '#local-service/art/png.ts';
import { accountDesk } from '../harness/account-pages.ts';
import { axeFindings } from '../harness/axe.ts';
import { chooseFiles } from '../harness/dialogs.ts';

const TITLE = 'input[id$=title]';
const BODY = 'textarea[id$=body]';
const REPLY = 'textarea[aria-label="Your reply"]';
const LIST = 'section[aria-label="Your tickets"]';
/**
 * Finds the scrolling box by what it directly contains, as place needs the element whose scrollTop
 * moves.
 */
const THREAD = 'div:has(> [data-part=unit])';
const DOOR = 'button[aria-pressed]::-p-text(Message the team)';

test('a first ticket with screenshots outlasts leaving the page, a refusal and a slow service', async () => {
  const desk = await accountDesk((account) => {
    account.tickets = [];
  });
  const { screen, page, control, click, typedIn, sent } = desk;
  const folder = join(desk.userData, 'shots');
  await mkdir(folder);
  const files = {
    'a.png': avatarPng('a'),
    'b.png': avatarPng('b'),
    'c.png': avatarPng('c'),
    'huge.png': Buffer.alloc(6_000_000),
  };
  for (const [name, bytes] of Object.entries(files)) await writeFile(join(folder, name), bytes);

  await desk.open('Help & support');
  await screen.sees('No tickets yet.');
  expect(await axeFindings(page)).toEqual([]);
  await screen.press('Message the team');
  await page.locator(TITLE).fill('No sound');
  await page.type(BODY, 'Since today.');
  await screen.press('Which game');
  await click('button::-p-text(Add image)');
  // All four files are picked at once. The 6,000,000 byte one is refused for its size and the
  // other three stay, hence 3 of 5 later.
  await chooseFiles(screen, 'Select Image', folder, Object.keys(files));
  await screen.sees('huge.png is over 5 MB.');
  expect(await axeFindings(page)).toEqual([]);

  await desk.goHome();
  await desk.open('Help & support');
  await click(DOOR);
  await screen.sees('3 of 5');
  control.fault('POST /api/tickets', { code: 'RATE_LIMITED', status: 429, times: 1 });
  await screen.press('Send to the team');
  await screen.sees("You've opened 10 tickets in the last hour.");
  // The second line was added by pressing the game button. Text and pictures must survive both
  // leaving the page and the refused send.
  expect(await typedIn(BODY)).toBe('Since today.\nGame: Skyward Isles');

  // b.png goes missing after it was chosen but before the ticket is sent. The ticket must still be
  // made, with a.png and c.png attached and one picture reported as failed.
  await rm(join(folder, 'b.png'));
  // While the request is held, the form is closed and opened again. It must come back read-only,
  // and pressing its Sending… button must not send another ticket.
  const release = desk.hold('POST /api/tickets');
  await screen.press('Send to the team');
  await screen.press('Cancel');
  await click(DOOR);
  await page.waitForSelector(`${BODY}[readonly]`);
  await screen.press('Sending…');
  release();
  await screen.sees("1 of your screenshots didn't attach.");
  await screen.sees('2 of 5 images');
  await page.waitForSelector(`${REPLY}:focus`);
  // One request was refused and one went through; a third would mean that the press during sending
  // had counted.
  expect(sent('POST /api/tickets')).toHaveLength(2);
  expect(await desk.textOf(LIST)).not.toContain('Draft');
});

test('tickets are read one at a time, and a long thread keeps its place', async () => {
  const desk = await accountDesk();
  const { screen, page, control, click, textOf } = desk;
  await desk.open('Help & support');
  await page.waitForSelector('[aria-label="Account: 1 new support replies"]');
  expect(await textOf(THREAD)).toMatch(/New reply.*which version of the mod/s);
  expect(await textOf(`${LIST} [data-unread]`)).toMatch(/Sounds crackle.*1 new/s);
  expect(await axeFindings(page)).toEqual([]);

  await click(`${LIST} ::-p-text(Sounds crackle)`);
  await screen.sees('sound-devices.txt');
  // The exact label without a count means that opening the ticket has marked its reply as read.
  await page.waitForSelector('[aria-label="Account"]');
  // below is the height hidden under the visible part. With a scrollHeight of 1000, a scrollTop of
  // 300 and a clientHeight of 600, below is 100 and third is 200.
  const place = () =>
    page.$eval(THREAD, ({ scrollTop, scrollHeight, clientHeight }) => ({
      scrollTop,
      below: scrollHeight - scrollTop - clientHeight,
      third: clientHeight / 3,
    }));
  expect(await place()).toMatchObject({ scrollTop: 0, below: 0 });
  await click('[data-part=earlier]');
  await screen.sees('My gift sounds crackle');
  const { scrollTop, below, third } = await place();
  // Once earlier messages are shown, the view rests a third of its own height above the end. The
  // margin of 2 pixels allows for rounding.
  expect(Math.abs(below - third)).toBeLessThan(2);
  // Eight lines make the reply field taller and the thread shorter. More is then hidden below, but
  // scrollTop must stay, so the text being read doesn't jump.
  await page.locator(REPLY).fill('A reply that needs room.\n'.repeat(8));
  await expect.poll(async () => (await place()).below).toBeGreaterThan(below);
  expect((await place()).scrollTop).toBe(scrollTop);

  // The open ticket's own refresh brings the reply, and the other ticket's count with it.
  control.ticket('ticket-3').reply('Trains are on the list.');
  control.ticket('ticket-5').reply('Any news?');
  await screen.sees('Any news?');
  expect((await place()).below).toBeLessThan(2);
  await expect.poll(() => textOf(`${LIST} [data-unread]`)).toContain('trains');
  // Two replies arrived, but the one in the open ticket counts as read, which leaves 1.
  await page.waitForSelector('[aria-label="Account: 1 new support replies"]');

  const read = await desk.ask('getTicket', 'ticket-2');
  // The answer for ticket-2 is its own data with the first part of each attachment address
  // replaced by 0, so the links it carries aren't those the service gave out.
  const expired = JSON.stringify(read.ok && read.data).replace(/\/attachments\/\w+\./g, '/attachments/0.');
  control.fault('GET /api/tickets/ticket-2', { data: { ticket: JSON.parse(expired) } });
  // window.open is replaced by a function that only notes the address, so the test can fetch it
  // and expect a 200.
  await page.evaluate(() =>
    Object.assign(window, { open: (url: string) => Object.assign(window, { opened: url }) }),
  );
  await click(`${LIST} ::-p-text(Overlay looks blurry)`);
  // naturalWidth is 0 until an image has loaded, so this waits for the picture itself, not just
  // for its element.
  await page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('[alt="overlay-22.png"]')?.naturalWidth,
  );
  await click('[alt="overlay-22.png"]');
  const opened = await page.waitForFunction(() => Reflect.get(window, 'opened'));
  expect((await fetch(await opened.jsonValue())).status).toBe(200);
});

test('nothing that was typed is lost: not to a send, a closed ticket or a reload', async () => {
  const desk = await accountDesk();
  const { screen, page, control, click, typedIn, sent } = desk;
  const MESSAGES = 'POST /api/tickets/ticket-1/messages';
  await desk.open('Help & support');
  await click(DOOR);
  await page.locator(BODY).fill('An older draft.');
  await screen.press('Cancel');

  control.fault(MESSAGES, { code: 'RATE_LIMITED', status: 429, times: 1 });
  await page.locator(REPLY).fill('Version 2.4.1');
  await page.keyboard.press('Enter');
  await screen.sees("Couldn't send.");
  const release = desk.hold(MESSAGES);
  await screen.press('Try again');
  await click(`${LIST} ::-p-text(trains)`);
  await screen.sees('every evening');
  await click(`${LIST} ::-p-text(Gulls)`);
  await screen.sees('Sending…');
  await page.focus(REPLY);
  await page.keyboard.press('End');
  // The line break is typed as Enter while the first reply is still on its way. It must not send
  // anything, and once the answer comes only the sent part may leave the field.
  await page.keyboard.type('\n And one more');
  release();
  await expect.poll(() => typedIn(REPLY)).toBe('And one more');
  // The refused try and its retry carry the same body, without the words added in between.
  expect(sent(MESSAGES)).toEqual(Array(2).fill({ body: 'Version 2.4.1' }));

  control.ticket('ticket-1').close();
  await screen.sees('The team closed this ticket.');
  await screen.press('Send as a new message');
  await page.waitForSelector(BODY);
  // The unsent reply is added to the older draft after a blank line instead of replacing it.
  expect(await typedIn(BODY)).toBe('An older draft.\n\nAnd one more');
  await screen.press('Cancel');
  await screen.sees('This ticket is closed');

  await screen.press('Clear cache & reload');
  await screen.sees('“An older draft.');
  await screen.press('Keep writing');
  await desk.open('Settings');
  await screen.press('Clear cache & reload');
  await screen.sees('Clear cache and reload?');
  // Waiting for the navigation starts before the click, because a fast reload could otherwise be
  // over before anyone listens.
  await Promise.all([page.waitForNavigation(), click('dialog ::-p-text(Clear cache & reload)')]);
});

test('a lost answer sends neither a reply nor a ticket a second time', async () => {
  const desk = await accountDesk();
  const { screen, page, control, click, typedIn, sent } = desk;
  await desk.open('Help & support');
  const routes = ['POST /api/tickets/ticket-1/messages', 'POST /api/tickets'];
  // The service carries out the request but its answer never arrives. The app sees a failure
  // although the message or ticket exists, so a retry must find that out without a second POST.
  for (const route of routes) control.fault(route, { done: true, drop: true, times: 1 });
  await page.locator(REPLY).fill('Version 2.4.1');
  await page.keyboard.press('Enter');
  await screen.sees("Couldn't send.");
  await screen.press('Try again');
  await expect.poll(() => typedIn(REPLY)).toBe('');

  await click(DOOR);
  await page.locator(TITLE).fill('No sound');
  await page.locator(BODY).fill('Since today.');
  await screen.press('Send to the team');
  await screen.sees('Your text is still here.');
  await screen.press('Send to the team');
  await page.waitForSelector(`${LIST} ::-p-text(No sound)`);
  expect(routes.map((route) => sent(route).length)).toEqual([1, 1]);
});

test('list and pane say that the service is away and recover, while the doors work', async () => {
  const desk = await accountDesk();
  const { screen, page, control, click } = desk;
  const liftList = control.fault('GET /api/tickets', { code: 'FORBIDDEN', status: 403 });
  const liftTicket = control.fault('GET /api/tickets/ticket-*', { code: 'FORBIDDEN', status: 403 });
  // The reload comes after both faults are set, so no tickets loaded earlier can fill the page.
  await page.reload();
  await desk.open('Help & support');
  await screen.sees("Couldn't load your tickets");
  await click(DOOR);
  await screen.press('Cancel');
  await screen.press('Open setup');
  await page.waitForSelector('dialog[open]');
  await page.keyboard.press('Escape');

  // List and ticket recover separately: with the list back, the pane still reports its own
  // failure.
  liftList();
  await screen.press('Try again');
  await screen.sees("Couldn't load this ticket");
  // A ticket that couldn't be shown must not be marked as read, or its new reply would go
  // unnoticed.
  expect(desk.wasAsked('/read')).toBe(false);
  liftTicket();
  await screen.press('Try again');
  await screen.sees('A combo of 300 roses.');
});
