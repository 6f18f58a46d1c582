/*
 * Drives the webhooks page in a browser against a practice service, with small HTTP tools as the
 * receiving end. The tests fill an account, click through the page, and compare what it says with
 * what the service has stored or the tools have received. Through control they bring in gifts and
 * make requests fail, lag or hang. A tool's seen list grows in order of arrival, so an index into
 * it depends on the steps before.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { heardSounds } from '../harness/heard-sounds.ts';
import { tool } from '../harness/tool.ts';
import { openWebhooks, webhook, webhooksDesk } from '../harness/webhooks-desk.ts';

const REFUSED = { code: 'VALIDATION_ERROR', status: 400, times: 1 };
/**
 * Turns the first run of 13 digits, the length of today's times in milliseconds, into a fixed
 * word, so a preview and a delivery made moments apart compare equal.
 */
const withoutTime = (text: string) => text.replace(/\d{13}/, 'TIME');

test('a first webhook is made from an idea and tested, and the stream follows each change', async () => {
  const { seen, url } = await tool();
  const desk = await webhooksDesk((account) =>
    Object.assign(account, { webhooks: [], sounds: [], scares: [] }),
  );
  const { screen, page, control, click, activate, type, focused, closed, stored, goLive } = desk;
  const heard = await heardSounds(page);
  await page.locator('button ::-p-text(Flash your room lights)').click();

  await click('Create webhook');
  await screen.sees('Enter a URL.');
  expect(await focused()).toBe('Address');
  await type('Address', `${url}/for-/on`);
  // Three presses, one for each character of "/on", put the caret right behind "/for-". Name then
  // inserts its placeholder there and the exclamation mark must land behind it, which gives
  // "/for-Pixel%20Panda!/on" in the preview.
  for (const _ of '/on') await page.keyboard.press('ArrowLeft');
  await click('Name');
  await page.keyboard.type('!');
  await screen.sees('…/for-Pixel%20Panda!/on');

  await click('Add a new sound');
  await chooseFiles(screen, 'Select Audio File', `${process.cwd()}/launcher/features/sound/connection`, [
    'connected.wav',
  ]);
  await page.waitForSelector('dialog li[data-chosen] ::-p-text(connected.wav)');
  await click('Send a test');
  await screen.sees('you heard connected');
  expect(seen).toMatchObject([{ method: 'POST', path: '/for-Test%20User!/on', body: { test: true } }]);
  expect(await axeFindings(page)).toEqual([]);

  // The wait box commits as it is left for Save.
  await type('Wait between sends', '0');
  // The refused attempt must store nothing and keep the dialog open, so that the second click
  // leaves exactly one webhook.
  control.fault('POST /api/webhook-mappings', REFUSED);
  await click('Create webhook');
  await screen.sees("Couldn't save");
  await click('Create webhook');
  await closed();
  // The test ran before the webhook was saved, yet its result must carry over to the new row.
  await screen.sees('Test worked');
  expect(stored()).toMatchObject([{ giftId: 'tiktok-rose', cooldownMs: 0 }]);
  expect(await axeFindings(page)).toEqual([]);

  await goLive();
  await screen.sees("Sending while you're LIVE");
  control.relay.gift('Rose');
  const live = await until('the delivery', () => seen[1]);
  // Takes the key from each line that starts with a quoted one; the address and lone braces drop
  // out. The comparison below also fails when the keys come in a different order.
  const previewed = await page.$$eval('[aria-label="What your tool gets"] p > code', (lines) =>
    lines.flatMap(({ textContent }) => /^"(\w+)"/.exec(textContent ?? '')?.[1] ?? []),
  );
  expect(Object.keys(live.body)).toEqual(previewed);
  await expect
    .poll(async () => (await heard()).filter(({ name }) => name === 'connected.wav').length)
    .toBe(2);

  await click('Change the address of Rose');
  await click('Show');
  await type('Address', `${url}/second`);
  await click('Save changes');
  await closed();
  expect(await screen.text()).not.toContain('Test worked');
  // A gift sent before the stream has taken over the change may still go to the old address, so
  // gifts are repeated until the latest delivery is at the new one.
  await until('the new address', () => {
    control.relay.gift('Rose');
    return seen.at(-1)?.path === '/second';
  });

  await activate('More for Rose');
  await click('Delete…', 'menuitem');
  await click('Delete');
  await screen.sees('Add your first webhook below');
  expect(stored()).toEqual([]);
});

test('a test delivers what is previewed, and each failure gets its own words', async () => {
  const good = await tool();
  // Answers 404 to the first request and 500 to the second, the order in which Faulty is tested
  // below.
  const bad = await tool([404, 500]);
  const silent = await tool(['silence']);
  const gone = await tool();
  gone.close();
  const host = good.url.replace('http://', '');
  const previewed = [
    webhook('Bare', good.url),
    webhook('Query', `${good.url}/on?sender=me&by={nickname}#top`, { method: 'GET', trigger: 'follower' }),
    webhook('Locked', `http://ann:open%20sesame@${host}/{username}?face={userPicture}`),
  ];
  const { screen, page, click, focused, closed } = await webhooksDesk((account) => {
    account.webhooks = [
      webhook('Silent', silent.url),
      webhook('Closed', gone.url),
      webhook('Faulty', bad.url),
      ...previewed,
    ];
  });
  // Started first and checked near the end, so that the wait for an answer that never comes runs
  // alongside the other checks.
  await click('Test Silent');

  await click('On Test', 'radio');
  for (const [at, { id, method }] of previewed.entries()) {
    await click(`Show ${id} on the right`);
    await click(`Test ${id}`);
    // Only the three previewed webhooks call this tool so far, one at a time, so their position is
    // also that of their delivery.
    const { path, body } = await until('the test', () => good.seen[at]);
    const [address = '', ...lines] = await page.$$eval(
      'section[aria-label="What your tool gets"] p > code',
      (all) => all.map(({ textContent }) => textContent ?? ''),
    );
    // A fragment stays with the client, so "#top" is shown but not received. For Locked the match
    // also means that the login part of the address isn't shown.
    expect(withoutTime(address).replace('#top', '')).toBe(withoutTime(good.url + path));
    if (method === 'POST') {
      // Rebuilds the body from the lines that open with a quote. Comparing it as text makes the
      // order of the keys count.
      const shown = JSON.parse(`{${lines.filter((line) => line.startsWith('"')).join('')}}`);
      expect(withoutTime(JSON.stringify(shown))).toBe(withoutTime(JSON.stringify(body)));
    }
  }
  // The password is written with %20 and must be decoded to a blank before it is encoded for the
  // header.
  expect(good.seen[2]?.headers.authorization).toBe(`Basic ${btoa('ann:open sesame')}`);

  for (const [name, words] of [
    ['Closed', 'Nothing answered'],
    ['Faulty', 'Address not found (404)'],
    ['Faulty', 'Your tool had a problem (500)'],
  ] as const) {
    await click(`Test ${name}`);
    await screen.sees(words);
  }
  await screen.sees('No answer ·');
  // Silent, Closed and Faulty; Faulty failed twice but counts once.
  await screen.sees('3 webhooks failed their last test');

  await click('Fix the address for Closed');
  await screen.sees("Test didn't work? Check these");
  expect(await focused()).toBe('Address');
  await page.keyboard.sendCharacter(good.url);
  await click('Send a test');
  await screen.sees('200 OK · it worked');
  await page.keyboard.press('Escape');
  await screen.sees('Discard your changes?');
  await page.keyboard.press('Escape');
  await click('Save changes');
  await closed();
  await page.waitForSelector('#webhook-row-Closed ::-p-text(Test worked)');
  await screen.sees('2 webhooks failed their last test');
});

test('with a slow service the stream does what the page shows, and no address is on screen', async () => {
  const { seen, url } = await tool();
  const desk = await webhooksDesk((account) => {
    account.webhookProfiles.push({ id: 'calm', name: 'Calm' });
    account.webhooks = [
      webhook('Lamp', `${url}/hush-lamp`),
      webhook('Fan', `${url}/fan`, { profileId: 'calm' }),
      webhook('Horn', `${url}/horn`, { profileId: 'calm' }),
      webhook('Disco', `${url}/disco`, { profileId: 'profile-party' }),
      webhook('Cloud', 'https://hush.example.com/hush?by={nickname}', { trigger: 'share' }),
    ];
  });
  const { screen, page, control, click, activate, closed, stored, goLive } = desk;
  await click('Show Cloud on the right');
  await screen.sees('hush.example.com');
  await goLive();
  await screen.sees("Sending while you're LIVE");
  await click('Edit Cloud');
  await click('See exactly what your tool gets');
  await screen.sees('For developers');
  // This is the whole markup, so an address left in an attribute or a hidden element would count
  // as well.
  expect(await page.content()).not.toContain('hush');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await closed();

  // Only the first switch of profile and the first change to a webhook are slow. If the page
  // didn't keep its requests in order, Party could take effect after Calm, and the first Disable
  // Fan after the later flips.
  control.fault('PUT /api/webhook-profiles/active', { delayMs: 600, times: 1 });
  control.fault('PATCH /api/webhook-mappings/*', { delayMs: 600, times: 1 });
  await click('Party 1');
  await click('Calm 2');
  for (const name of ['Disable Fan', 'Enable Fan', 'Disable Fan']) await activate(name, 'switch');
  const flips = () => control.requests.filter(({ path }) => path.endsWith('/Fan')).map(({ body }) => body);
  await expect.poll(flips).toEqual([{ enabled: false }, { enabled: true }, { enabled: false }]);
  // With Calm active and Fan off, one gift must cause exactly one delivery, to the horn. An
  // attempt made before the stream has caught up can bring other deliveries and is repeated.
  await until('a gift that only the horn answers', async () => {
    const before = seen.length;
    control.relay.gift('Rose');
    await until('the horn', () => seen.slice(before).some(({ path }) => path === '/horn'), 1000);
    return seen.length === before + 1;
  });
  expect(stored().find(({ id }) => id === 'Fan')?.enabled).toBe(false);

  control.fault('PATCH /api/webhook-mappings/*', REFUSED);
  await activate('Enable Fan', 'switch');
  await screen.sees("Couldn't change Fan");
  await page.waitForSelector('[aria-label="Enable Fan"]');

  await activate('More for Fan');
  await activate('Copy to Party', 'menuitem');
  await screen.sees('Copied Fan to Party');
  expect(stored().at(-1)).toMatchObject({ name: 'Fan', profileId: 'profile-party', enabled: false });
  await activate('More for Horn');
  await activate('Move to Profile 1', 'menuitem');
  await screen.sees('Moved Horn to Profile 1');
  // Calm is the running profile, so deleting it must hand over to Profile 1. Horn was moved out
  // first.
  await activate('More for Calm');
  await activate('Delete profile…', 'menuitem');
  await activate('Delete profile');
  await screen.sees('Only Profile 1 is running');
  await activate('More for Profile 1');
  await activate('Rename…', 'menuitem');
  await page.keyboard.type('Everyday\n');
  await screen.sees('Only Everyday is running');

  await activate('Hide addresses on LIVE', 'switch');
  await screen.sees('hush.example.com');
  await desk.quit();
  const again = await desk.reopen();
  await openWebhooks(again);
  await again.sees('Only Everyday is running');
  await again.page.waitForSelector('[title^="Addresses can hold"] input:not(:checked)');
});

test('a webhook whose answer was lost is there once, as it was saved last, and a live stream calls it', async () => {
  const { seen, url } = await tool();
  const { screen, control, click, type, closed, stored, goLive } = await webhooksDesk((account) => {
    account.webhooks = [webhook('Lamp', `${url}/lamp`)];
  });
  await goLive();
  await screen.sees("Sending while you're LIVE");
  await click('Add webhook');
  await type('Address', `${url}/first`);
  let arrive = () => {};
  const heldBy = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  control.fault('POST /api/webhook-mappings', { heldBy, times: 1 });
  await click('Create webhook');
  // The request has to reach the service before the connection is cut, or there would be no
  // webhook whose answer is lost.
  await until('the request', () =>
    control.requests.some(({ method, path }) => method === 'POST' && path === '/api/webhook-mappings'),
  );
  await control.offline(true);
  await screen.sees("Couldn't save");
  arrive();
  await until('the webhook', () => stored().length === 2);
  await control.offline(false);

  await click('Show');
  await type('Address', `${url}/second`);
  // The page was told of no success, while the service already holds the webhook with /first.
  // Creating again must change that one: two webhooks in the end, not three.
  await click('Create webhook');
  await closed();
  expect(stored().map((hook) => hook.url)).toEqual([`${url}/lamp`, `${url}/second`]);
  await until('the delivery', () => {
    control.relay.gift('Rose');
    return seen.some(({ path }) => path === '/second');
  });
  expect(seen.map(({ path }) => path)).not.toContain('/first');
});
