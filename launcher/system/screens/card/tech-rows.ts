import { platformLabel, useAppVersionInfo } from '#launcher/data/app-version.ts';
import { errorFacts, errorLine } from '#launcher/data/error-facts.ts';
import { useT } from '#launcher/kit/text.ts';

export interface TechRow {
  label: string;
  value: string;
  /** Set in the font of codes. */
  mono?: boolean;
}

/** What "Copy details" copies. */
export const detailsText = (rows: readonly TechRow[]): string =>
  ['Kelvori', ...rows.map(({ label, value }) => `${label}: ${value}`)].join('\n');

/** The error first and the application last; the screen's own rows stand between them. */
export function useTechRows(error: unknown, own: readonly TechRow[]): TechRow[] {
  const t = useT();
  const { label: version } = useAppVersionInfo();
  const facts = errorFacts(error);
  return [
    { label: t('Error'), value: errorLine(facts), mono: true },
    ...(facts.requestId ? [{ label: t('Request'), value: facts.requestId, mono: true }] : []),
    ...own,
    { label: t('App'), value: [version, platformLabel()].filter(Boolean).join(' · ') },
  ];
}
