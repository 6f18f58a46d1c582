/*
 * Shows the progress of the server setup that the wizard runs. It starts nothing itself: completed
 * and error come from the wizard's request, and the two buttons hand a failure back to it, either
 * to retry with the same values or to choose another folder.
 */
import parts from '#launcher/features/minecraft/parts/parts.module.css';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { useT } from '#launcher/kit/text.ts';
import { errorText } from '#shared/result.ts';
import styles from '../legacy.module.css';
import { Waiting } from '../parts.tsx';

interface Props {
  completed: boolean;
  error: Error | null;
  onRetry: () => void;
  onBack: () => void;
}

export function Step5Install({ completed, error, onRetry, onBack }: Props) {
  const t = useT();
  // The setup reports one result and no progress per task, so the four lines turn from a dot to a
  // tick together. The texts serve as list keys and must stay distinct.
  const tasks = [
    t('Create server folder'),
    t('Download Paper 1.21'),
    t('Write configuration (slots + MOTD)'),
    t('Accept EULA'),
  ];
  return (
    <>
      {!completed && !error && <Waiting>{t('Installing...')}</Waiting>}
      <ul className={styles.tasks}>
        {tasks.map((task) => (
          <li key={task} className={completed ? styles.ok : undefined}>
            <span aria-hidden>{completed ? '✓' : '•'}</span>
            {task}
          </li>
        ))}
      </ul>
      {error && (
        <>
          <ErrorLine>{errorText(error, t('Install failed'))}</ErrorLine>
          <div className={parts.buttons}>
            <Button size="small" onClick={onBack}>
              {t('Choose another location')}
            </Button>
            <Button look="primary" size="small" onClick={onRetry}>
              {t('Retry')}
            </Button>
          </div>
        </>
      )}
    </>
  );
}
