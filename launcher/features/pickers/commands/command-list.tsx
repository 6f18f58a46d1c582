import type { ReactNode } from 'react';
import { Fragment } from 'react';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { useChoiceList } from '#launcher/kit/lists/use-choice-list.ts';
import { LoadBoundary } from '#launcher/kit/load-boundary.tsx';
import { QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { CategoryFolds } from './category-folds.ts';
import styles from './command-list.module.css';
import type { CommandGroup } from './use-command-groups.ts';

/** Degrees between the colours of neighbouring categories. */
const HUE_STEP = 47;

/** A category's head is a row without a command. */
type Row = { group: CommandGroup; command?: GameCommand };
const idOf = ({ group, command }: Row): string => command?.id ?? `category:${group.key}`;

interface Props {
  label: string;
  groups: readonly CommandGroup[];
  /** Changes with the search and the filters. */
  resetKey: string;
  /** Brought into view once. */
  chosenId?: string | null;
  /** Given, the heads fold their categories. */
  folds?: CategoryFolds;
  renderRow: (command: GameCommand) => ReactNode;
  /** Rows before the first category, and after the last. */
  lead?: ReactNode;
  tail?: ReactNode;
  /** Shown while no command matches. */
  emptyText?: string;
  onScroll?: () => void;
}

/** The matches of `useCommandGroups` under their categories, in a list that fills the height it is given. */
export function CommandList(props: Props) {
  const {
    label,
    groups,
    resetKey,
    chosenId = null,
    folds,
    renderRow,
    lead,
    tail,
    emptyText,
    onScroll,
  } = props;
  const rows = groups
    .filter(({ matches }) => matches.length > 0)
    .flatMap((group): Row[] => [
      { group },
      ...(folds?.isCollapsed(group) ? [] : group.matches.map((command) => ({ group, command }))),
    ]);
  const { visible, hasMore, listProps } = useChoiceList(rows, { idOf, chosenId, resetKey });

  function render({ group, command }: Row): ReactNode {
    if (command) return renderRow(command);
    if (folds) return <FoldingHead group={group} folds={folds} />;
    return <CategoryHead label={group.label} count={group.matches.length} />;
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset scrolls an inner box of its own, which can't be measured.
    <div role="group" aria-label={label} className={styles.list} onScroll={onScroll} {...listProps}>
      {lead}
      {visible.map((row) => (
        <Fragment key={idOf(row)}>{render(row)}</Fragment>
      ))}
      {!hasMore && tail}
      {rows.length === 0 && emptyText && (
        <p className={styles.empty} role="status">
          {emptyText}
        </p>
      )}
    </div>
  );
}

export const CategoryHead = ({ label, count }: { label: string; count?: number }) => (
  <div className={styles.head}>
    <span className="ellipsis">{label}</span>
    {count !== undefined && <small>{count}</small>}
  </div>
);

function FoldingHead({ group, folds }: { group: CommandGroup; folds: CategoryFolds }) {
  return (
    <button
      type="button"
      className={styles.folding}
      data-item={idOf({ group })}
      aria-expanded={!folds.isCollapsed(group)}
      onClick={() => folds.toggle(group)}
    >
      <Glyph drawing={shapes.chevronRight} size={14} />
      <i style={{ backgroundColor: `hsl(${(group.index * HUE_STEP) % 360} 70% 66%)` }} />
      <span className="ellipsis">{group.label}</span> <small>{group.matches.length}</small>
    </button>
  );
}

/** Around whatever reads a game's commands for a picker: its loading and its failed state. */
export function CommandsBoundary({ children }: { children: ReactNode }) {
  const t = useT();
  return (
    <LoadBoundary errorTitle={t("Couldn't load the events")} skeleton={<QsPanelLoading rows={5} />}>
      {children}
    </LoadBoundary>
  );
}
