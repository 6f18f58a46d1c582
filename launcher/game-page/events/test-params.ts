import type { GameCommand } from '#shared/catalogue.ts';
import type { NicknameSettings } from '#shared/nickname/game-nickname.ts';
import { normalizeNickname } from '#shared/nickname/normalize-nickname.ts';
import { commandFields, parseParams } from '../../data/command-params.ts';

/** Who seems to have sent the gift. The picture comes from a service that draws initials. */
const TEST_VIEWER = {
  name: 'Kelvori',
  pictureUrl: 'https://avatars.kelvori.example/9.x/initials/png?seed=Test%20User',
};

/** A command's parameters as a gift of the test viewer would fill them; null when it has none. */
export function testParams(
  command: Pick<GameCommand, 'fields'>,
  commandParams: string | null | undefined,
  { normalizeNicknames: normalize, stripEmoji }: NicknameSettings,
): Record<string, string> | null {
  const params = parseParams(commandParams);
  for (const { name, defaultValue } of commandFields(command)) {
    if (defaultValue && !Object.hasOwn(params, name)) params[name] = defaultValue;
  }
  const entries = Object.entries(params).map(([name, value]) => {
    const named = value.replace(/\{(nickname|username)\}/gi, TEST_VIEWER.name);
    const shown = normalize || stripEmoji ? normalizeNickname(named, { normalize, stripEmoji }) : named;
    return [name, shown.replace(/\{userPicture\}/gi, TEST_VIEWER.pictureUrl)];
  });
  return entries.length ? Object.fromEntries(entries) : null;
}
