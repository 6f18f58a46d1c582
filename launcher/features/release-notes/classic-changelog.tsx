/*
 * Renders the releases it is given as one long modal, a section for each, in the order they
 * arrive. It neither filters nor folds them, and holds no state. Each section resolves its
 * release's target against the catalogue map to find a name and icon, then lists the labelled
 * changes and, if there is one, the markdown body.
 */
import { Art } from '#launcher/kit/art/art.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { keyed } from '#launcher/kit/lists/keyed.ts';
import { Markdown } from '#launcher/kit/markdown/markdown.tsx';
import { ClassicModal } from '#launcher/kit/sheet/modal.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { changeLabel } from './change-label.ts';
import './classic-changelog.css';
import type { ChangelogRelease } from './release.ts';
import { targetOf } from './release.ts';

interface Props {
  releases: readonly ChangelogRelease[];
  /**
   * Keyed by game id, the same string that a release has as its target.
   */
  gamesById: ReadonlyMap<string, CatalogGame>;
  title?: string;
  onClose: () => void;
}

/** The notes as the older look has them. */
export function ClassicChangelogModal({ releases, gamesById, title, onClose }: Props) {
  const t = useT();
  return (
    <ClassicModal title={title ?? t("What's New")} onClose={onClose}>
      {releases.map((release) => (
        <ReleaseSection
          key={`${targetOf(release)} ${release.version} ${release.id}`}
          release={release}
          gamesById={gamesById}
        />
      ))}
      <div className="changelog-end">
        <Button look="primary" onClick={onClose}>
          {t('Got it')}
        </Button>
      </div>
    </ClassicModal>
  );
}

/**
 * The entry's type goes into the badge's class name as it is, while its label comes from
 * changeLabel, so an unknown type still gets a badge, with no word in it.
 */
function ReleaseSection({ release, gamesById }: { release: ChangelogRelease } & Pick<Props, 'gamesById'>) {
  const t = useT();
  const target = targetOf(release);
  // Undefined for the application and for a game that the catalogue lacks. The heading then falls
  // back to the app's name or to the bare target id, and the icon is left out.
  const game = gamesById.get(target);
  return (
    <section className="changelog-release">
      <h3>
        {game?.iconUrl && <Art src={game.iconUrl} name={game.name} className="changelog-icon" />}
        {target === 'desktop' ? t('Kelvori Desktop') : (game?.name ?? target)} v{release.version}
        <small>{release.date}</small>
      </h3>
      <ul>
        {keyed(release.entries, ({ text }) => text).map(({ key, item: { type, text } }) => (
          <li key={key}>
            <span className={`changelog-badge changelog-badge--${type}`}>{changeLabel(type, t)}</span>
            {text}
          </li>
        ))}
      </ul>
      {release.body && <Markdown text={release.body} />}
    </section>
  );
}
