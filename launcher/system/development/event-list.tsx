/*
 * Renders a card of sample gift events, with a menu and a delete question that float over the
 * rows. A row's button hands its name to the menu hook, and the render reads that name back to
 * highlight the row and fill the popover. Choosing Delete copies the name into separate state,
 * which opens the confirmation. The rows come from a constant, so the switches, the menu and the
 * question change local state or show toasts but leave the list itself as it is.
 */
import { useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Card, Row } from '#launcher/kit/card.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QgMenuHead, QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { notify } from '#launcher/kit/toast/notify.ts';
import styles from './showcase.module.css';

/**
 * The first element of a pair is the React key, the menu id and the entry in the off list, so
 * names must stay unique.
 */
const EVENTS = [
  ['Rose', 'Spawn 3 crates'],
  ['Orb', 'Random of 4 events · wait 1 s'],
  ['100 likes', 'Heal the player'],
  ['The gift with the very long name that nobody can read at once', 'Fair wind'],
] as const;

export function EventList() {
  // Holds the names that are switched off, so an event missing from it counts as on. Switching
  // Rose off turns ['100 likes'] into ['100 likes', 'Rose']; switching 100 likes on then filters
  // it out and leaves ['Rose'].
  const [off, setOff] = useState<readonly string[]>(['100 likes']);
  const menu = useMenu();
  // Serves as both the open flag and the text of the question. It is kept apart from the menu's id
  // because the question has to outlive the menu that opened it.
  const [deleting, setDeleting] = useState<string | null>(null);

  // A const copy keeps its narrowing to a string inside the callbacks below, and they keep the
  // name of this render even if the menu's id has changed by the time they run.
  const inMenu = menu.id;
  return (
    <Card
      title="Gift events"
      count={EVENTS.length}
      action={
        <Button look="primary" size="small">
          New gift event
        </Button>
      }
    >
      <div className={styles.rows}>
        {EVENTS.map(([name, effect]) => (
          <Row
            key={name}
            lead={<Art name={name} className={styles.picture} />}
            title={name}
            detail={effect}
            selected={inMenu === name}
          >
            <IconButton label={`More for ${name}`} look="ghost" size="small" {...menu.button(name)}>
              <QgIcon name="more" />
            </IconButton>
            <Toggle
              label={name}
              on={!off.includes(name)}
              onChange={(on) => setOff(on ? off.filter((other) => other !== name) : [...off, name])}
            />
          </Row>
        ))}
      </div>
      {menu.anchor && inMenu && (
        <QgPopover anchor={menu.anchor} align="right" label={inMenu} onClose={menu.close}>
          <QgMenuHead>{inMenu}</QgMenuHead>
          <QgMenuItem icon="edit" onClick={menu.choose(() => notify.info(`Editing ${inMenu}`))}>
            Edit
          </QgMenuItem>
          <QgMenuItem
            icon="copy"
            note="Ctrl D"
            onClick={menu.choose(() => notify.success(`Copied ${inMenu}`))}
          >
            Duplicate
          </QgMenuItem>
          <QgMenuItem icon="pin" checked onClick={menu.close}>
            Pinned to the top
          </QgMenuItem>
          <QgMenuItem icon="import" disabled title="Start the game first" onClick={menu.close}>
            Send to the game
          </QgMenuItem>
          <QgMenuRule />
          <QgMenuItem icon="trash" danger onClick={menu.choose(() => setDeleting(inMenu))}>
            Delete
          </QgMenuItem>
        </QgPopover>
      )}
      {deleting && (
        <QuietConfirm
          icon="trash"
          tone="danger"
          danger
          title="Delete this gift event?"
          lede={deleting}
          confirmLabel="Delete"
          onCancel={() => setDeleting(null)}
          onConfirm={() => {
            // Null unmounts the question; the toast is raised outside it and so does not depend on
            // it staying open.
            setDeleting(null);
            notify.success('Gift event deleted');
          }}
        >
          It stops working at once, also in a stream that is running.
        </QuietConfirm>
      )}
    </Card>
  );
}
