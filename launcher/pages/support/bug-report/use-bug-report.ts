/*
 * Holds the state of a bug report and moves it from step to step. The user's games and the
 * categories come from queries; the selection, the words and the chosen category are local state,
 * from which the values to send are derived on each render. proceed gathers diagnostics for the
 * selected games and opens the consent step, or calls send directly when there are none. A
 * successful send leads to the thank-you, a failed one stays where it was.
 */
import { useState } from 'react';
import { collectDiagnostics, useSubmitBugReport } from '#launcher/data/bug-report.ts';
import { useGames, useUserGames } from '#launcher/data/games.ts';
import { useBugReportCategories } from '#launcher/data/media.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { commaList } from '#launcher/kit/format.ts';
import { useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { ModDiagnosticsBundle } from '#shared/games/mod-diagnostics.ts';
import { errorText } from '#shared/result.ts';

export type BugReport = ReturnType<typeof useBugReport>;

/** One report, from its description to the thank-you. */
export function useBugReport(source: string, activeGameId: string | null) {
  const t = useT();
  const isMounted = useIsMounted();
  const { data: catalogue } = useGames();
  // Keeps the order of the user's own list and drops a game the catalogue doesn't know, since
  // flatMap flattens the empty array away.
  const games = useUserGames().data.flatMap(({ gameId }) => catalogue.find(({ id }) => id === gameId) ?? []);
  const liveGameId = useLiveGame().liveGame?.id;
  const { data: categories = [], isPending: isLoadingCategories } = useBugReportCategories();
  const submit = useSubmitBugReport();

  const [step, setStep] = useState<'describe' | 'consent' | 'thanks'>('describe');
  const [description, setDescription] = useState('');
  const [chosenCategory, setCategory] = useState<string>();
  // Preselects at most one game: the active one if the user has it, otherwise the live one. With a
  // null activeGameId and "isles" live, the result is ["isles"]. The initializer runs on the first
  // render alone, so games that load later don't change the selection.
  const [selectedIds, setSelectedIds] = useState(() =>
    [activeGameId, liveGameId]
      .flatMap((wanted) => games.find(({ id }) => id === wanted)?.id ?? [])
      .slice(0, 1),
  );
  const [bundle, setBundle] = useState<ModDiagnosticsBundle | null>(null);
  const [isGathering, setGathering] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const selected = games.filter(({ id }) => selectedIds.includes(id));
  const names = commaList(selected.map(({ name }) => name));
  // Until the user chooses, the first category counts as chosen; with no categories the value is
  // an empty string.
  const category = chosenCategory ?? categories[0]?.value ?? '';
  const isBusy = isGathering || submit.isPending;

  async function send(diagnostics?: ModDiagnosticsBundle) {
    setError(null);
    // The games travel only in the diagnostics; without those and without words the report would say nothing.
    const text = description.trim() || (diagnostics ? '' : `Game: ${names}`);
    try {
      // Spreading undefined adds nothing, so a report without diagnostics has no such key at all.
      // wentWithDiagnostics later reads these same variables.
      await submit.mutateAsync({ description: text, category, source, ...(diagnostics && { diagnostics }) });
      setStep('thanks');
    } catch (failure) {
      // The sheet may have been closed while the report was on its way. Its error line is gone
      // then, so the failure is announced outside it.
      if (isMounted()) setError(errorText(failure, t('Submit failed')));
      else notifyFailure(failure, t('Submit failed'));
    }
  }

  return {
    step,
    games,
    liveGameId,
    selected,
    names,
    categories,
    isLoadingCategories,
    category,
    description,
    bundle,
    error,
    isGathering,
    isSending: submit.isPending,
    /** The selection is frozen meanwhile, or the consent would name other games than the bundle holds. */
    isBusy,
    canContinue: !isBusy && (description.trim() !== '' || selected.length > 0),
    wentWithDiagnostics: submit.isSuccess && submit.variables.diagnostics !== undefined,
    setSelectedIds,
    setCategory,
    send,
    describe(text: string) {
      setDescription(text);
      setError(null);
    },
    // The step changes after the bundle is stored, so the consent screen opens with the outcome
    // known. A null bundle leads there too.
    async proceed() {
      if (selected.length === 0) return send();
      setError(null);
      setGathering(true);
      setBundle(await collectDiagnostics(selected));
      setGathering(false);
      setStep('consent');
    },
    // Words, category and selection are kept; going on again gathers a new bundle that replaces
    // the old one.
    back() {
      setError(null);
      setStep('describe');
    },
  };
}
