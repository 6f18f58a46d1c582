/*
 * Offers a button that opens a dialog with the settings of keyboard games: the gap between queued
 * presses and a way to copy the suggested keys. The dialog keeps no state of its own. Figures,
 * busy flags and messages live in `ctl.keyboard`, and the handlers there do the saving and
 * copying.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { QgDialog } from '#launcher/kit/dialog/dialog.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { DEFAULT_KEYBOARD_GAP_MS } from '#shared/games/keyboard.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import styles from './key-timing.module.css';

/**
 * Only the two parts of the controller that are used, so the rest needn't be supplied.
 */
type Ctl = Pick<GamePageController, 'page' | 'keyboard'>;

export function KeyTimingButton({ ctl }: { ctl: Ctl }) {
  const t = useT();
  // The dialog is mounted only while this is true, so each opening starts with a fresh component.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button
        size="small"
        icon={<QgIcon name="keyboard" />}
        aria-label={t('Key timing')}
        title={t('Key timing')}
        aria-haspopup="dialog"
        onClick={() => setOpen(true)}
      >
        <span data-label>{t('Key timing')}</span>
      </Button>
      {isOpen && <KeyTimingDialog ctl={ctl} onClose={() => setOpen(false)} />}
    </>
  );
}

function KeyTimingDialog({ ctl, onClose }: { ctl: Ctl; onClose: () => void }) {
  const t = useT();
  // `platform` only changes the wording under the copy button: the default trigger is named as
  // subscribe on YouTube and as follower elsewhere.
  const { game, platform } = ctl.page;
  // Typing changes `keyboardGapMs` here through `setKeyboardGapMs`, and "Save" is a separate step.
  // "Done" merely closes the dialog and saves nothing.
  const { keyboard } = ctl;
  // The gap runs from 0 to 10,000 ms, and clearing the field sets 0 instead of leaving the old
  // figure. The hint uses `??`, so a game whose own gap is 0 shows "0ms", and only an unset one
  // falls back to `DEFAULT_KEYBOARD_GAP_MS`. Each button is disabled while its own action runs,
  // which prevents a second click from starting it twice.
  return (
    <QgDialog
      title={t('Key timing')}
      onClose={onClose}
      footer={<Button onClick={onClose}>{t('Done')}</Button>}
    >
      <div className={styles.settings}>
        <p>
          <strong>{t('Keyboard games use keys, not events.')}</strong>{' '}
          {t('Each gift event presses a key in the focused game window.')}
        </p>
        <div
          title={t(
            'When streak gifts fire this mapping multiple times in a row, how long to wait between each press. 250ms is a safe default.',
          )}
        >
          <Field
            label={t('Gap between queued presses (ms):')}
            hint={t('Admin default: {value}ms', { value: game.keyboardGapMs ?? DEFAULT_KEYBOARD_GAP_MS })}
          >
            <div className={styles.gap}>
              <NumberInput
                value={keyboard.keyboardGapMs}
                min={0}
                max={10_000}
                onChange={keyboard.setKeyboardGapMs}
                onEmpty={() => keyboard.setKeyboardGapMs(0)}
              />
              <Button disabled={keyboard.savingKeyboardGap} onClick={keyboard.handleSaveKeyboardGap}>
                {keyboard.savingKeyboardGap ? t('Saving…') : t('Save')}
              </Button>
            </div>
          </Field>
        </div>
        <div className={styles.defaults}>
          <h3>{t('Suggested keys')}</h3>
          <Button
            icon={<QgIcon name="keyboard" />}
            disabled={keyboard.cloningDefaults}
            onClick={keyboard.handleCopyKeyboardDefaults}
          >
            {keyboard.cloningDefaults ? t('Copying…') : t('Copy Defaults')}
          </Button>
          <small>
            {platform === 'youtube'
              ? t(
                  'Create one mapping per admin default keybind (trigger defaults to subscribe — edit per row)',
                )
              : t(
                  'Create one mapping per admin default keybind (trigger defaults to follower — edit per row)',
                )}
          </small>
          <output>{keyboard.cloneDefaultsMsg}</output>
        </div>
      </div>
    </QgDialog>
  );
}
