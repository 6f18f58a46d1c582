import type { ReactNode } from 'react';
import { useEffect, useId, useRef } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { focusedElement, focusOn } from '#launcher/kit/layers/focus.ts';
import { hasOpenLayer } from '#launcher/kit/layers/stack.ts';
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
  dialogs: Pick<RuleDialogs, 'deleting' | 'closeEditor' | 'closeQuestion'>;
  giftMap: GiftMap;
  remove: (id: string) => Promise<unknown>;
  /** What becomes of a deleted rule. */
  deleteText: string;
  children: ReactNode;
}

/** The first rule takes the place of the invitation that opened its sheet, which can't get the focus back. */
function useFocusAfterFirst(hasRules: boolean) {
  const addButton = useRef<HTMLButtonElement>(null);
  const had = useRef(hasRules);
  useEffect(() => {
    if (had.current === hasRules || hasOpenLayer()) return;
    had.current = hasRules;
    if (hasRules && !focusedElement()) focusOn(addButton.current);
  });
  return addButton;
}

/** The rules of one kind, with their switch. */
export function RulePanel(props: Props) {
  const { icon, title, summary, toggle, tools, addLabel, onAdd, dialogs, giftMap, remove, deleteText } =
    props;
  const titleId = useId();
  const addButton = useFocusAfterFirst(onAdd !== undefined);
  return (
    <section className={styles.panel} aria-labelledby={titleId}>
      <PanelHead {...{ icon, title, titleId, summary }}>
        <StateSwitch {...toggle} />
        {tools}
        {onAdd && (
          <Button
            ref={addButton}
            look="primary"
            size="small"
            icon={<SIcon name="plus" size={16} />}
            onClick={onAdd}
          >
            {addLabel}
          </Button>
        )}
      </PanelHead>
      {props.children}
      {dialogs.deleting && (
        <ConfirmDelete
          rule={dialogs.deleting}
          {...{ giftMap, remove }}
          onDeleted={dialogs.closeEditor}
          onClose={dialogs.closeQuestion}
        >
          {deleteText}
        </ConfirmDelete>
      )}
    </section>
  );
}
