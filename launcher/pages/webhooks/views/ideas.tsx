/*
 * Offers starting points for a webhook: a card per idea and a button for a blank one. Nothing is
 * saved here. A click hands a partial draft to the caller through `onAdd`, and the caller takes it
 * from there. The cards come from a constant table of translation keys, and the component
 * translates them as it renders.
 */
import { GiftArt } from '#launcher/features/pickers/gifts/gift-art.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { WhIconName } from '../icons.tsx';
import { Hint, WhIcon } from '../icons.tsx';
import type { WebhookDraft } from '../model/draft.ts';
import styles from './ideas.module.css';

/**
 * The texts are keys, not finished strings, because the table is built once at module load,
 * outside any component that could call `useT`.
 */
interface Idea {
  title: TextKey;
  description: TextKey;
  tools: TextKey;
  /**
   * `trigger` is required because the card filter and the fallback icon both read it. The other
   * draft fields may be left out.
   */
  preset: Partial<WebhookDraft> & Pick<WebhookDraft, 'trigger'>;
  /** Starts with the sample gift chosen. */
  takesGift?: boolean;
  icon: WhIconName;
}

/**
 * Cards appear in this order. The title is also the React key, so no two ideas may share one.
 */
const IDEAS: readonly Idea[] = [
  {
    title: textKey('Flash your room lights'),
    description: textKey('When someone sends a Rose, run a light scene in your smart home.'),
    tools: textKey('With **Home Assistant**'),
    preset: { trigger: 'gift' },
    takesGift: true,
    icon: 'bulb',
  },
  {
    title: textKey('Run a stream action'),
    description: textKey('When someone types !hype, start an action in a tool on this PC.'),
    tools: textKey('With **Streamer.bot or SAMMI**'),
    preset: { trigger: 'chat_command', chatCommand: '!hype' },
    icon: 'pc',
  },
  {
    title: textKey('Log every new follower'),
    description: textKey('Add a row to a spreadsheet, or start any automation you like.'),
    tools: textKey('With **Zapier, Make, n8n**'),
    preset: { trigger: 'follower', cooldownMs: 0 },
    icon: 'sheet',
  },
  {
    title: textKey('Send to my own server'),
    description: textKey('Anything that takes JSON. See the right panel.'),
    tools: textKey('For **developers**'),
    preset: { trigger: 'gift' },
    icon: 'code',
  },
];

interface Props {
  /**
   * False drops the follower idea and takes following out of the heading.
   */
  social: boolean;
  masterOn: boolean;
  sampleGift: Gift | null;
  /**
   * Called without an argument for a blank start, otherwise with the idea's preset plus a
   * `giftId`.
   */
  onAdd: (preset?: Partial<WebhookDraft>) => void;
}

/** What a profile without webhooks shows. */
export function Ideas({ social, masterOn, sampleGift, onAdd }: Props) {
  const t = useT();
  // The last step depends on the master switch: it is about going LIVE when webhooks are on, and
  // about turning them on otherwise. Each key also serves as the list key.
  const steps = [
    textKey('**Add a webhook** · start from an idea below'),
    textKey('**Test it** · sends a pretend event'),
    masterOn
      ? textKey("**Go LIVE** · webhooks send while you're LIVE")
      : textKey('**Turn webhooks on** · press Turn on above'),
  ];
  return (
    <div className={styles.empty}>
      <ol className={styles.steps}>
        {steps.map((step) => (
          <li key={step}>
            <Rich text={t(step)} />
          </li>
        ))}
      </ol>
      <h3>
        {social
          ? t('What should happen when viewers gift, follow or chat?')
          : t('What should happen when viewers gift or chat?')}
      </h3>
      <div className={styles.ideas}>
        {IDEAS.filter(({ preset }) => social || preset.trigger !== 'follower').map((idea) => {
          // Null when the idea takes no gift or no sample is available; the draft then gets
          // `giftId: null`. With a sample gift of id 7, the Rose card adds `{ trigger: 'gift',
          // giftId: 7 }`, while the server card adds `giftId: null`, which `whenPhrases` words as
          // "any gift".
          const gift = idea.takesGift ? sampleGift : null;
          return (
            <button
              key={idea.title}
              type="button"
              onClick={() => onAdd({ ...idea.preset, giftId: gift?.id ?? null })}
            >
              <span className={styles.chain}>
                <GiftArt
                  url={gift?.iconUrl}
                  size={24}
                  fallback={<WhIcon name={idea.preset.trigger} size={22} />}
                />
                <WhIcon name="bolt" size={14} />
                <WhIcon name={idea.icon} size={22} />
              </span>
              <b>{t(idea.title)}</b>
              <small className={styles.description}>{t(idea.description)}</small>
              <small className={styles.tools}>
                <Rich text={t(idea.tools)} />
              </small>
              <span className={styles.go}>
                <span>{t('Set up')}</span> <WhIcon name="right" size={16} />
              </span>
            </button>
          );
        })}
      </div>
      <footer>
        <Button size="small" icon={<WhIcon name="plus" />} onClick={() => onAdd()}>
          {t('Start from scratch')}
        </Button>
        <Hint icon="warn">
          <Rich
            text={t('**Want a Discord message?** Send it to Streamer.bot or a bot and let it post for you.')}
          />
        </Hint>
      </footer>
    </div>
  );
}
