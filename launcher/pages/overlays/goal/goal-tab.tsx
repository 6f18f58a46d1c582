/*
 * Lets the streamer pick whose goal to edit and shows the matching body below. With OTHER_GAMES
 * picked, the rule editor sends its patches to onOtherGames. A target with a goal of its own gets
 * the rule editor wired to gameGoal.change, plus the event section if the game is in the library.
 * Any other target gets an offer to create a goal through gameGoal.add. The picked target and the
 * draft live in the caller, so what is drawn here follows from the props.
 */
import { Fragment } from 'react';
import { CommandsBoundary } from '#launcher/features/pickers/commands/command-list.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LikeGoalDefaultConfig } from '#shared/stream-overlays/goal.ts';
import { Note } from '../editor/fields.tsx';
import { gamesWithoutGoal, goalStripGames, OTHER_GAMES } from '../goal-editing.ts';
import { OvlIcon } from '../icons.tsx';
import { EventSection } from './event-section.tsx';
import styles from './goal.module.css';
import { GoalStrip } from './goal-strip.tsx';
import { goalWords } from './goal-words.ts';
import { RuleEditor } from './rule-editor.tsx';
import type { GameGoal } from './use-game-goal.ts';
import type { ShownGoal } from './use-goal-preview.ts';

interface Props {
  shown: ShownGoal;
  /** The target, if it is a game of the library. */
  game: CatalogGame | undefined;
  gameGoal: GameGoal;
  libraryGames: readonly CatalogGame[];
  liveGameId: string | null;
  /**
   * The goal for other games needs this path of its own: gameGoal.change patches a game's draft
   * and leaves a null draft null.
   */
  onOtherGames: (patch: Partial<LikeGoalDefaultConfig>) => void;
}

/**
 * The rule editor of a game is keyed by target, so switching games mounts fresh inputs and a
 * half-typed number can't carry over to the next game.
 */
export function LikeGoalGoalTab({ shown, game, gameGoal, libraryGames, liveGameId, onOtherGames }: Props) {
  const { overlay, target, ownConfig } = shown;
  // The remove button is marked aria-disabled, which still lets clicks through, so its handler has
  // to stop them itself with this flag.
  const { isBusy } = gameGoal;
  const t = useT();
  const words = goalWords(overlay.type);

  return (
    <>
      <Field
        label={t('Goal for')}
        hint={<Rich text={t("Switch game and the bar **switches to that game's goal** by itself.")} />}
        side={
          target &&
          ownConfig && (
            <button type="button" aria-disabled={isBusy} onClick={() => isBusy || gameGoal.remove(target)}>
              {t('Use Other games instead')}
            </button>
          )
        }
      >
        <GoalStrip
          entries={goalStripGames(overlay, libraryGames, liveGameId)}
          addable={gamesWithoutGoal(overlay, libraryGames, liveGameId)}
          target={target}
          onTarget={gameGoal.setTarget}
          onAdd={gameGoal.add}
        />
      </Field>
      {target === OTHER_GAMES ? (
        <RuleEditor shown={shown} onChange={onOtherGames} />
      ) : ownConfig ? (
        <Fragment key={target}>
          <RuleEditor shown={shown} onChange={gameGoal.change} />
          {game && (
            <CommandsBoundary>
              <EventSection
                game={game}
                event={ownConfig.event}
                onChange={(event) => gameGoal.change({ event })}
              />
            </CommandsBoundary>
          )}
        </Fragment>
      ) : (
        <div className={styles.offer}>
          <p>
            {t('{game} uses the Other games goal, with no event.', { game: game?.name ?? t('This game') })}
          </p>
          <Button
            look="primary"
            size="small"
            icon={<OvlIcon name="plus" />}
            busy={isBusy}
            onClick={() => isBusy || gameGoal.add(target)}
          >
            {t('Give it its own goal')}
          </Button>
        </div>
      )}
      <Note text={`${t(words.sourceLong)} ${t(words.sourceMore)}`} />
    </>
  );
}
