import type { CatalogGame } from '#shared/catalogue.ts';
import { EmptyPage } from '../kit/page/page.tsx';
import { useT } from '../kit/text.ts';
import type { LuckyKind, PlainPageKind } from '../system/app-view.ts';

export interface QuietHomeProps {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onNavigate: (page: PlainPageKind) => void;
  onOpenLucky: (kind: LuckyKind) => void;
  onOpenMuteWheel: () => void;
}

/** The page to play from. */
export function QuietHome(_: QuietHomeProps) {
  const t = useT();
  return <EmptyPage icon="home" title={t('Play')} />;
}
