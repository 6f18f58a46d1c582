/*
 * Draws the first four steps of the wizard: choosing a new or existing server, its folder, its
 * slots and RAM, and the EULA with Java. The folder, settings and EULA steps are controlled forms:
 * the wizard owns the values, and a step reports a change as a partial object that the wizard
 * merges in. Moving between steps is also left to the wizard, which judges from the values whether
 * Next is allowed. What a step keeps for itself is the state of its own requests, such as an open
 * picker or a Java install.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useMcBrowseServer, useMcInstallJava, useMcPickServerDir } from '#launcher/data/minecraft.ts';
import { EulaLink, Hint, Lookup, Path } from '#launcher/features/minecraft/parts/lines.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { McDefaultLocation } from '#shared/minecraft/server.ts';
import { errorText } from '#shared/result.ts';
import styles from '../legacy.module.css';
import { ChoiceCard, JavaBox, RAM_LIMIT, SLOTS_LIMIT, Subtitle, Waiting } from '../parts.tsx';

/**
 * These fields are sent as they are, together with the game's id, when the wizard starts the
 * setup.
 */
export interface WizardValues {
  targetDir: string;
  ramGb: number;
  maxPlayers: number;
  acceptEula: boolean;
}

interface FormProps {
  values: WizardValues;
  /**
   * Takes just the fields that changed; the rest keep their values.
   */
  onChange: (change: Partial<WizardValues>) => void;
}

/**
 * The two callbacks lead to different ends: onCreateNew goes on to the next step, while the wizard
 * passes its own onClose as onAdopted, because an existing server skips the remaining steps.
 */
interface ChooseProps {
  game: CatalogGame;
  onCreateNew: () => void;
  onAdopted: () => void;
}

export function Step1Choose({ game, onCreateNew, onAdopted }: ChooseProps) {
  const t = useT();
  // The request's own state drives the card and the error line. A pick that resolves without a
  // config is not an error and does not call onAdopted, so the user stays here and can choose
  // again.
  const browse = useMcBrowseServer();
  return (
    <>
      <ErrorLine>{browse.error && errorText(browse.error, t('Could not use that server'))}</ErrorLine>
      <p>
        {t(
          "Set up a Minecraft server so {name} can talk to the app. We'll download Paper 1.21 and get everything ready for you.",
          { name: game.name },
        )}
      </p>
      <div className={styles.cards}>
        <ChoiceCard icon="plus" title={t('Create a new server')} onClick={onCreateNew}>
          {t('Recommended — we pick a folder, slots and RAM for you')}
        </ChoiceCard>
        <ChoiceCard
          icon="folder"
          title={t('Use a server I already have')}
          disabled={browse.isPending}
          onClick={() => browse.mutate(game.id, { onSuccess: (config) => config && onAdopted() })}
        >
          {browse.isPending ? t('Opening file picker...') : t('Point us at an existing server JAR')}
        </ChoiceCard>
      </div>
    </>
  );
}

export function Step2Location({
  location,
  values,
  onChange,
}: FormProps & { location: UseQueryResult<McDefaultLocation> }) {
  const t = useT();
  const pick = useMcPickServerDir();
  // Without a suggestion there is nothing to show yet, so Lookup gets the query and the waiting
  // text in place of the form. The wizard's targetDir is empty in the meantime, unless one was
  // chosen before, and that keeps Next disabled.
  if (!location.data)
    return (
      <Lookup query={location}>
        <Waiting>{t('Finding the best place for your server...')}</Waiting>
      </Lookup>
    );

  const { recommendedPath, recommendedDriveFreeGb, lowSpace } = location.data;
  const { alternativeDrivePath: otherPath, alternativeDriveFreeGb: otherGb } = location.data;
  // Compares the exact path text, so a folder picked by hand counts as recommended just when it is
  // the same string.
  const isRecommended = values.targetDir === recommendedPath;
  // The free space is known for these two places only.
  const gb = isRecommended ? recommendedDriveFreeGb : values.targetDir === otherPath ? otherGb : null;
  // Built only when both the path and its free space are known; otherwise the warning appears
  // without a button. Since the warning also requires isRecommended, it disappears as soon as the
  // user takes the other drive.
  const otherDrive = otherPath && otherGb !== null && (
    <div>
      <Button size="small" onClick={() => onChange({ targetDir: otherPath })}>
        {t('Use the other drive ({gb} GB free)', { gb: otherGb })}
      </Button>
    </div>
  );
  return (
    <>
      <Subtitle>{t('Where should we install it?')}</Subtitle>
      <div className={styles.box}>
        <Path>{values.targetDir}</Path>
        {gb !== null && <Hint>{t('{gb} GB free on this drive', { gb })}</Hint>}
        <Button
          size="small"
          disabled={pick.isPending}
          onClick={() =>
            pick.mutate(undefined, { onSuccess: (targetDir) => targetDir && onChange({ targetDir }) })
          }
        >
          {t('Change location...')}
        </Button>
      </div>
      {lowSpace && isRecommended && (
        <FormNote tone="warn" title={t('This drive is running low on space.')} action={otherDrive} />
      )}
      <Hint>{t("We'll create this folder for you if it doesn't exist.")}</Hint>
    </>
  );
}

/**
 * Both sliders have valid values from the start, from the wizard's defaults, so this step is
 * always complete. Their limits come from the shared constants.
 */
export function Step3Configure({ values, onChange }: FormProps) {
  const t = useT();
  return (
    <>
      <Subtitle>{t('Server settings')}</Subtitle>
      <Field label={t('Player slots')} hint={t('How many players can join at once. Default is 10.')}>
        <Range {...SLOTS_LIMIT} value={values.maxPlayers} onChange={(maxPlayers) => onChange({ maxPlayers })}>
          {values.maxPlayers}
        </Range>
      </Field>
      <Field
        label={t('Server RAM')}
        hint={t('Memory allocated to the server. We picked a value based on your PC.')}
      >
        <Range {...RAM_LIMIT} value={values.ramGb} onChange={(ramGb) => onChange({ ramGb })}>
          {t('{gb} GB', { gb: values.ramGb })}
        </Range>
      </Field>
    </>
  );
}

/**
 * Next needs two things here: the ticked EULA, held in the wizard's values, and an installed Java,
 * which the wizard reads from its own detection query and not from the request below.
 */
export function Step4Eula({ values, onChange }: FormProps) {
  const t = useT();
  // Installing Java does not wait for the EULA tick. A failed request keeps its error on show and
  // leaves the button enabled, so a second press is the retry.
  const install = useMcInstallJava();
  return (
    <>
      <Subtitle>{t('Minecraft EULA')}</Subtitle>
      <p>
        {t('To run a Minecraft server you must agree to the')} <EulaLink />.
      </p>
      <Checkbox on={values.acceptEula} onChange={(acceptEula) => onChange({ acceptEula })}>
        {t('I agree to the Minecraft EULA')}
      </Checkbox>
      <JavaBox>
        <Hint>{t('Java 21+ is required. We can install Liberica JDK 21 for you.')}</Hint>
        <Button
          size="small"
          busy={install.isPending}
          disabled={install.isPending}
          onClick={() => install.mutate()}
        >
          {install.isPending ? t('Installing Java...') : t('Install Java')}
        </Button>
        {install.error && (
          <FormNote
            tone="warn"
            title={t(
              'Java install failed. You can retry, or install Java 21 manually and reopen this wizard.',
            )}
          >
            {install.error.message}
          </FormNote>
        )}
      </JavaBox>
    </>
  );
}
