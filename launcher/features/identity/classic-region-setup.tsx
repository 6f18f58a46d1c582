/*
 * Asks in the classic modal for the country the streamer goes live from, and for a username too
 * when the setup needs one. The picked code and the typed name are local state, while
 * useRegionSave does the saving and reports progress and errors. Saving null is the answer for a
 * country that isn't listed, and closing the modal gives that same answer.
 */
import { useId, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { ClassicModal } from '#launcher/kit/sheet/modal.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cleanHandle } from '../live/live-handle.ts';
import styles from './classic.module.css';
import { TikTokRegionSelect } from './region-select.tsx';
import type { RegionSetup } from './use-region-save.ts';
import { useRegionSave } from './use-region-save.ts';

/**
 * The props are taken as one object because useRegionSave gets all of them, including callbacks
 * that aren't named here.
 */
export function ClassicGiftRegionSetupModal(setup: RegionSetup) {
  const { needsUsername, regions, askedBefore } = setup;
  const t = useT();
  const id = useId();
  const { save, isSaving, error } = useRegionSave(setup);
  // An empty code means that no country is picked yet, which keeps the main button disabled.
  const [code, setCode] = useState('');
  const [typed, setTyped] = useState('');
  // Has three cases: undefined when no username is asked for, an empty string when one is needed
  // but nothing is left after cleaning, and otherwise the cleaned name. The button is blocked by
  // the empty string but not by undefined, so a country can be saved alone.
  const handle = needsUsername ? cleanHandle(typed) : undefined;
  // The modal's close has no disabled state of its own here, so the guard sits in the function:
  // while a save runs, the expression stops at true and no second one starts.
  const saveUnlisted = () => isSaving || save(null);
  return (
    <ClassicModal title={t('Where do you stream from?')} onClose={saveUnlisted}>
      <div className={styles.form}>
        <p>
          {t(
            'TikTok gifts can have different IDs, values and availability in each country. Choose your TikTok streaming country so your mappings listen for the right gifts.',
          )}
        </p>
        <label htmlFor={id}>{t('TikTok streaming country')}</label>
        <TikTokRegionSelect id={id} value={code} onChange={setCode} regions={regions} disabled={isSaving} />
        {needsUsername && (
          <Field label={t('TikTok username')}>
            <TextInput value={typed} onChange={setTyped} placeholder={t('@username')} autoComplete="off" />
          </Field>
        )}
        {askedBefore && (
          <p>
            {t(
              'Your existing gift mappings were set up with the legacy gift list. Gift IDs can differ by country, so after choosing a country, test your gift mappings and pick again any gift that no longer triggers.',
            )}
          </p>
        )}
        <p>
          {t(
            "Only countries with a published gift catalog are shown. If yours is not listed, your existing mappings keep using the legacy catalog and we'll ask again when a new country becomes available.",
          )}
        </p>
        <ErrorLine>{error}</ErrorLine>
        <div className={styles.buttons}>
          <Button disabled={isSaving} onClick={saveUnlisted}>
            {t("My country isn't listed")}
          </Button>
          <Button
            look="primary"
            disabled={isSaving || !code || handle === ''}
            onClick={() => save(code, handle)}
          >
            {isSaving ? t('Saving...') : t('Use this country')}
          </Button>
        </div>
      </div>
    </ClassicModal>
  );
}
