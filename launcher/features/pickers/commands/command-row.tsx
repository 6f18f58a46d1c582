import type { ReactNode } from 'react';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useTCatalog } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { commandName } from '../../rules/mapping-words.ts';
import styles from './command-row.module.css';

interface ChoiceRowProps {
  id?: string;
  name: string;
  /** The name is a command's code. */
  isCode?: boolean;
  /** Beside the name. */
  tags?: ReactNode;
  /** The second line. */
  detail?: string;
  selected: boolean;
  /** One of several: a tick box leads the row. */
  tickable?: boolean;
  disabled?: boolean;
  title?: string;
  onPress: () => void;
}

/** A row of a `CommandList`; by itself, for the choice of no command. */
export function ChoiceRow(props: ChoiceRowProps) {
  const { id = '', name, isCode, tags, detail, selected, tickable, disabled, title, onPress } = props;
  const semantics = tickable ? { role: 'checkbox', 'aria-checked': selected } : { 'aria-pressed': selected };
  const check = selected && (
    <Glyph drawing={shapes.check} size={tickable ? 13 : 18} strokeWidth={tickable ? 3.2 : 2.2} />
  );
  return (
    <button
      type="button"
      {...semantics}
      className={cx(styles.row, selected && styles.selected)}
      data-item={id}
      disabled={disabled}
      title={title ?? (detail ? `${name}\n${detail}` : name)}
      onClick={singlePress(onPress)}
    >
      {tickable && <span className={styles.box}>{check}</span>}
      <span className={styles.text}>
        <span className={styles.name}>
          <strong className={cx('ellipsis', isCode && styles.code)}>{name}</strong>
          {tags}
        </span>
        {detail && <small className="ellipsis">{detail}</small>}
      </span>
      {!tickable && check}
    </button>
  );
}

type CommandRowProps = Omit<ChoiceRowProps, 'id' | 'name' | 'isCode'> & { command: GameCommand };

/** A command's name above its description, unless `detail` says something else. */
export function CommandRow({ command, ...row }: CommandRowProps) {
  const tCatalog = useTCatalog();
  return (
    <ChoiceRow
      id={command.id}
      name={commandName(command, tCatalog)}
      isCode={!command.name}
      detail={command.description && tCatalog(command.description)}
      {...row}
    />
  );
}

/** A word beside a command's name. `warns` adds the warning sign. */
export const CommandTag = ({ warns, children }: { warns?: boolean; children: ReactNode }) => (
  <span className={cx(styles.tag, warns && styles.warns)}>
    {warns && <Glyph drawing={shapes.warning} size={12} />}
    {children}
  </span>
);
