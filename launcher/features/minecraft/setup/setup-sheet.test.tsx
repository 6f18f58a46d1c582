// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPage } from '#launcher/testing/render-page.tsx';
import type { Api } from '#shared/channels/table.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type {
  McServerConfig,
  McServerState,
  McSetupPlan,
  McSetupProgress,
} from '#shared/minecraft/server.ts';
import { ok } from '#shared/result.ts';
import { SetupSheet } from './setup-sheet.tsx';

const game = partial<CatalogGame>({ id: 'blocks', name: 'Blockfolk' });
/**
 * Its folder and memory differ from those of `stored`, `/documents` against `/mine` and 2 GB
 * against 6, so what is sent tells which of the two the form started from.
 */
const plan = partial<McSetupPlan>({
  items: [],
  defaultDir: '/documents',
  recommendedRamGb: 2,
  serverVersion: '1.21',
});
const stored = { serverDir: '/mine', ramGb: 6, admin: { mode: 'username', username: 'Mira' } } as const;
/**
 * What a ticked form and a retried migration both have to send: the stored folder, memory and
 * admin, with `auto` because the plan names no Java found on the PC.
 */
const asStored = {
  gameId: 'blocks',
  targetDir: '/mine',
  ramGb: 6,
  admin: stored.admin,
  acceptEula: true,
  java: { kind: 'auto' },
};

/**
 * By default an update whose first step hasn't begun, which the sheet reads as still backing up.
 */
const run = (change: Partial<McSetupProgress> = {}): McSetupProgress => ({
  gameId: 'blocks',
  kind: 'migrate',
  steps: [{ key: 'java', state: 'waiting' }],
  done: false,
  error: null,
  startedAt: 1,
  ...change,
});

/**
 * Renders the sheet as opened by hand, not for a run, and returns the setup stub so that a test
 * can check what was sent. `api` is spread last, so a test can replace any of the stubs.
 */
function open(progress: McSetupProgress | null, api: ApiStubs = {}) {
  // Answers with a run of kind `setup`. Its title, "Setting up Blockfolk…", is how the tests see
  // that the sheet has moved on to the new run.
  const mcSetupV2 = vi.fn<Api['mcSetupV2']>(async () => ok(run({ kind: 'setup' })));
  const config = partial<McServerConfig>({ ...stored, stack: 'v2', eulaAccepted: true });
  renderPage(<SetupSheet game={game} followsRun={false} onClose={() => {}} onStart={() => {}} />, {
    api: {
      mcGetSetupPlan: async () => ok(plan),
      mcGetSetupProgress: async () => ok(progress),
      mcGetServerState: async () => ok(partial<McServerState>({ config })),
      mcSetupV2,
      ...api,
    },
  });
  return mcSetupV2;
}

test("a plan that failed is asked for again, and the form starts from the streamer's server", async () => {
  const mcGetSetupPlan = vi.fn<Api['mcGetSetupPlan']>(async () => ({
    ok: false,
    code: 'PLAN_ERROR',
    message: 'No plan',
  }));
  const sent = open(null, { mcGetSetupPlan });
  // Allows 5 seconds for the failure to show, where the library's default is 1.
  await screen.findByText('No plan', {}, { timeout: 5000 });
  // Has to come before the click, so that the request made by "Try again" is the one that
  // succeeds.
  mcGetSetupPlan.mockResolvedValue(ok(plan));
  fireEvent.click(screen.getByText('Try again'));
  // The box may be ticked before the new plan is in. The tick must outlast its arrival, as edits
  // are kept apart from the defaults.
  fireEvent.click(screen.getByRole('checkbox'));
  // The button needs both the tick and the plan, and the plan arrives asynchronously.
  await vi.waitFor(() => expect(screen.getByText('Set up server')).toHaveProperty('disabled', false));
  fireEvent.click(screen.getByText('Set up server'));
  await screen.findByText('Setting up Blockfolk…');
  expect(sent).toHaveBeenCalledExactlyOnceWith(asStored);
});

test('a Java path that was copied with quotes and a long name with an at-sign are sent without them', async () => {
  const sent = open(null);
  const user = userEvent.setup();
  await user.click(await screen.findByRole('checkbox'));
  const name = screen.getByLabelText<HTMLInputElement>('Minecraft username');
  await user.clear(name);
  // The name is 16 characters long after the at-sign. The `x` typed at position 3 is one too many
  // and must leave no trace in what is sent.
  await user.paste('@Sixteen_Letters1');
  await user.type(name, 'x', { initialSelectionStart: 3, initialSelectionEnd: 3 });
  await user.click(screen.getByText('Advanced'));
  await user.click(screen.getByLabelText('Choose manually'));
  await user.click(screen.getByLabelText('Path to java.exe'));
  // The quotes around the path must go, while the space inside it stays.
  await user.paste('"C:\\Program Files\\Java\\bin\\java.exe"');
  await user.click(screen.getByText('Set up server'));
  // Compares just the two tidied values; the other choices are covered by `asStored` in other
  // tests.
  expect(sent.mock.calls[0]?.[0]).toMatchObject({
    admin: { username: 'Sixteen_Letters1' },
    java: { path: 'C:\\Program Files\\Java\\bin\\java.exe' },
  });
});

test('a run that began elsewhere claims its backup only afterwards, and ends in its result', async () => {
  // The sheet wasn't opened for a run, yet an unfinished one takes it over.
  open(run());
  await screen.findByText('Backing up your world first…');
  // One active step is enough for the sheet to say that the backup is behind it.
  await push('onMcSetupProgress', run({ steps: [{ key: 'java', state: 'active' }] }));
  await screen.findByText('Your world was backed up first, so nothing is lost.');
  // The result stays in view because the sheet switched to the run while it was going. A run that
  // was already done without an error would have given way to the form.
  await push('onMcSetupProgress', run({ done: true }));
  await screen.findByText('Blockfolk is ready');
});

test('a migration that filled the disk halfway is finished by a setup with the stored values', async () => {
  // Done and failed at once. The error alone makes the sheet show this run, without `followsRun`.
  const sent = open(run({ done: true, error: { code: 'DISK_FULL', message: 'No space' } }));
  await screen.findByText(/Free up some disk space/);
  // Nothing was submitted from this sheet, so the retry can't repeat earlier choices and goes
  // through the server update instead.
  fireEvent.click(screen.getByText('Retry'));
  await screen.findByText('Setting up Blockfolk…');
  expect(sent).toHaveBeenCalledExactlyOnceWith(asStored);
});
