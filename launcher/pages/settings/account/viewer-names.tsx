/*
 * Draws the settings group that decides how a viewer's name is rewritten for the game, with an
 * example beneath it. The component holds no setting of its own: both switches show what
 * useNicknameSettings returns, and a change goes out through track and the matching save function.
 * The example runs the shared normalizeNickname with the same two values, so it follows the
 * switches.
 */
import type { ReactNode } from 'react';
import { useId } from 'react';
import { NICKNAME_SETTINGS_DEFAULTS, useNicknameSettings } from '#launcher/data/live.ts';
import { saveNormalizeNicknames, saveStripEmoji } from '#launcher/data/settings.ts';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { normalizeNickname } from '#shared/nickname/normalize-nickname.ts';
import { SettingsIcon } from '../icons.ts';
import { Group, SettingRow, Wording } from '../parts.tsx';
import { track } from '../saves.ts';
import styles from './account.module.css';

/**
 * Mixes fancy letters with emoji, so that each of the two switches has something to act on in the
 * example.
 */
const EXAMPLE_NICK = '𝓅𝒾𝓍𝑒𝓁𝓅𝒶𝓃𝒹𝒶 🐼✨';
/**
 * Fills the placeholders of the first hint, which then reads "𝓴𝓪𝓲 → kai" in whichever language is
 * set.
 */
const SAMPLE = { fancy: '𝓴𝓪𝓲', plain: 'kai' };

/** How viewers' names are cleaned before a game receives them. */
export function ViewerNames() {
  const t = useT();
  // Until the settings have been read, the defaults fill in, so the switches and the example have
  // values from the first render.
  const { normalizeNicknames: normalize, stripEmoji } =
    useNicknameSettings().data ?? NICKNAME_SETTINGS_DEFAULTS;
  return (
    <Group icon="chat" title={t('Viewer names')} scope="pc">
      <Option
        title={t('Make fancy letters plain')}
        hint={
          <Wording
            long={t('{fancy} → {plain}, so the game can show it', SAMPLE)}
            short={t('{fancy} → {plain} for the game', SAMPLE)}
          />
        }
        on={normalize}
        onChange={(on) => track('normalize', () => saveNormalizeNicknames(on))}
      />
      <Option
        title={t('Remove emoji')}
        hint={
          <Wording long={t("Game fonts can't draw most emoji")} short={t("Games can't draw most emoji")} />
        }
        on={stripEmoji}
        onChange={(on) => track('strip-emoji', () => saveStripEmoji(on))}
      />
      <figure className={styles.example}>
        <figcaption>{t('Example')}</figcaption>
        <p>
          <small>
            <SettingsIcon name="chat" size={14} />
            {t('Viewer')}
          </small>
          <span className="ellipsis">{EXAMPLE_NICK}</span>
        </p>
        <SettingsIcon name="arrow" />
        <p>
          <small>
            <SettingsIcon name="game" size={14} />
            {t('Game')}
          </small>
          <span className="ellipsis">{normalizeNickname(EXAMPLE_NICK, { normalize, stripEmoji })}</span>
        </p>
      </figure>
    </Group>
  );
}

interface OptionProps {
  title: string;
  hint: ReactNode;
  on: boolean;
  onChange: (on: boolean) => void;
}

/**
 * `on` and `onChange` stay together in `toggle`, to be spread onto the Toggle; `on` also picks the
 * word beside it.
 */
function Option({ title, hint, ...toggle }: OptionProps) {
  const t = useT();
  // Row and toggle share this id; useId gives each Option a different one, so two rows on a page
  // don't collide.
  const id = useId();
  return (
    <SettingRow className={styles.option} title={title} hint={hint} controlId={id}>
      <span className={styles.state} aria-hidden>
        {toggle.on ? t('On') : t('Off')}
      </span>
      <Toggle id={id} {...toggle} />
    </SettingRow>
  );
}
