/*
 * Composes the signed-out screen: posters and title bar, the showcase beside the account card, and
 * legal texts on top. The showcase is read from local data when the screen mounts. The card's
 * props pass straight through to AccountCard, while the front cover and the open legal page are
 * state of the screen itself.
 */
import { useState } from 'react';
import { readExamples, readShowcase } from '#launcher/data/showcase.ts';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LegalDocumentId } from '#shared/account/legal.ts';
import { cx } from '#shared/cx.ts';
import { LiveUpdateChip } from '../chrome/updates/update-chip.tsx';
import { PosterWall } from '../screens/frame/poster-wall.tsx';
import type { AccountCardProps } from './account-card.tsx';
import { AccountCard } from './account-card.tsx';
import { AuthBar } from './auth-bar.tsx';
import styles from './auth-screen.module.css';
import { CoverFlow } from './showcase/cover-flow.tsx';
import { pickFlow } from './showcase/flow.ts';
import { HeroCopy } from './showcase/hero-copy.tsx';
import { HowStrip } from './showcase/how-strip.tsx';
import { WhatsNewStrip } from './showcase/whats-new-strip.tsx';
import { LegalModal } from './terms-sheet.tsx';

/**
 * The screen supplies onOpenLegal itself, because it is the one that shows the legal sheet.
 */
interface Props extends Omit<AccountCardProps, 'onOpenLegal'> {
  version: string | null;
  updateDismissed: boolean;
  onDismissUpdate: () => void;
}

/** What the last streamer's catalogue has left on this machine. It stays as it was when the screen opened. */
function useShowcase() {
  // The initialiser runs on mount only, so games, examples and flow keep their identity through
  // later renders, and front keeps pointing at the same cover.
  const [showcase] = useState(() => {
    const games = readShowcase();
    const examples = new Map(Object.entries(readExamples()));
    return { games, examples, flow: pickFlow(games, examples) };
  });
  return showcase;
}

/** Shows while nobody is signed in, and until an account's address is verified. */
export function QuietAuthScreen({ version, updateDismissed, onDismissUpdate, ...card }: Props) {
  const t = useT();
  const { games, examples, flow } = useShowcase();
  // An index into flow, which the cover flow moves.
  const [front, setFront] = useState(0);
  // Null means that no legal sheet is open.
  const [legalPage, setLegalPage] = useState<LegalDocumentId | null>(null);
  useMarkRoot('ql-chrome');
  // Undefined when flow is empty. The strip below then gets neither a game nor an example, and the
  // cover flow is left out.
  const game = flow[front];
  const isSignup = card.view === 'signup';
  return (
    <div className={styles.screen}>
      <PosterWall games={games} />
      <div className={styles.dim} />
      <AuthBar
        version={version}
        updateChip={<LiveUpdateChip isDismissed={updateDismissed} onDismiss={onDismissUpdate} />}
      />
      <main>
        <section className={cx(styles.hero, !flow.length && styles.plain)} aria-label={t('About Kelvori')}>
          <HeroCopy isSignup={isSignup} />
          {flow.length > 0 && <CoverFlow flow={flow} front={front} onFront={setFront} />}
          <HowStrip isSignup={isSignup} game={game} example={game && examples.get(game.id)} />
        </section>
        <div className={styles.side}>
          <AccountCard {...card} onOpenLegal={setLegalPage} />
        </div>
        <WhatsNewStrip games={games} />
      </main>
      {legalPage && <LegalModal page={legalPage} onClose={() => setLegalPage(null)} />}
    </div>
  );
}
