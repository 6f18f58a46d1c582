/*
 * Lays out the stream's extra features as a deck of tiles. The hook supplies the entries, and each
 * tile draws one of them with either a switch or an icon that marks it as a link.
 */
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { ExtraLinks, StreamExtraKey } from './extra-keys.ts';
import { useExtraKeys } from './extra-keys.ts';
import { Panel } from './panel.tsx';
import styles from './stream-extras.module.css';

/** The button lies under the whole tile, beside the switch: nested controls break keyboard and screen reader. */
function ExtraKey({ name, icon, detail, toggle, open }: StreamExtraKey) {
  const t = useT();
  // `|| undefined` removes the attribute when the tile is off or has no switch, where false would
  // be written out as text. With a switch, the small line adds the detail only while on; the
  // tooltip carries it in both states.
  return (
    <li className={styles.key} data-on={toggle?.on || undefined}>
      <button
        type="button"
        aria-label={t('Open {name}', { name })}
        title={detail ? `${name} · ${detail}` : name}
        onClick={open}
      />
      <span className={styles.icon}>
        <Glyph drawing={icon} size={22} />
      </span>
      <span className={styles.text}>
        <strong className="ellipsis">{name}</strong>
        <small className="ellipsis">
          {toggle ? <b>{toggle.on ? t('On') : t('Off')}</b> : detail}
          {toggle?.on && detail && ` · ${detail}`}
        </small>
      </span>
      {toggle ? (
        <Toggle label={name} on={toggle.on} disabled={toggle.busy} onChange={toggle.flip} />
      ) : (
        <QlIcon name="external" size={16} />
      )}
    </li>
  );
}

export function StreamExtras(links: ExtraLinks) {
  const t = useT();
  const keys = useExtraKeys(links);
  // The stylesheet gets the number of rows for two tiles side by side, rounded up: seven keys make
  // 4 rows.
  return (
    <div className={styles.seat}>
      <Panel title={t('Stream extras')}>
        <div className={styles.room}>
          <ul className={styles.deck} data-rows={Math.ceil(keys.length / 2)}>
            {keys.map((key) => (
              <ExtraKey key={key.id} {...key} />
            ))}
          </ul>
        </div>
      </Panel>
    </div>
  );
}
