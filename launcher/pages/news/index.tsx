import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export interface QuietNewsPageProps {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onBack: () => void;
  onBrowseGames: () => void;
}

/** What the team tells, and what changed in each release. */
export function QuietNewsPage({ onBack }: QuietNewsPageProps) {
  const t = useT();
  return <EmptyPage icon="star" title={t('News & updates')} onBack={onBack} />;
}
