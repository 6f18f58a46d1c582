import type { ReactNode } from 'react';
import { useId } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import type { GiftMap } from '../model/rules.ts';
import type { SIconName } from '../parts.tsx';
import { SIcon } from '../parts.tsx';
import { ConfirmDelete } from './confirm-delete.tsx';
import styles from './panel.module.css';
import { PanelHead, StateSwitch } from './panel-parts.tsx';
import type { RuleDialogs } from './use-rule-dialogs.ts';

interface Props {
  icon: SIconName;
  title: string;
  summary: ReactNode;
  toggle: { label: string; on: boolean; onChange: (on: boolean) => void };
  /** Between the switch and the button that adds a rule. */
  tools?: ReactNode;
  addLabel: string;
  /** Left out while there is no rule, as the first one has an invitation of its own. */
  onAdd?: () => void;
  dialogs: Pick<RuleDialogs, 'deleting' | 'closeAll' | 'cancelDelete'>;
  giftMap: GiftMap;
  remove: (id: string) => Promise<unknown>;
  /** What becomes of a deleted rule. */
  deleteText: string;
  children: ReactNode;
}

/** The rules of one kind, with their switch. */
export function RulePanel(props: Props) {
  const { icon, title, summary, toggle, tools, addLabel, onAdd, dialogs, giftMap, remove, deleteText } =
    props;
  const titleId = useId();
  return (
    <section className={styles.panel} aria-labelledby={titleId}>
      <PanelHead {...{ icon, title, titleId, summary }}>
        <StateSwitch {...toggle} />
        {tools}
        {onAdd && (
          <Button look="primary" size="small" icon={<SIcon name="plus" size={16} />} onClick={onAdd}>
            {addLabel}
          </Button>
        )}
      </PanelHead>
      {props.children}
      {dialogs.deleting && (
        <ConfirmDelete
          rule={dialogs.deleting}
          {...{ giftMap, remove }}
          onDeleted={dialogs.closeAll}
          onCancel={dialogs.cancelDelete}
        >
          {deleteText}
        </ConfirmDelete>
      )}
    </section>
  );
}
