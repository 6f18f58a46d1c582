import { platformLabel, useActivePlatform } from '#launcher/data/live.ts';
import { useSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { ttsSaves } from '#launcher/data/tts-saves.ts';
import { PowerSwitch } from '#launcher/kit/fields/power-switch.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { VoiceChooserTarget } from './model/use-chooser-target.ts';
import { viewerName } from './model/use-chooser-target.ts';
import type { LoadStatus } from './model/use-tts-model.ts';
import { TtsIcon } from './parts.tsx';
import styles from './tts.module.css';

interface Props {
  status: LoadStatus;
  isOn: boolean;
  narrow: boolean;
  /** Set while the voice chooser is open. */
  target: VoiceChooserTarget | null;
  onSwitch: (on: boolean) => void;
  onCrumbBack: () => void;
}

export function TtsHeader({ status, isOn, narrow, target, onSwitch, onCrumbBack }: Props) {
  const t = useT();
  const platform = platformLabel(useActivePlatform());
  const hint = isOn
    ? t("On: chat is read aloud while you're LIVE")
    : t("Off: turn it on to read chat aloud while you're LIVE");
  return (
    <PageHead
      title={t('Text to speech')}
      className={styles.header}
      crumbs={target && <Breadcrumb target={target} onBack={onCrumbBack} />}
      lede={
        <>
          <span className={styles.scope} title={t('Text to speech settings are the same in every game')}>
            <TtsIcon name="globe" size={15} />
            {narrow ? t('Same for all games') : t('Same for all your games')}
          </span>
          <span className={styles.lede}>
            {t('Reads your {platform} chat aloud, in the voice you pick.', { platform })}
          </span>
        </>
      }
    >
      <SaveState status={status} short={narrow} />
      <div className={styles.master} title={status === 'ready' ? hint : t('Checking your settings')}>
        <PowerSwitch
          label={isOn ? t('Disable text to speech') : t('Enable text to speech')}
          on={isOn}
          disabled={status !== 'ready'}
          onChange={onSwitch}
        >
          {t('Read chat aloud')}
        </PowerSwitch>
      </div>
    </PageHead>
  );
}

function Breadcrumb({ target, onBack }: { target: VoiceChooserTarget; onBack: () => void }) {
  const t = useT();
  const name = viewerName(target);
  const unnamed = target.kind === 'global' ? t('Choose a voice') : t('Voice for a new viewer');
  const title = name ? t('Voice for {name}', { name }) : unnamed;
  return (
    <nav className={styles.crumb} aria-label={t('Text to speech')}>
      <button type="button" onClick={onBack}>
        {t('Text to speech')}
      </button>
      <TtsIcon name="right" />
      <h1 className="ellipsis" title={title}>
        {title}
      </h1>
    </nav>
  );
}

function SaveState({ status, short }: { status: LoadStatus; short: boolean }) {
  const t = useT();
  const saves = useSaveQueue(ttsSaves);
  if (status === 'loading') {
    const saving = short ? t('Loading…') : t('Loading your settings…');
    return <SaveStatus className={styles.save} status="saving" words={{ saving }} />;
  }
  const saved = short ? t('Saved') : t('Saved automatically');
  return (
    <SaveStatus
      className={styles.save}
      status={saves.hasFailed ? 'error' : saves.status}
      words={{ saved: status === 'ready' ? saved : null, error: t("Couldn't save") }}
      hint={saves.hasFailed ? t("Your last change didn't reach our server. Retry to save it again.") : null}
      onRetry={saves.retry}
    />
  );
}
