import type { TextInputProps } from '#launcher/kit/fields/text-input.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { McAdmin } from '#shared/minecraft/server.ts';
import type { ChoiceItem } from './choice.tsx';
import { Choice } from './choice.tsx';

/** Keeps the name while another mode is chosen. */
export interface AdminDraft {
  mode: McAdmin['mode'];
  username: string;
}

export const draftOf = (admin: McAdmin = { mode: 'first-join' }): AdminDraft => ({ username: '', ...admin });

/** Null while the name is missing. */
export function adminOf({ mode, username }: AdminDraft): McAdmin | null {
  if (mode !== 'username') return { mode };
  return username ? { mode, username } : null;
}

const MAX_LETTERS = 16;

export function UsernameInput(props: TextInputProps) {
  const t = useT();
  /** In place of `maxLength`, which would also count the blank or "@" before a pasted name. */
  function clean(text: string): string {
    const name = text.replace(/\W/g, '');
    const isFull = props.value.length === MAX_LETTERS;
    return isFull && name.length > MAX_LETTERS ? props.value : name.slice(0, MAX_LETTERS);
  }
  return <TextInput label={t('Minecraft username')} placeholder={t('e.g. Steve')} clean={clean} {...props} />;
}

interface Props {
  draft: AdminDraft;
  onChange: (draft: AdminDraft) => void;
  offersNobody?: boolean;
}

export function AdminChoice({ draft, onChange, offersNobody }: Props) {
  const t = useT();
  const field = (
    <UsernameInput
      value={draft.username}
      // Focus chooses this option, so Tab must be able to pass it by.
      tabIndex={draft.mode === 'username' ? undefined : -1}
      onFocus={() => onChange({ ...draft, mode: 'username' })}
      onChange={(username) => onChange({ mode: 'username', username })}
    />
  );
  const options: ChoiceItem<McAdmin['mode']>[] = [
    { value: 'first-join', label: t("The first player to join (that's you)") },
    { value: 'username', label: t('Only this Minecraft username'), field },
  ];
  if (offersNobody) options.push({ value: 'off', label: t('Nobody') });
  return (
    <Choice
      label={t('Who gets admin')}
      options={options}
      value={draft.mode}
      onChange={(mode) => onChange({ ...draft, mode })}
    />
  );
}
