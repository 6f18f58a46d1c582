import type { ReactNode } from 'react';
import { EditorFrame, EscapeHint, Questions } from '#launcher/features/rules/editor-frame.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import type { Rule } from '../model/rules.ts';
import type { SoundsPageData } from '../model/use-page-data.ts';
import { StateSwitch } from '../panels/panel-parts.tsx';
import { Emblem, Note, SIcon } from '../parts.tsx';
import styles from './editor.module.css';
import type { KeptRule } from './kept-drafts.ts';
import type { RuleEditor } from './use-rule-editor.ts';

const KINDS = {
  sound: {
    icon: 'eq',
    create: textKey('New sound'),
    edit: textKey('Edit sound'),
    add: textKey('Add sound'),
    isOn: textKey('This sound is on'),
    previous: textKey('Previous sound'),
    next: textKey('Next sound'),
  },
  scare: {
    icon: 'ghost',
    create: textKey('New jumpscare'),
    edit: textKey('Edit jumpscare'),
    add: textKey('Add jumpscare'),
    isOn: textKey('This jumpscare is on'),
    previous: textKey('Previous jumpscare'),
    next: textKey('Next jumpscare'),
  },
} as const;

interface RuleActions<R> {
  /** The platform's rules of this kind, in the page's order. */
  rules: readonly R[];
  onEdit: (rule: R) => void;
  onDelete: (rule: R) => void;
  onClose: () => void;
  /** The sheet takes the place of another rule's. */
  isStep: boolean;
}

export type EditorProps<R, Draft> = RuleActions<R> &
  Pick<SoundsPageData, 'catalog' | 'usage'> &
  KeptRule<Draft>;

interface Props<R> extends RuleActions<R> {
  kind: keyof typeof KINDS;
  editor: RuleEditor;
  context: ReactNode;
  sentence: ReactNode;
  /** The three columns. */
  children: ReactNode;
}

export function EditorSheet<R extends Rule>(props: Props<R>) {
  const { editor, rules, onEdit, onDelete, onClose, isStep, context, sentence, children } = props;
  const { draft, dirty, saving, error } = editor;
  const t = useT();
  const kind = KINDS[props.kind];
  const index = rules.findIndex(({ id }) => id === draft.id);
  const stored = rules[index];

  const step = (icon: 'left' | 'right', label: string, rule: R | undefined) => (
    <IconButton
      label={label}
      title={dirty ? t('Save or cancel your changes first') : label}
      look="quiet"
      size="small"
      disabled={dirty || !rule}
      onClick={() => rule && onEdit(rule)}
      data-repeated
    >
      <SIcon name={icon} size={16} />
    </IconButton>
  );
  const saveLabel = draft.id ? t('Save changes') : t(kind.add);

  return (
    // Without the rise, the arrows stay under a pointer that presses them quickly.
    <EditorFrame onEscape={onClose} style={isStep ? { animation: 'none' } : undefined}>
      <SheetHeader
        lead={<Emblem icon={kind.icon} accent />}
        title={t(draft.id ? kind.edit : kind.create)}
        lede={<span className={styles.context}>{context}</span>}
        onClose={onClose}
        tools={
          <>
            {stored && rules.length > 1 && (
              <span className={styles.nav}>
                {step('left', t(kind.previous), rules[index - 1])}
                {t('{n} of {total}', { n: index + 1, total: rules.length })}
                {step('right', t(kind.next), rules[index + 1])}
              </span>
            )}
            <StateSwitch
              label={t(kind.isOn)}
              on={draft.enabled}
              onChange={(enabled) => editor.set({ enabled })}
            />
          </>
        }
      />
      {sentence}
      <Questions>{children}</Questions>
      <SheetFooter>
        {stored && (
          <Button
            look="ghost"
            className={styles.delete}
            icon={<SIcon name="trash" />}
            onClick={() => onDelete(stored)}
          >
            {t('Delete')}
          </Button>
        )}
        {error && (
          <Note tone="bad" className={styles.failure}>
            {error}
          </Note>
        )}
        <EscapeHint />
        <Button onClick={onClose}>{t('Cancel')}</Button>
        <Button look="primary" busy={saving} disabled={saving} onClick={editor.submit}>
          {saving ? t('Saving…') : saveLabel}
        </Button>
      </SheetFooter>
    </EditorFrame>
  );
}

export const TestBox = ({ text, children }: { text: string; children: ReactNode }) => (
  <div className={styles.test}>
    <p>{text}</p>
    {children}
  </div>
);
