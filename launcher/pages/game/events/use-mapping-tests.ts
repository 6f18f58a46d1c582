/*
 * Runs the test of a gift event in one of two ways. A keyboard game's keys are pressed after a
 * countdown; other games get their commands sent through `fireTest`, with the sound. Either way
 * the outcome is kept by mapping id as text with a mark in front, and a second click on the same
 * row stops what the first one began.
 */
import { useEffect, useRef } from 'react';
import { reasonOf } from '#launcher/data/error-words.ts';
import { useTestKeys } from '#launcher/data/keyboard.ts';
import { NICKNAME_SETTINGS_DEFAULTS, useNicknameSettings } from '#launcher/data/live.ts';
import { readServiceUrl } from '#launcher/data/system.ts';
import { playCachedAudio } from '#launcher/features/sound/remote-sound.ts';
import { useT } from '#launcher/kit/text.ts';
import type { AudioUpload, CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import { commandPace } from '#shared/games/engines.ts';
import { parseKeys } from '#shared/rules/key-chord.ts';
import { testViewerPicture } from '#shared/rules/test-viewer.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { CommandResult, SendGameCommand } from '../controller/try-command.ts';
import { tryCommand } from '../controller/try-command.ts';
import type { TestState } from '../controller/use-test-states.ts';
import { useTestStates } from '../controller/use-test-states.ts';
import { DEFAULT_HOLD_MS } from '../gift-event-editor/draft/mapping-drafts.ts';
import { fireTest } from './fire-test.ts';
import { testParams } from './test-params.ts';
import type { KeyboardSettings } from './use-keyboard-settings.ts';

/** The result begins with "✓" or "✗". */
export type MappingTestState = TestState<string>;

export interface TestOptions {
  liveGame: CatalogGame;
  commandsById: ReadonlyMap<string, GameCommand>;
  audioUploadsById: ReadonlyMap<string, AudioUpload>;
  isKeyboard: boolean;
  /**
   * Its countdown is shared by all rows, so one key test can wait at a time.
   */
  keyboard: KeyboardSettings;
  sendGameCommand: SendGameCommand;
  showActionError: (message: string) => void;
}

/** Test-fires gift events in the running game. */
export function useMappingTests(options: TestOptions) {
  const { liveGame, commandsById, audioUploadsById, isKeyboard, keyboard, sendGameCommand } = options;
  const t = useT();
  const { data: nicknames = NICKNAME_SETTINGS_DEFAULTS } = useNicknameSettings();
  const pressKeys = useTestKeys(liveGame.id).mutateAsync;
  const [mappingTestStates, show] = useTestStates<string>();
  // Command tests in progress, by mapping id. An entry here is what turns the next click into a
  // stop.
  const running = useRef(new Map<string, AbortController>());
  useEffect(() => {
    // The map is never replaced, so on unmount this still holds the tests that run at that moment.
    const tests = running.current;
    return () => {
      for (const test of tests.values()) test.abort();
    };
  }, []);

  // Reads the service's address for each command, because the test viewer's picture is served from
  // there.
  async function send(
    command: GameCommand,
    commandParams: string | null | undefined,
  ): Promise<CommandResult> {
    const url = await readServiceUrl();
    const params = testParams(command, commandParams, nicknames, testViewerPicture(url));
    return tryCommand(sendGameCommand, liveGame, command, params ?? undefined);
  }

  function testKeys({ id, keyboardKeys, keyboardDurationMs }: TriggerMapping): void {
    const keys = parseKeys(keyboardKeys);
    if (!keys.length)
      return options.showActionError(
        t('This mapping has no keybind set — click the event slot to pick one.'),
      );
    // Read from the ref, as the countdown may have moved on since the last render.
    const present = keyboard.keyboardTestCountdownRef.current;
    // The same row cancels. Another row's click falls through to the start, which ignores it while
    // a countdown runs.
    if (present?.mappingId === id) return keyboard.cancelKeyboardTest();
    keyboard.startKeyboardTest(id, async () => {
      // Both outcomes turn into text, so a failed key press ends in the row and not as an
      // unhandled rejection.
      const result = await pressKeys({ keys, durationMs: keyboardDurationMs ?? DEFAULT_HOLD_MS }).then(
        () => `✓ ${t('Queued')}`,
        (error) => `✗ ${reasonOf(error)}`,
      );
      show(id, { loading: false, result });
    });
  }

  async function testCommands(mapping: TriggerMapping): Promise<void> {
    const { id, commandId, audioUploadId, volume } = mapping;
    const present = running.current.get(id);
    // Only signals the stop. The first call is still waiting for `fireTest`, and it removes the
    // entry and updates the row.
    if (present) return present.abort();
    // A mapping without a known command is left alone: no entry, no loading state.
    if (!commandsById.has(commandId ?? '')) return;
    const test = new AbortController();
    running.current.set(id, test);
    show(id, { loading: true, result: null });
    const sound = audioUploadsById.get(audioUploadId ?? '');
    const result = await fireTest(mapping, {
      commandsById,
      send,
      // Without an upload nothing plays. A volume of 0 stays 0; just a missing one becomes 1.
      playSound: () => sound && void playCachedAudio(sound.url, volume ?? 1),
      spacingMs: commandPace(liveGame.engine).repetitionMs,
      signal: test.signal,
    });
    running.current.delete(id);
    // A null result leaves the row without a state, so it shows neither success nor failure.
    show(id, result === null ? null : { loading: false, result });
  }

  return {
    mappingTestStates,
    handleTestMapping: (mapping: TriggerMapping): void =>
      isKeyboard ? testKeys(mapping) : void testCommands(mapping),
    // Tries a command that needs no stored mapping. The result goes to the caller instead of a
    // row, and a click can't stop it.
    async handleTestCommand(commandId: string, params: string | null): Promise<CommandResult> {
      const command = commandsById.get(commandId);
      return command ? send(command, params) : { ok: false, message: t('Command failed') };
    },
  };
}
