import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { InlineQuestion } from './inline-question.tsx';
import { Path } from './lines.tsx';

interface Props {
  serverDir: string;
  removing: boolean;
  onRemove: (deleteFiles: boolean) => void;
  onCancel: () => void;
}

export function RemoveConfirm({ serverDir, removing, onRemove, onCancel }: Props) {
  const t = useT();
  const answers = (
    <>
      <Button
        size="small"
        title={t('Remove from the app but leave the files on your computer')}
        disabled={removing}
        onClick={() => onRemove(false)}
      >
        {t('Remove from app only')}
      </Button>
      <Button look="danger" size="small" busy={removing} disabled={removing} onClick={() => onRemove(true)}>
        {removing ? t('Deleting…') : t('Delete server & files')}
      </Button>
    </>
  );
  return (
    <InlineQuestion label={t('Remove this server')} answers={answers} pending={removing} onCancel={onCancel}>
      <p>
        {t(
          '“Delete server & files” deletes what Kelvori installed in this folder: the server and its plugins. Your worlds, settings and anything you added stay. “Remove from app only” keeps every file.',
        )}
      </p>
      <Path>{serverDir}</Path>
    </InlineQuestion>
  );
}
