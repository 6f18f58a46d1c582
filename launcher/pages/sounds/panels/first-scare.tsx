/*
 * Introduces jumpscares while the list is empty: a short pitch with the add button, three steps,
 * some example ideas and the display mode card. The platform decides the wording, and the
 * catalogue supplies a real gift for the first idea. The ideas are only illustrations; the single
 * action here is onAdd.
 */
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { giftsInRange } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { SIcon } from '../parts.tsx';
import { DisplayModeCard } from './display-mode.tsx';
import styles from './first-use.module.css';

/** What a scare is, while there is none. */
export function FirstScare({ catalog: { gifts, platform }, onAdd }: { catalog: Catalog; onAdd: () => void }) {
  const t = useT();
  // On YouTube the texts mention only gifts and chat words, and the idea about a share is left
  // out, so a change to one branch usually needs a look at the others.
  const isYouTube = platform === 'youtube';
  // The list is sorted by price, so this is the cheapest gift on sale in the range: of gifts at
  // 50, 500 and 199 coins it takes the one at 199. It is undefined when none fits, and the token
  // is then drawn without a gift.
  const [ideaGift] = giftsInRange(gifts, { min: 100, max: null });
  // Each entry is a heading and its detail. The translated heading is also the React key, so no
  // two may read the same.
  const steps = [
    [t('Press Make your first jumpscare'), t('for the next one, Add jumpscare at the top')],
    [
      t('Pick what sets it off'),
      isYouTube ? t('a gift or a chat word') : t('a gift, follow, share, likes or a chat word'),
    ],
    [t('Choose a picture, a sound, or both'), t('then press Add jumpscare to save it')],
  ];
  return (
    <div className={styles.first}>
      <div className={styles.hero}>
        <h3>{t('Surprise your viewers')}</h3>
        <p>
          {isYouTube
            ? t(
                'A jumpscare pops a picture over your stream, with a sound if you like, when someone sends a gift or types a word.',
              )
            : t(
                'A jumpscare pops a picture over your stream, with a sound if you like, when someone sends a gift, follows, shares, likes or types a word.',
              )}
        </p>
        <Button look="primary" icon={<SIcon name="plus" />} onClick={onAdd}>
          {t('Make your first jumpscare')}
        </Button>
      </div>
      <ol className={styles.steps} aria-label={t('How to add a jumpscare')}>
        {steps.map(([step, detail]) => (
          <li key={step}>
            <b>{step}</b> <small>{detail}</small>
          </li>
        ))}
      </ol>
      <div className={styles.ideas}>
        {t('Ideas')}
        <span className={styles.chip}>
          <TriggerToken trigger="gift" gift={ideaGift} size={22} />
          <b>{t('Big gift')}</b> → {t('scary face + scream')}
        </span>
        <span className={styles.chip}>
          <TriggerToken trigger="chat_command" size={22} />
          <b>!scare</b> {t('in chat')} → {t('sound only')}
        </span>
        {!isYouTube && (
          <span className={styles.chip}>
            <TriggerToken trigger="share" size={22} />
            <b>{t('A share')}</b> → {t('quick {seconds} s pop-up', { seconds: '1.5' })}
          </span>
        )}
      </div>
      <DisplayModeCard />
    </div>
  );
}
