/*
 * Draws the head of the game page and decides which of its overlays is open. The data comes from
 * the page controller; the card itself keeps only the menu's anchor and which sheet or question is
 * showing. The event button opens the command list, and the menu's last entry opens the removal
 * question, which leads back from the page once the removal has gone through.
 */
import { useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { GameReadiness } from '../readiness/game-readiness.tsx';
import type { GamePageController } from '../use-game-page-controller.ts';
import { CommandListSheet } from './command-list-sheet.tsx';
import { Description } from './description.tsx';
import styles from './game-card.module.css';
import { GameMenu } from './game-menu.tsx';
import { RemoveGameConfirm } from './remove-game-confirm.tsx';

/** The catalogue comes from a file on this machine. */
const isDevCatalogue = (game: object) => 'source' in game && game.source === 'local-manifest';

interface Props {
  ctl: GamePageController;
  /**
   * Must reject when the removal fails: the question relies on that to give the gifts back to this
   * game and to stay on the page.
   */
  onRemove: (gameId: string) => Promise<unknown>;
}

/** The game's name, menu and setup checklist. */
export function GameCard({ ctl, onRemove }: Props) {
  const t = useT();
  const { liveGame: game, onBack } = ctl.page;
  // Counts enabled commands only. At zero the button that opens the list is disabled.
  const { length: eventCount } = ctl.commands.enabledCommands;
  const menu = useMenu();
  // One value for both overlays, so the command list and the removal question cannot be open
  // together.
  const [opened, setOpened] = useState<'commands' | 'removal' | null>(null);
  const close = () => setOpened(null);
  // Names both the button and the menu it opens, so the two stay the same for screen readers.
  const menuLabel = t('Game menu');

  // A keyboard game gets no event button, and so no way to the command list from this card. The
  // menu is mounted only while it has an anchor to hang on.
  return (
    <Card className={styles.card}>
      <header className={styles.head}>
        <Art src={squareArt(game)} name={game.name} className={styles.thumbnail} />
        <div>
          <h1 title={game.name}>{game.name}</h1>
          <p className={styles.meta}>
            {game.providers.map((provider) => (
              <span key={provider} className={styles.chip}>
                {provider}
              </span>
            ))}
            {!ctl.engine.isKeyboard && (
              <button type="button" disabled={!eventCount} onClick={() => setOpened('commands')}>
                {tCount(eventCount, '{count} event', '{count} events')}
              </button>
            )}
            {isDevCatalogue(game) && (
              <span
                className={styles.chip}
                title={t(
                  "These commands come from the local development manifest, not from the service's catalogue.",
                )}
              >
                {t('DEV · local manifest')}
              </span>
            )}
          </p>
        </div>
        <IconButton label={menuLabel} look="ghost" size="small" {...menu.button()}>
          <QgIcon name="more" />
        </IconButton>
      </header>
      {game.description && <Description text={game.description} />}
      <GameReadiness ctl={ctl} />
      {menu.anchor && (
        <GameMenu
          game={game}
          anchor={menu.anchor}
          label={menuLabel}
          onClose={menu.close}
          onRemove={() => setOpened('removal')}
        />
      )}
      {opened === 'commands' && <CommandListSheet ctl={ctl} onClose={close} />}
      {opened === 'removal' && (
        <RemoveGameConfirm
          game={game}
          onConfirm={() => onRemove(game.id)}
          onClose={close}
          onDone={() => {
            // Reached only after a removal that succeeded. The question is closed first, while the
            // card is still there, and then the page is left.
            close();
            onBack();
          }}
        />
      )}
    </Card>
  );
}
