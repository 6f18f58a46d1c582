/*
 * Shows who leads in likes, with picture and name, above the counts received since the view was
 * mounted. Each new topLiker object sets off the effect, which adds its count to the local list,
 * so the list tells which updates arrived and whether the view was kept or built anew.
 */
import { useEffect, useState } from 'react';
import type { StreamViewProps } from '#local-service/stream-page/view.ts';
import { FitStage } from '#scenes/common/fit-stage.tsx';
import { Picture } from '#scenes/common/picture.tsx';
import { useT } from '#scenes/common/text.ts';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { isSecureAddress } from '#shared/secure-address.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';

interface State {
  topLiker?: { nickname: string; avatarUrl?: string; count: number };
}

export function TopLiker({ state: { topLiker } }: StreamViewProps<State>) {
  const t = useT();
  const [counts, setCounts] = useState<number[]>([]);
  // Runs before the return for no data, so the font link is in the page even while nothing shows.
  useFontLinks([webFontHref(webFontSpec('Bangers'))]);
  useEffect(() => {
    if (topLiker) setCounts((before) => [...before, topLiker.count]);
  }, [topLiker]);
  if (!topLiker) return null;
  const { nickname, avatarUrl } = topLiker;
  if (nickname === 'Broken') throw new Error('This view has a fault');
  return (
    <FitStage width={1080} height={1080}>
      <main style={{ height: '100%', padding: 200, font: '90px Bangers', color: '#e879f9' }}>
        <Picture src={avatarUrl && isSecureAddress(avatarUrl) ? avatarUrl : null} fallback="?" />
        <p>{t('{name} leads', { name: nickname })}</p>
        <p>{counts.join(' ')}</p>
      </main>
    </FitStage>
  );
}
