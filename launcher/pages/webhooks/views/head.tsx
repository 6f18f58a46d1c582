import { Button } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useMediaQuery } from '#scenes/common/use-media-query.ts';
import { textKey } from '#shared/text-key.ts';
import { WhIcon } from '../icons.tsx';
import type { MasterSwitch } from '../model/use-actions.ts';
import type { PageState } from '../model/use-page-data.ts';
import styles from './head.module.css';
import { Dot } from './surface.tsx';

const LEDES = {
  social: {
    long: textKey('Let your other tools react when viewers gift, follow, share or type a command.'),
    short: textKey('Let other tools react to gifts, follows, shares and chat.'),
  },
  plain: {
    long: textKey('Let your other tools react when viewers send gifts or type a command.'),
    short: textKey('Let other tools react to gifts and chat commands.'),
  },
};

interface Props {
  state: PageState;
  social: boolean;
  master: MasterSwitch;
  onAdd: () => void;
  onBack: () => void;
}

export function Head({ state, social, master, onAdd, onBack }: Props) {
  const t = useT();
  const isNarrow = useMediaQuery('(width <= 1300px)');
  const lede = LEDES[social ? 'social' : 'plain'][isNarrow ? 'short' : 'long'];
  return (
    <PageHead title={t('Webhooks')} lede={t(lede)} onBack={onBack}>
      {state === 'loading' && <Skeleton width={260} height={46} />}
      {state === 'ready' && <Master {...master} />}
      <Button look="primary" icon={<WhIcon name="plus" />} disabled={state === 'error'} onClick={onAdd}>
        {t('Add webhook')}
      </Button>
    </PageHead>
  );
}

function Master({ on, saving, failure, toggle }: MasterSwitch) {
  const t = useT();
  const offTone = failure === null ? 'warn' : 'bad';
  return (
    <div className={styles.master} title={failure ?? undefined} aria-busy={saving}>
      <Dot tone={on ? 'ok' : offTone} />
      <p>
        <b>{on ? t('Webhooks on') : t('Webhooks off')}</b>
        {failure === null ? (
          <small>{on ? t("They send while you're LIVE") : t('Nothing sends during your LIVE')}</small>
        ) : (
          <small role="alert">
            <WhIcon name="warn" size={13} /> {t('Could not save webhook settings')}
          </small>
        )}
      </p>
      <Toggle
        label={on ? t('Disable outbound webhooks') : t('Enable outbound webhooks')}
        on={on}
        onChange={toggle}
      />
    </div>
  );
}
