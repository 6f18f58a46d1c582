// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { ModStripState } from '#launcher/features/mod-setup/mod-state.ts';
import type { LaunchStatus } from '#launcher/features/mod-setup/use-launch-status.ts';
import { t } from '#launcher/kit/text.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameTrouble } from '#shared/games/game-status.ts';
import { connectionStep } from './connection-step.tsx';
import { hasOpenUpdate, modStep } from './mod-step.ts';
import { ReadinessView } from './readiness-view.tsx';

/**
 * The cast allows an object with just a few fields. `modFileUrl` has to be set, or the 'setup'
 * case would give the disabled "Mod coming soon" row.
 */
const game = {
  name: 'Harbor',
  modFileUrl: 'https://mods.example/harbor.zip',
  modVersion: '2.0',
} as CatalogGame;
const open = () => {};
/**
 * A launch that is possible but not yet asked for. Each case overrides only the fields it is
 * about.
 */
const idle: LaunchStatus = {
  isPending: false,
  awaitingConnect: false,
  requestLaunch: open,
  ready: true,
  isHeld: false,
  disabledReason: null,
};

interface Facts {
  state: ModStripState;
  launch?: Partial<LaunchStatus>;
  isConnected?: boolean;
  trouble?: GameTrouble;
  onFix?: () => void;
  modAuth?: 'ok' | 'mod_outdated';
}

/**
 * Builds the two rows from one set of facts. The flag for an open update comes from the real
 * `hasOpenUpdate`, so the cases also test that both rows agree on who gets the primary button.
 */
function stepsOf(facts: Facts) {
  const { state, launch, isConnected = false, trouble, onFix, modAuth = 'ok' } = facts;
  // With no status and no error, the 'setup' state skips the failed check and reaches the install
  // row.
  const strip = {
    state,
    status: undefined,
    setupError: null,
    isGtaV: false,
    openWizard: open,
    openIl2cppRepair: open,
    openConflictRecovery: open,
  };
  // No obstacle and a possible launch keep the early returns for those two out of play, so the
  // cases reach the branches about the launch.
  const connection = {
    name: game.name,
    isConnected,
    obstacle: null,
    trouble,
    canLaunch: true,
    launch: { ...idle, ...launch },
    onFix,
    hasOpenUpdate: hasOpenUpdate(strip, modAuth),
  };
  return [modStep(t, game, strip, modAuth), connectionStep(t, connection)];
}

const ready: ModStripState = { kind: 'ready', modVersion: '2.0' };
/**
 * The connection row then carries a disabled "Launch Harbor", but the mod's row is the first open
 * one with a button, so only "Install & Set Up" is expected.
 */
const notReady = { ready: false, disabledReason: 'Install Harbor first' };

// The expected buttons are in document order. A small "Launch" sits inside its row and the primary
// button comes below the list, which is why 'Launch' stands before 'Update mod'.
test.each<[string, Facts, string[]]>([
  ['not installed', { state: { kind: 'setup' }, launch: notReady }, ['Install & Set Up']],
  [
    'in conflict',
    { state: { kind: 'conflict' }, launch: { ready: false, isHeld: true } },
    ['Review mod conflict'],
  ],
  ['out of date', { state: { kind: 'update', subtitle: '' } }, ['Launch', 'Update mod']],
  ['refusing signed commands', { state: ready, modAuth: 'mod_outdated' }, ['Launch', 'Update mod']],
  ['installed', { state: ready }, ['Launch Harbor']],
  ['starting', { state: ready, launch: { isPending: true } }, ['Launching…']],
  ['awaited', { state: ready, launch: { awaitingConnect: true } }, ['Relaunch Harbor']],
  ['still loading', { state: ready, trouble: 'loading' }, ['Relaunch Harbor']],
  ['not loading', { state: ready, onFix: open }, ['Fix it']],
  ['connected', { state: ready, isConnected: true }, []],
])('a mod that is %s has one thing to do next', (_, facts, buttons) => {
  renderPage(<ReadinessView steps={stepsOf(facts)} />);
  // The whole list is compared, so one button too many fails a case just like a missing one.
  expect(screen.queryAllByRole('button').map(({ textContent }) => textContent)).toEqual(buttons);
  // "Ready" appears only when both rows are done, and in these cases that is exactly when there is
  // no button left.
  expect(screen.queryByText('Ready') !== null).toBe(buttons.length === 0);
});
