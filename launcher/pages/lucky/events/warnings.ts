/*
 * Works out what a streamer should know about a profile's odds, first as typed warnings and then
 * as translated text. `profileWarnings` checks for unavailable entries and adds what
 * `oddsWarnings` finds among the entries that can be picked. `warningText` turns one warning into
 * a sentence, so the checks themselves need no translator.
 */
import { commaList } from '#launcher/kit/format.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { isLuckyCardDesign, luckyDesignForCount } from '#shared/lucky/designs.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import { LUCKY_WHEEL_GEOMETRY } from '#shared/lucky/geometry.ts';
import { totalPickWeight } from '#shared/lucky/pick.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { candidatesOf, isUnavailable } from './entries.ts';

/**
 * The 'ratio' sentence in `warningText` spells out this 20, so change both together.
 */
const MAX_FAIR_RATIO = 20;
const NAMED_SLICES = 3;

export type ProfileWarning =
  | { type: 'unavailable' | 'noneEligible' | 'ratio' | 'hiddenOdds' }
  | { type: 'always'; name: string }
  | { type: 'smallSlices'; names: string[] };

interface Profile {
  entries: readonly LuckyEntry[];
  catalog: LuckyCatalog;
  style: Pick<LuckyStyle, 'design' | 'showOdds'>;
  labelOf: (entry: LuckyEntry) => string;
}

function oddsWarnings({ entries, catalog, style, labelOf }: Profile): ProfileWarning[] {
  const candidates = candidatesOf(entries, catalog);
  const [first, second] = candidates;
  // An empty profile gets no warning; one with entries but no candidate does.
  if (!first) return entries.length ? [{ type: 'noneEligible' }] : [];
  // A sole candidate wins whatever its weight, so comparing weights would say nothing.
  if (!second) return [{ type: 'always', name: labelOf(first.entry) }];

  const warnings: ProfileWarning[] = [];
  const weights = candidates.map(({ weight }) => weight);
  const [least, most] = [Math.min(...weights), Math.max(...weights)];
  // Strictly more: weights 1 and 20 pass, 1 and 21 warn.
  if (most > MAX_FAIR_RATIO * least) warnings.push({ type: 'ratio' });

  // Chosen by the number of candidates, so entries that can't be picked don't affect which design
  // is checked.
  const design = luckyDesignForCount(style.design, candidates.length);
  const total = totalPickWeight(candidates);
  // Compares a slice's sweep, `weight / total * 360`, with the smallest that keeps a label,
  // multiplied out to avoid dividing. Weight 1 in a total of 100 sweeps 3.6°.
  const names = candidates
    .filter(({ weight }) => weight * 360 < LUCKY_WHEEL_GEOMETRY.minLabelSweepDeg * total)
    .map(({ entry }) => labelOf(entry));
  // Only the classic wheel sizes its slices by chance.
  if (design === 'classic' && names.length) warnings.push({ type: 'smallSlices', names });
  if (isLuckyCardDesign(design) && !style.showOdds && most !== least) warnings.push({ type: 'hiddenOdds' });
  return warnings;
}

export function profileWarnings(profile: Profile): ProfileWarning[] {
  const hasUnavailable = profile.entries.some((entry) => isUnavailable(entry, profile.catalog));
  return hasUnavailable ? [{ type: 'unavailable' }, ...oddsWarnings(profile)] : oddsWarnings(profile);
}

export function warningText(warning: ProfileWarning, t: Translate): string {
  switch (warning.type) {
    case 'always':
      return t('Always lands on {name}', { name: warning.name });
    case 'smallSlices': {
      const named = warning.names.slice(0, NAMED_SLICES);
      // Four names A, B, C and D become A, B, C and "…"; exactly three get no ellipsis.
      if (named.length < warning.names.length) named.push('…');
      return t('Labels are hidden on stream for very small slices: {names}', { names: commaList(named) });
    }
    case 'ratio':
      return t('Some events are more than 20 times likelier than others.');
    case 'hiddenOdds':
      return t(
        'Chances differ but are hidden on stream, so viewers will assume every card is equally likely.',
      );
    case 'unavailable':
      return t('Some events are no longer available in this game and are skipped.');
    case 'noneEligible':
      return t('No event can be picked: turn one on or give it a weight above 0.');
  }
}
