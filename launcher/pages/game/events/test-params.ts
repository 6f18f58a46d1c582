/*
 * Works out what a test sends along with a command. The stored parameters come first, then the
 * command's defaults for names that are missing, and at last the placeholders in each value are
 * filled in.
 */
import { commandFields, parseParams } from '#launcher/features/pickers/commands/command-params.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { NicknameSettings } from '#shared/nickname/game-nickname.ts';
import { normalizeNickname } from '#shared/nickname/normalize-nickname.ts';
import { fillPlaceholders } from '#shared/placeholders.ts';

/** The sender's name in a test. */
const TEST_VIEWER = 'Kelvori';

/** A command's parameters as a gift of the test viewer would fill them; null when it has none. */
export function testParams(
  command: Pick<GameCommand, 'fields'>,
  commandParams: string | null | undefined,
  { normalizeNicknames: normalize, stripEmoji }: NicknameSettings,
  userPicture: string,
): Record<string, string> | null {
  const params = parseParams(commandParams);
  for (const { name, defaultValue } of commandFields(command)) {
    // A name that is present keeps its value, even an empty one.
    if (defaultValue && !Object.hasOwn(params, name)) params[name] = defaultValue;
  }
  const entries = Object.entries(params).map(([name, value]) => {
    const named = fillPlaceholders(value, { nickname: TEST_VIEWER, username: TEST_VIEWER });
    const shown = normalize || stripEmoji ? normalizeNickname(named, { normalize, stripEmoji }) : named;
    // The picture goes in after the nickname clean-up, which would otherwise change its address as
    // well.
    return [name, fillPlaceholders(shown, { userPicture })];
  });
  return entries.length ? Object.fromEntries(entries) : null;
}
