/*
 * Shows the list of commands beside the details of what was chosen, and turns clicks in the list
 * into patches of the draft. The draft's `pool` decides the mode: without one, a click sets the
 * single command and its starting parameters; with one, a click ticks an event into the mix or out
 * of it. The right side follows from the same state: pool details, command details or an
 * invitation to choose.
 */
import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import { commandDefaults } from '#launcher/features/pickers/commands/command-params.ts';
import { Button } from '#launcher/kit/button.tsx';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { EVENT_POOL_DEFAULT_WEIGHT } from '#shared/rules/event-pool.ts';
import { poolPatch } from '../draft/event-pool-drafts.ts';
import { EditorIcon } from '../icons.ts';
import type { PaneProps } from '../pane.tsx';
import { PaneSection } from '../pane.tsx';
import type { Session } from '../session.ts';
import type { CommandUse } from '../use-other-rules.ts';
import { CommandBrowser } from './command-browser.tsx';
import { CommandDetail } from './command-detail.tsx';
import styles from './event.module.css';
import { PoolDetail } from './pool-detail.tsx';
import type { TestEvent } from './test-button.tsx';

interface Props extends PaneProps {
  platform: LivePlatform;
  commands: readonly GameCommand[];
  initial: Session['initial'];
  uses: ReadonlyMap<string, readonly CommandUse[]>;
  onTest: TestEvent;
  onRandom?: () => void;
}

/** What happens in the game: one command, none, or a random choice among several. */
export function EventEditor({ platform, commands, initial, uses, onTest, onRandom, ...pane }: Props) {
  const t = useT();
  const { draft, update } = pane;
  const { pool } = draft;
  // A disabled command, or an id the list lacks, gives undefined here, so the invitation shows
  // while the draft keeps its id.
  const selected = commands.find(({ id, enabled }) => enabled && id === draft.commandId);
  // Choosing the command that the editor was opened with brings back its initial parameters, not
  // the catalogue's defaults. The same values go to CommandDetail as `baseParams`.
  const startParams = (command: GameCommand): CommandValues =>
    command.id === initial.commandId ? initial.commandParams : commandDefaults(command);

  function choose(command: GameCommand | null): void {
    const commandId = command?.id ?? null;
    if (!pool || !command) {
      // Choosing the current command again does nothing; an update here would reset the parameters
      // already edited.
      if (commandId !== draft.commandId)
        update({ commandId, commandParams: command ? startParams(command) : {} });
      return;
    }
    // Works as a toggle. With A and B in the mix, choosing B leaves one event, fewer than before,
    // so B is taken out. Choosing C leaves both, so nothing was removed and C goes to the end.
    const others = pool.events.filter((event) => event.commandId !== commandId);
    const added = { commandId: command.id, params: startParams(command), weight: EVENT_POOL_DEFAULT_WEIGHT };
    const events = others.length < pool.events.length ? others : [...others, added];
    // Unticking the last event would leave an empty pool, so that click is ignored. Random mode
    // ends through the banner's button instead, which passes null to `poolPatch`.
    if (events.length) update(poolPatch({ ...pool, events }));
  }

  return (
    <PaneSection label={t('What happens in the game')} className={styles.columns}>
      <div className={styles.browser}>
        {pool && (
          <p className={styles.poolBanner}>
            <EditorIcon name="dice" />
            <span>{t('Random: tick the events to mix in')}</span>
            <Button look="link" onClick={() => update(poolPatch(null))}>
              {t('Back to one event')}
            </Button>
          </p>
        )}
        <CommandBrowser
          {...{ commands, uses, platform, pool }}
          chosenId={draft.commandId}
          onChoose={choose}
        />
      </div>
      <div className={styles.detail}>
        {pool ? (
          <PoolDetail {...pane} {...{ pool, commands, onTest }} />
        ) : selected ? (
          <CommandDetail
            key={selected.id}
            {...pane}
            {...{ onTest, onRandom }}
            command={selected}
            baseParams={startParams(selected)}
            uses={uses.get(selected.id) ?? []}
          />
        ) : (
          <EmptyState icon={<EditorIcon name="plus" />} title={t('Pick what happens in the game')}>
            {t('Choose an event from the list. What it does and its settings show here.')}
          </EmptyState>
        )}
      </div>
    </PaneSection>
  );
}
