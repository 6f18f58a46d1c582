/*
 * Shows the steps for joining the server from Minecraft, next to a mock-up of its entry in the
 * multiplayer list. The name and description come from the shared minecraft-server helpers.
 */
import {
  MC_SERVER_ICON_TEXT,
  mcServerListName,
  mcServerMotd,
} from '#launcher/features/minecraft/minecraft-server.ts';
import { useT } from '#launcher/kit/text.ts';
import styles from './readiness.module.css';

/**
 * Heights of the bars in the mock-up. React reads a bare number as pixels, so 3 becomes 3px. They
 * double as list keys and must differ from one another.
 */
const SIGNAL_BARS = [3, 5, 7, 9];

/** How to find the server in Minecraft. */
export function JoinHelp({ gameName, isListed }: { gameName: string; isListed: boolean }) {
  const t = useT();
  // One value for both the instruction and the mock-up, so the name the user is told to look for
  // is the one in the picture.
  const name = mcServerListName(gameName);
  // Pairs of action and hint, numbered by their position. The last hint depends on isListed: a
  // server not yet in the user's list has to be added by its address.
  const instructions = [
    [t('Open Minecraft'), t('Any Java version')],
    [t('Click Multiplayer'), t('On the main menu')],
    [t('Join "{name}"', { name }), isListed ? t("It's already in your list") : t('Add it with the address')],
  ];
  return (
    <div className={styles.join}>
      {instructions.map(([action, hint], index) => (
        <div key={action} className={styles.instruction}>
          <span>{index + 1}</span>
          <p>
            <b>{action}</b>
            <small>{hint}</small>
          </p>
        </div>
      ))}
      <figure>
        <div className={styles.entry}>
          <span className={styles.icon} aria-hidden>
            {MC_SERVER_ICON_TEXT}
          </span>
          <div>
            <div className="ellipsis">{name}</div>
            <small className="two-lines">{mcServerMotd(gameName)}</small>
          </div>
          <span className={styles.signal} aria-hidden>
            0/2
            {SIGNAL_BARS.map((height) => (
              <i key={height} style={{ height }} />
            ))}
          </span>
        </div>
        <figcaption>
          <small>{t('How it appears in your Minecraft server list')}</small>
        </figcaption>
      </figure>
    </div>
  );
}
