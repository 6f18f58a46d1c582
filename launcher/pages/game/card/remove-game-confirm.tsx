import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';

interface Props {
  name: string;
  onConfirm: () => void;
  onCancel: () => void;
}

export function RemoveGameConfirm({ name, onConfirm, onCancel }: Props) {
  const t = useT();
  return (
    <QgConfirm
      title={t('Remove {name}?', { name })}
      confirmLabel={t('Remove')}
      onConfirm={onConfirm}
      onCancel={onCancel}
    >
      {t('It will be removed from your library. Your gift events are kept, so you can add it back any time.')}
    </QgConfirm>
  );
}
