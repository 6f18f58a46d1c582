/*
 * Lays out the settings kept on this PC: language, audio output, the app's version and clearing
 * the cache. A new language is applied to the interface first and saved afterwards, without
 * waiting. It is offered twice, as tiles and as a select, both fed from the same list, value and
 * handler.
 */
import { saveLanguage } from '#launcher/data/settings.ts';
import { useClearCache } from '#launcher/features/support/use-clear-cache.tsx';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { RadioTiles } from '#launcher/kit/fields/radio-tiles.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import type { Locale } from '#launcher/kit/text.ts';
import { LOCALES, setLocale, useT, useWantedLocale } from '#launcher/kit/text.ts';
import { SettingsIcon } from '../icons.ts';
import { Group, SettingRow } from '../parts.tsx';
import { track } from '../saves.ts';
import { AudioOutput } from './audio-output.tsx';
import styles from './device.module.css';
import { VersionCard } from './version-card.tsx';

/**
 * A language has no flag of its own, so each one borrows a region's: `en` shows GB, `ja` shows JP.
 * The Record type makes a locale without an entry a type error.
 */
const LOCALE_FLAG: Record<Locale, string> = {
  en: 'GB',
  fr: 'FR',
  es: 'ES',
  de: 'DE',
  pt: 'PT',
  it: 'IT',
  ro: 'RO',
  ja: 'JP',
  ko: 'KR',
};

/** What is stored on this PC only. */
export function DevicePanel({ onWhatsNew }: { onWhatsNew: () => void }) {
  const t = useT();
  return (
    <Card>
      <Group icon="globe" title={t('Language & sound')} scope="pc">
        <Language />
        <AudioOutput />
      </Group>
      <Group icon="bolt" title={t('App')} scope="pc" className={styles.app}>
        <VersionCard onWhatsNew={onWhatsNew} />
        <CacheRepair />
      </Group>
    </Card>
  );
}

function chooseLanguage(locale: Locale): void {
  // Switching before saving is what makes the change immediate. The save's promise is dropped on
  // purpose with `void`; nothing here waits for it or undoes the switch.
  setLocale(locale);
  void track('language', () => saveLanguage(locale));
}

/**
 * Built once for the module, which works because the labels come ready from LOCALES and don't pass
 * through `t`.
 */
const LANGUAGES = LOCALES.map(({ code, label }) => ({
  value: code,
  label,
  icon: <RegionFlag code={LOCALE_FLAG[code]} />,
}));

/** Tiles on a tall page, a select on a low one. */
function Language() {
  const t = useT();
  // Spread onto both controls below, so the tiles and the select can't show different languages or
  // save differently.
  const choice = { label: t('App language'), value: useWantedLocale(), onChange: chooseLanguage };
  // Both controls are rendered every time; no condition here picks one, so that is left to the
  // classes `languageTiles` and `languageSelect`. Removing either control leaves one page height
  // without a choice.
  return (
    <div className={styles.setting}>
      <SettingRow
        className={styles.language}
        title={t('App language')}
        hint={t('Switches straight away')}
        tooltip={t('Applies immediately. Messages from the server may still appear in English.')}
      />
      <RadioTiles
        {...choice}
        className={styles.languageTiles}
        options={LANGUAGES.map(({ value, label, icon }) => ({
          value,
          lang: value,
          content: (
            <>
              {icon}
              <span className="ellipsis">{label}</span>
            </>
          ),
        }))}
      />
      <div className={styles.languageSelect}>
        <Select {...choice} options={LANGUAGES} />
      </div>
    </div>
  );
}

function CacheRepair() {
  const t = useT();
  // The hook hands back its question as an element, which has to stay in the output below to be
  // seen. `isClearing` disables the button, so a second click can't start another clearing.
  const { clear, isClearing, question } = useClearCache();
  return (
    <div className={styles.cache}>
      <SettingsIcon name="refresh" />
      <SettingRow
        title={t('Sounds or banners missing?')}
        hint={t("Clears this PC's cache, then reloads the app.")}
      />
      <Button size="small" busy={isClearing} disabled={isClearing} onClick={clear}>
        {isClearing ? t('Clearing…') : t('Clear cache & reload')}
      </Button>
      {question}
    </div>
  );
}
