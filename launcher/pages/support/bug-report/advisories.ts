/*
 * Turns the diagnoses of games into translated advice for a bug report. Each diagnosis gives one
 * advisory at most: its code picks a sentence, the game's name is filled in, and a code without a
 * sentence drops out. The result is then sorted by severity.
 */
import type { Translate } from '#launcher/kit/text.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import type { DiagnosisCode, GameDiagnosis } from '#shared/games/mod-diagnostics.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/**
 * Partial on purpose of the lookup below: a code with no entry gives no advisory, and the type
 * checker won't ask for one when a code is added.
 */
const ADVICE: Partial<Record<DiagnosisCode, TextKey>> = {
  'mod-not-loading': textKey(
    "{game} is running and the mod is installed, but it didn't load — usually antivirus or Windows blocking it, or a game update.",
  ),
  'smart-app-control': textKey(
    "{game} is running and the mod is installed, but Windows Smart App Control blocked it from loading. Antivirus exclusions don't help: the game's page shows how to turn it off.",
  ),
  'injection-blocked': textKey(
    '{game} is running and the mod is installed, but Windows or your antivirus blocked it from loading. Allowing the app through your antivirus usually fixes this.',
  ),
  'loader-disabled': textKey(
    "{game}'s mod loader is turned off or was reset (often by a game update). Reinstalling the mod from the game's page should restore it.",
  ),
  'mod-crashed': textKey(
    "{game}'s mod loaded but stopped responding — it may have crashed. Restarting the game usually helps.",
  ),
  'files-damaged': textKey(
    "Some of {game}'s mod files are missing or changed (often antivirus). Try Repair on the game's page.",
  ),
  'update-available': textKey('A mod update is available for {game} — updating may fix this.'),
  'not-installed': textKey("The mod isn't installed for {game}. Install it from the game's page."),
  'wrong-build': textKey('A different or outdated build is responding for {game}.'),
  'mod-unreachable': textKey("{game}'s mod isn't responding. Make sure the game is running."),
  'game-not-running': textKey("{game} isn't running. Launch it, then check the connection."),
};
/**
 * A lower rank sorts earlier. Comparing a fault with an info gives 0 - 2 = -2, which puts the
 * fault first. The keys also define which severities an advisory can have.
 */
const SEVERITY_RANK = { fault: 0, warn: 1, info: 2 };

export interface Advisory {
  /**
   * The game's id, so it is unique only if each game was diagnosed once.
   */
  id: string;
  severity: keyof typeof SEVERITY_RANK;
  text: string;
}

/** What the diagnostics found, in plain words, the worst first. */
export const advisoriesFrom = (games: readonly GameDiagnosis[], t: Translate): Advisory[] =>
  games
    .flatMap(({ gameId, name, engine, diagnosis: { code, severity } }) => {
      // Advice to install a mod is no use where the engine can't have one installed. An engine
      // without known capabilities counts the same.
      const hasNoMod = code === 'not-installed' && !engineCapabilities(engine)?.installMod;
      const advice = hasNoMod ? undefined : ADVICE[code];
      // An empty array makes flatMap skip the game. flatMap also builds a new array, so the sort
      // leaves the caller's list alone, and games of equal severity keep their order.
      return advice ? [{ id: gameId, severity, text: t(advice, { game: name }) }] : [];
    })
    .sort((a, b) => SEVERITY_RANK[a.severity] - SEVERITY_RANK[b.severity]);
