import { useQuery } from '@tanstack/react-query';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { GameAction } from '../parts/controls.tsx';
import type { GameAccess } from '../parts/env.ts';
import { useNewsEnv } from '../parts/env.ts';
import { NIcon } from '../parts/icons.ts';
import panel from '../parts/surfaces.module.css';
import { dotted, Meta } from '../parts/text.tsx';
import styles from './sides.module.css';
import type { ModStanding } from './use-mod-standing.ts';
import { useModStanding } from './use-mod-standing.ts';

interface ToDo {
  answer: string;
  text: string;
  /** "gifts": nothing has to be done first. */
  action: 'add' | 'look' | 'fix' | 'gifts';
}

/**
 * An unknown version reads "?", so the sentence stays whole: no installed version against 2.1
 * gives "Mod v? is installed and v2.1 is out".
 */
const versionsOf = (game: CatalogGame, mod: ModStanding) => ({
  installed: mod.installed ?? '?',
  latest: game.modVersion ?? '?',
});

/**
 * The order of the checks is the rule here. Access is settled before the mod, so a game that can
 * still be added, or is locked, never asks for a mod install. Null means that there is no answer,
 * and then no card is drawn.
 */
function toDoOf(game: CatalogGame, access: GameAccess, mod: ModStanding | null, t: Translate): ToDo | null {
  if (access.kind === 'add') {
    const text = t('Add {name} to your library and every command in it is ready to put on a gift.', {
      name: game.name,
    });
    return { answer: t('Add it to use this update'), text, action: 'add' };
  }
  if (access.kind === 'locked')
    return { answer: t(access.label), text: t('Not available to add yet'), action: 'look' };
  const allSet = (text: string): ToDo => ({ answer: t("No, you're all set"), text, action: 'gifts' });
  // This comes before the switch because a game without a mod file needs no standing: it is all
  // set even when mod is null.
  if (!game.modFileUrl) return allSet(t('Nothing to install for this game.'));
  switch (mod?.kind) {
    case 'current':
      return allSet(t("This update is already in your mod — you're on the latest."));
    case 'outdated': {
      const text = t(
        'Mod v{installed} is installed and v{latest} is out. Update it from the game page.',
        versionsOf(game, mod),
      );
      return { answer: t('Yes: update the mod'), text, action: 'fix' };
    }
    case 'missing': {
      const text = t('Install the mod from the game page, then put commands on gifts.');
      return { answer: t('Yes: install the mod'), text, action: 'fix' };
    }
    // A null mod lands here as well, since mod?.kind is then undefined. The card stays away until
    // the standing is known.
    default:
      return null;
  }
}

/**
 * The last branch takes what is left as installed and up to date, so a new kind of standing needs
 * its own test above it.
 */
function modLine(game: CatalogGame, mod: ModStanding | null, t: Translate): string {
  const latest = game.modVersion ?? '?';
  if (!mod) return t('Latest mod v{version}', { version: latest });
  if (mod.kind === 'missing') return t('Mod not installed yet');
  return mod.kind === 'outdated'
    ? t('Mod v{installed} installed · v{latest} is out', versionsOf(game, mod))
    : t('Mod v{version} installed · latest', { version: mod.installed ?? latest });
}

/** The game of an update, and whether the streamer has to do anything. */
export function GameFacts({ game }: { game: CatalogGame }) {
  const t = useT();
  const { access, liveGameId } = useNewsEnv();
  const offer = access(game);
  const isOwned = offer.kind === 'owned';
  const isLive = game.id === liveGameId;
  const mod = useModStanding(game, isOwned);
  // With retry off, one failed request ends the attempt. Unless a list is cached, data stays
  // undefined and the panel shows no command count.
  const commands = useQuery({ ...gameCommandOpts.list(game.id), retry: false }).data;
  const enabled = commands?.filter((command) => command.enabled).length;
  // The test is against undefined, not falsiness, because 0 enabled commands is a real count and
  // has to be shown.
  const facts = dotted(
    enabled !== undefined && tCount(enabled, '{count} command', '{count} commands'),
    ...game.providers,
  );
  const toDo = toDoOf(game, offer, mod, t);
  return (
    <>
      <div className={cx(panel.panel, styles.source)}>
        <div className={panel.source}>
          <Art src={posterArt(game)} name={game.name} className={styles.poster} />
          <div>
            <h2 className="ellipsis" title={game.name}>
              {game.name}
            </h2>
            <Meta tone={isLive || isOwned ? 'ok' : 'off'}>
              {isLive ? t('Live game') : isOwned ? t('In your library') : t('Not in your library')}
            </Meta>
            {facts && <Meta>{facts}</Meta>}
          </div>
        </div>
        {game.modFileUrl && (
          <Meta tone={!mod ? 'off' : mod.kind === 'current' ? 'ok' : 'warn'}>{modLine(game, mod, t)}</Meta>
        )}
      </div>
      {toDo && <ToDoCard game={game} {...toDo} />}
    </>
  );
}

function ToDoCard({ game, answer, text, action }: ToDo & { game: CatalogGame }) {
  const t = useT();
  const { onOpenGame } = useNewsEnv();
  // The same flag sets the sign, the extra sentence and the button's label. The label aside,
  // "gifts", "fix" and "look" share one click, which opens the game page; only "add" gets a
  // different control.
  const isDone = action === 'gifts';
  return (
    <div className={cx(panel.panel, styles.toDo)} data-done={isDone || undefined}>
      <div className={panel.source}>
        <span className={styles.sign}>
          <NIcon name={isDone ? 'check' : 'arrow'} />
        </span>
        <div>
          <b>{t('Do I need to do anything?')}</b>
          <strong>{answer}</strong>
        </div>
      </div>
      <p>
        {text} {isDone && <span>{t('Every command in it is ready to put on a gift.')}</span>}
      </p>
      {action === 'add' ? (
        <GameAction game={game} size="sm" />
      ) : (
        <Button
          look={action === 'look' ? 'secondary' : 'primary'}
          size="small"
          icon={isDone && <NIcon name="gift" />}
          onClick={() => onOpenGame(game)}
        >
          {isDone ? t('Put commands on gifts') : t('Open game page')}
        </Button>
      )}
    </div>
  );
}
