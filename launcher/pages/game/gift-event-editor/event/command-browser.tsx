/*
 * Lists a game's commands for choosing one event or for ticking several into a random pool.
 * Search, category and usage are local state; useCommandGroups turns them into the groups that are
 * drawn, and a press goes to onChoose, leaving the selection to the parent. A pool of null means
 * single choice, and then chosenId marks the selected row. Hovering a usage badge opens a card
 * about the other uses of that command.
 */
import { useCallback, useState } from 'react';
import { CategoryMenu } from '#launcher/features/pickers/commands/category-menu.tsx';
import { CategoryHead, CommandList } from '#launcher/features/pickers/commands/command-list.tsx';
import { ChoiceRow, CommandRow, CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { useCommandGroups } from '#launcher/features/pickers/commands/use-command-groups.ts';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { EVENT_POOL_LIMITS } from '#shared/rules/event-pool.ts';
import type { DraftPool } from '../draft/event-pool-drafts.ts';
import type { CommandUse } from '../use-other-rules.ts';
import styles from './event.module.css';
import { UsesBadge, UsesCard } from './uses.tsx';

type Usage = 'all' | 'unused' | 'used';

interface Props {
  commands: readonly GameCommand[];
  uses: ReadonlyMap<string, readonly CommandUse[]>;
  platform: LivePlatform;
  pool: DraftPool | null;
  chosenId: string | null;
  /** Null: no game event. */
  onChoose: (command: GameCommand | null) => void;
}

/** The game's commands, with search, category and usage filters. */
export function CommandBrowser({ commands, uses, platform, pool, chosenId, onChoose }: Props) {
  const t = useT();
  const [search, setSearch] = useState('');
  const [category, setCategory] = useState<string | null>(null);
  const [wantedUsage, setUsage] = useState<Usage>('all');
  // Holds the badge's place on the screen as measured when hovered. Scrolling the list would leave
  // the card behind, so onScroll clears it.
  const [hovered, setHovered] = useState<{ badge: DOMRect; uses: readonly CommandUse[] } | null>(null);

  // Disabled commands are left out because this is subtracted from the enabled count for the
  // Unused chip: 10 enabled with 3 used leaves 7.
  const usedCount = commands.filter(({ id, enabled }) => enabled && uses.has(id)).length;
  // With no used commands the chips are hidden. Falling back to "all" keeps an earlier choice from
  // filtering the list with no control left to undo it.
  const usage = usedCount ? wantedUsage : 'all';
  // The last comparison serves both filters: "used" keeps commands that have uses and "unused"
  // keeps those that don't. The callback is memoised, so its identity changes just when one of its
  // inputs does.
  const filter = useCallback(
    ({ id }: GameCommand, key: string) =>
      (category === null || key === category) && (usage === 'all' || uses.has(id) === (usage === 'used')),
    [category, usage, uses],
  );
  const { enabled, groups, query } = useCommandGroups(commands, { search, searchesCategory: true, filter });
  // "No game event" is offered for a single choice in an unfiltered list. It also stands in for
  // the empty text, which is left out in that case.
  const offersNone = !pool && !query && category === null && usage === 'all';

  // Without a pool this set is empty, so no row shows as a member.
  const members = new Set(pool?.events.map(({ commandId }) => commandId));
  const { max } = EVENT_POOL_LIMITS.events;
  function renderRow(command: GameCommand) {
    // A full pool blocks commands that aren't in it, while its members can still be pressed. The
    // blocked rows give the limit as their title.
    const isBlocked = members.size >= max && !members.has(command.id);
    const ownUses = uses.get(command.id);
    return (
      <CommandRow
        command={command}
        selected={pool ? members.has(command.id) : command.id === chosenId}
        tickable={pool !== null}
        disabled={isBlocked}
        title={isBlocked ? t('Up to {count} events can be mixed', { count: max }) : undefined}
        tags={
          <>
            {command.streamerSensitive && <CommandTag warns>{t('Harsh')}</CommandTag>}
            {ownUses && (
              <UsesBadge uses={ownUses} onHover={(badge) => setHovered(badge && { badge, uses: ownUses })} />
            )}
          </>
        }
        onPress={() => onChoose(command)}
      />
    );
  }

  // An empty list has two causes: the filters match nothing, or the game has no enabled commands
  // at all.
  const emptyText = enabled.length ? t('No events match') : t('No events available yet');
  return (
    <>
      <div className={styles.tools}>
        <SearchInput
          label={t('Search events')}
          placeholder={t('Search {count} events', { count: enabled.length })}
          value={search}
          onChange={setSearch}
        />
        {groups.length > 1 && (
          <CategoryMenu
            className={styles.category}
            groups={groups}
            value={category}
            allLabel={t('All')}
            onChange={setCategory}
          />
        )}
      </div>
      {usedCount > 0 && (
        <Chips<Usage>
          label={t('Show events')}
          options={[
            { value: 'all', label: t('All'), count: enabled.length },
            { value: 'unused', label: t('Unused'), count: enabled.length - usedCount },
            { value: 'used', label: t('Used'), count: usedCount },
          ]}
          value={usage}
          onChange={setUsage}
        />
      )}
      <CommandList
        label={t('Events')}
        groups={groups}
        resetKey={[query, category, usage].join('|')}
        chosenId={chosenId}
        renderRow={renderRow}
        emptyText={offersNone ? undefined : emptyText}
        onScroll={() => setHovered(null)}
        tail={
          offersNone && (
            <>
              <CategoryHead label={t('Other')} />
              <ChoiceRow
                name={t('No game event')}
                detail={t('Only the sound plays')}
                selected={chosenId === null}
                onPress={() => onChoose(null)}
              />
            </>
          )
        }
      />
      {hovered && <UsesCard {...hovered} platform={platform} />}
    </>
  );
}
