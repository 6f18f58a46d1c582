/*
 * Renders one webhook as a list item, together with the buttons and phrases it is made of. A row
 * whose gift is gone offers only a gift swap and deletion in place of its sound, switch, test and
 * menu. Rows keep no state: what they show comes from `WebhookRow`, and clicks go to the caller's
 * `RowActions`. The edit and delete buttons are exported because the side panel shows them as
 * well.
 */
import type { ButtonHTMLAttributes } from 'react';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { plain, Rich, slotParams } from '#launcher/kit/rich-text.tsx';
import { repeatedPress } from '#launcher/kit/single-press.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { EditorSection } from '../editor/webhook-editor.tsx';
import { WhIcon } from '../icons.tsx';
import type { WebhookRow } from '../model/rows.ts';
import { PressArea, Tag } from '../parts.tsx';
import { splitExt } from '../request/sound-file.ts';
import { formatWait } from '../request/wait.ts';
import { Destination } from './destination.tsx';
import styles from './rows.module.css';
import { whenPhrases } from './sentences.ts';

/**
 * Shared by the list, its menu and the side panel, so the same action behaves alike wherever it is
 * started.
 */
export interface RowActions {
  /**
   * Takes the id alone, unlike the others, which take the whole mapping.
   */
  onSelect: (id: string) => void;
  /**
   * `focus` names the part of the editor to start at. The row passes `address`, `gift` or `sound`
   * depending on what was clicked; the edit button and the menu pass none.
   */
  onEdit: (mapping: WebhookMapping, focus?: EditorSection) => void;
  onToggle: (mapping: WebhookMapping) => void;
  onTest: (mapping: WebhookMapping) => void;
  onDelete: (mapping: WebhookMapping) => void;
}

/**
 * Ties the list to the status panel: `Row` sets this id, and the jump link there finds the element
 * by it. Both have to use this function. An id of `a1` gives `webhook-row-a1`.
 */
export const rowElementId = (id: string): string => `webhook-row-${id}`;

interface Props {
  row: WebhookRow;
  isSelected: boolean;
  /**
   * Only passed on to `Destination`.
   */
  hidden: boolean;
  actions: RowActions;
  /**
   * Comes from the list's shared menu and is spread after the button's own props, so a prop of the
   * same name in here wins. A gone row doesn't use it.
   */
  menuButton: ButtonHTMLAttributes<HTMLButtonElement>;
}

/**
 * The `|| undefined` on the data attributes matters: React would write `false` out as the text
 * "false", and a selector that only tests for the attribute would still match. A row rests when it
 * is switched off or its gift is gone, so an enabled webhook with a gone gift rests too, but
 * without the "Off" tag.
 */
export function Row({ row, isSelected, hidden, actions, menuButton }: Props) {
  const { mapping, title: name, gift, gone, testing } = row;
  const t = useT();
  return (
    <li
      id={rowElementId(mapping.id)}
      className={styles.row}
      data-selected={isSelected || undefined}
      data-resting={!mapping.enabled || gone || undefined}
    >
      <div className={styles.when}>
        <TriggerToken trigger={mapping.trigger} gift={gift} size={34} />
        <div className={styles.lines}>
          <p>
            <b className="ellipsis">{name}</b>
            {!mapping.enabled && <Tag>{t('Off')}</Tag>}
            {gone && gift && (
              <Tag tone="warn" icon="warn" className={styles.roomy}>
                {t('Unavailable')}
              </Tag>
            )}
          </p>
          <When row={row} />
        </div>
        <PressArea
          label={t('Show {name} on the right', { name })}
          title={name}
          aria-pressed={isSelected}
          onClick={() => actions.onSelect(mapping.id)}
        />
      </div>
      <Destination row={row} hidden={hidden} onEdit={() => actions.onEdit(mapping, 'address')} />
      {gone ? (
        <div className={styles.pausedActions}>
          <Button size="small" icon={<WhIcon name="gift" />} onClick={() => actions.onEdit(mapping, 'gift')}>
            {t('Swap gift')}
          </Button>
          <DeleteButton row={row} actions={actions} />
        </div>
      ) : (
        <>
          <Sound row={row} onEdit={() => actions.onEdit(mapping, 'sound')} />
          <div className={styles.actions}>
            <Toggle
              label={mapping.enabled ? t('Disable {name}', { name }) : t('Enable {name}', { name })}
              on={mapping.enabled}
              onChange={() => actions.onToggle(mapping)}
            />
            <Button
              look="quiet"
              size="small"
              className={styles.test}
              icon={<WhIcon name="play" />}
              busy={testing}
              aria-disabled={testing}
              aria-label={t('Test {name}', { name })}
              onClick={repeatedPress(() => actions.onTest(mapping))}
            >
              {t('Test')}
            </Button>
            <EditButton row={row} actions={actions} className={styles.roomy} />
            <IconButton label={t('More for {name}', { name })} look="ghost" size="small" {...menuButton}>
              <WhIcon name="more" />
            </IconButton>
          </div>
        </>
      )}
    </li>
  );
}

/**
 * Takes the whole row, since the buttons need the mapping for the action and the title for the
 * label.
 */
interface ButtonProps extends Pick<Props, 'row' | 'actions'> {
  className?: string;
}

/**
 * The label includes the webhook's title because the button shows only an icon, and a list holds
 * many of them.
 */
export function EditButton({ row: { mapping, title: name }, actions, className }: ButtonProps) {
  const t = useT();
  const label = t('Edit {name}', { name });
  return (
    <IconButton
      label={label}
      look="ghost"
      size="small"
      className={className}
      onClick={() => actions.onEdit(mapping)}
    >
      <WhIcon name="edit" />
    </IconButton>
  );
}

/**
 * Calls `onDelete` straight away; asking for confirmation is up to whoever supplies the action.
 */
export function DeleteButton({ row: { mapping, title: name }, actions }: ButtonProps) {
  const t = useT();
  const label = t('Delete {name}', { name });
  return (
    <IconButton label={label} look="ghost" size="small" onClick={() => actions.onDelete(mapping)}>
      <WhIcon name="trash" />
    </IconButton>
  );
}

/**
 * The second line of a row: what sets the webhook off and how long it waits afterwards. The long
 * and the short wording are both in the markup, each under its own class.
 */
function When({ row }: Pick<Props, 'row'>) {
  const t = useT();
  const locale = useLocale();
  const { cooldownMs, chatCommand } = row.mapping;
  // Returns before the phrases are built, so a gone gift replaces both the condition and the wait.
  // The label passes through `plain` because it lands in a text whose `**` marks `Rich`
  // interprets.
  if (row.gone) {
    return (
      <small className={styles.paused}>
        <Rich text={t('**{gift}** · no longer offered in your country', { gift: plain(row.giftLabel) })} />
      </small>
    );
  }
  // The chat command is placed as an element, not as text, so marks typed in it aren't read as
  // formatting. Only the `chat_command` phrases have a `{cmd}` slot; for other triggers this node
  // stays unused.
  const nodes = { cmd: <code>{chatCommand}</code> };
  const { short, long } = whenPhrases(row, slotParams(nodes));
  return (
    <small>
      <span className={styles.long}>
        <Rich text={long} nodes={nodes} />
      </span>
      <span className={styles.short}>
        <Rich text={short} nodes={nodes} />
      </span>
      <span className={styles.roomy}>
        {' · '}
        {cooldownMs > 0 ? t('waits {time}', { time: formatWait(cooldownMs, t, locale) }) : t('no wait')}
      </span>
    </small>
  );
}

/**
 * The sound cell, clickable in both forms. The caller's `onEdit` opens the editor at the sound
 * section, whether a sound is being added or changed. Volume is stored as a fraction and rounded
 * for display, because the product can be slightly off: 0.29 * 100 gives 28.999999999999996, shown
 * as 29%.
 */
function Sound({
  row: { audio, mapping, title: name },
  onEdit,
}: Pick<Props, 'row'> & { onEdit: () => void }) {
  const t = useT();
  if (!audio) {
    return (
      <div className={styles.noSound}>
        <WhIcon name="plus" size={15} />
        <span className="two-lines">{t('Add sound')}</span>
        <PressArea label={t('Add sound for {name}', { name })} title={t('Add sound')} onClick={onEdit} />
      </div>
    );
  }
  // The extension gets an element and class of its own, so it can be styled apart from the name.
  // The full file name stays available as the title.
  const { base, ext } = splitExt(audio.originalName);
  return (
    <div className={styles.sound}>
      <WhIcon name="note" size={15} />
      <div className={styles.lines}>
        <span className="ellipsis">
          <b>{base}</b>
          <span className={styles.wide}>{ext}</span>
        </span>
        <small className={styles.roomy}>
          {t('Volume {percent}%', { percent: Math.round(mapping.volume * 100) })}
        </small>
      </div>
      <PressArea label={t('Edit sound for {name}', { name })} title={audio.originalName} onClick={onEdit} />
    </div>
  );
}
