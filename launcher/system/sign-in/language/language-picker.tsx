import type { KeyboardEvent } from 'react';
import { api } from '#launcher/data/api.ts';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { AnchoredLayer } from '#launcher/kit/layers/anchored-layer.tsx';
import { focusOn, itemByKey } from '#launcher/kit/layers/focus.ts';
import { placeMenu } from '#launcher/kit/menu/place-menu.ts';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import type { Locale } from '#launcher/kit/text.ts';
import { LOCALES, setLocale, useLocale, useT } from '#launcher/kit/text.ts';
import { Flag } from './flag.tsx';
import styles from './language-picker.module.css';

export function LanguagePicker() {
  const t = useT();
  const locale = useLocale();
  const menu = useMenu();
  const current = LOCALES.find(({ code }) => code === locale) ?? LOCALES[0];

  function choose(code: Locale) {
    setLocale(code);
    // This run keeps the language in any case.
    api.setAppLanguage(code).catch(() => {});
    menu.close();
  }

  return (
    <>
      <button
        type="button"
        className={styles.trigger}
        aria-label={`${t('Language')}: ${current.label}`}
        {...menu.button()}
      >
        <Flag code={current.code} />
        {current.label}
        <QsIcon name="down" />
      </button>
      {menu.anchor && (
        <LanguageMenu anchor={menu.anchor} current={current.code} onChoose={choose} onClose={menu.close} />
      )}
    </>
  );
}

interface LanguageMenuProps {
  anchor: HTMLElement;
  current: Locale;
  onChoose: (code: Locale) => void;
  onClose: () => void;
}

const itemsOf = (menu: HTMLElement) => [...menu.querySelectorAll<HTMLElement>('[role=menuitemradio]')];

function LanguageMenu({ anchor, current, onChoose, onClose }: LanguageMenuProps) {
  const t = useT();
  function handleKey(event: KeyboardEvent<HTMLElement>) {
    const item = itemByKey(event.key, itemsOf(event.currentTarget));
    if (!item) return;
    event.preventDefault();
    focusOn(item);
  }
  return (
    <AnchoredLayer
      anchor={anchor}
      place={(...where) => placeMenu('right', ...where)}
      firstFocus={(menu) => menu.querySelector<HTMLElement>('[aria-checked=true]') ?? itemsOf(menu)[0]}
      onClose={onClose}
      onKeyDown={handleKey}
      role="menu"
      label={t('Language')}
      className={styles.menu}
    >
      {LOCALES.map(({ code, label }) => (
        <button
          key={code}
          type="button"
          role="menuitemradio"
          aria-checked={code === current}
          lang={code}
          onClick={() => onChoose(code)}
        >
          <Flag code={code} />
          <span>{label}</span>
          {code === current && <QsIcon name="check" />}
        </button>
      ))}
    </AnchoredLayer>
  );
}
