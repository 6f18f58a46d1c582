/*
 * Draws what a streamer without tickets sees: an introduction with a button to write to the team,
 * a made-up example conversation, and two cards of advice. It keeps no state; the button only
 * calls `onMessageTeam`, and the parent then opens the form. The example is built from the same
 * bubbles and divider that the thread folder provides, so a change to those shows here as well.
 */
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { formatFileSize } from './model/words.ts';
import { Legend } from './status.tsx';
import { Bubble, Divider } from './thread/bubble.tsx';
import styles from './welcome.module.css';

/**
 * The size is in bytes, 288 × 1024 = 294,912, and becomes text through `formatFileSize`. The name
 * isn't passed to `t`, so it reads the same in each language.
 */
const DEMO_IMAGE = { name: 'sound-settings.png', size: 288 * 1024 };

/** In place of list and pane, until the first ticket. */
export function Welcome({ onMessageTeam }: { onMessageTeam: () => void }) {
  const t = useT();
  // The property names serve as React keys that stay the same when the language changes.
  // Object.entries keeps their order, so this is also the order on screen.
  const worthIncluding = Object.entries({
    game: t('Which game'),
    since: t('When it started'),
    tried: t('What you tried'),
    screenshot: t('A screenshot'),
  });
  return (
    <section className={styles.welcome} aria-label={t('No tickets yet')}>
      <div className={styles.intro}>
        <small>{t('Your tickets')}</small>
        <h2>
          {t('No tickets yet.')} <span>{t("We're here when you need us.")}</span>
        </h2>
        <p>
          {t('Message the team privately and the conversation shows up right here, as a chat.')}{' '}
          <span className={styles.roomy}>{t('Or chat with the team and other streamers on Discord.')}</span>
        </p>
        <Button look="primary" icon={<SupIcon name="chat" />} onClick={onMessageTeam}>
          {t('Message the team')}
        </Button>
      </div>
      <ExampleChat />
      <div className={styles.cards}>
        <div>
          <h3>{t('How a ticket moves')}</h3>
          <Legend variant="steps" />
        </div>
        <div>
          <h3>{t('Good to include')}</h3>
          <ul>
            {worthIncluding.map(([key, text]) => (
              <li key={key}>
                <SupIcon name="check" />
                {text}
              </li>
            ))}
          </ul>
          <p>{t("When they reply, you'll see a number on your profile button, top right.")}</p>
        </div>
      </div>
    </section>
  );
}

/**
 * All of it is hidden from screen readers, which could otherwise read it out as a real
 * conversation; the visible "Example" label is hidden along with the rest. For the same reason
 * nothing that takes the focus belongs in here.
 */
function ExampleChat() {
  const t = useT();
  // Without a live game or a banner this is empty, and the file in the example shows an icon
  // instead of a picture.
  const art = useLiveGame().liveGame?.bannerUrl;
  return (
    <div className={styles.example} aria-hidden>
      <header>
        <SupIcon name="lock" />
        {t('Private chat with the team')}
        <small>{t('Example')}</small>
      </header>
      <Bubble isOwn text={t('My gift sounds stop after about an hour of LIVE.')} />
      <Bubble
        text={t('Thanks! Which game were you playing? A screenshot of your sound settings would help too.')}
      />
      <div className={styles.roomy}>
        <Bubble isOwn text={t('Here are my settings.')}>
          <span className={styles.file}>
            {art ? <img src={art} alt="" draggable={false} /> : <SupIcon name="image" />}
            {DEMO_IMAGE.name}
            <small>{formatFileSize(DEMO_IMAGE.size, t)}</small>
          </span>
        </Bubble>
      </div>
      <div className={styles.tall}>
        <Divider isNew>{t('New reply')}</Divider>
        <Bubble
          text={t(
            'Got it, thank you. We found the cause. Could you try the next app update and tell us if the sound stays on?',
          )}
        />
      </div>
    </div>
  );
}
