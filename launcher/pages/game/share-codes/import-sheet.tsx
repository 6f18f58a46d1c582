/*
 * Walks the user through an import: a form for the code, a preview of what it holds, then a result
 * screen. useImport holds the state and the steps, and the modal picks the screen from it:
 * `imported` comes first, then `preview`, and without either the code form. A submit looks the
 * code up, Back drops the preview, and the import button starts the import. The form and the
 * preview show the same `error`, so a failure appears on the step that is open.
 */
import { useRef } from 'react';
import { countryName } from '#launcher/features/identity/country-name.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { QsInlineAlert } from '#launcher/kit/inline-notes.tsx';
import { SheetBadge, SheetBody, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { getLocale, tCount, useT } from '#launcher/kit/text.ts';
import { formatCodeInput } from '#shared/rules/mapping-share.ts';
import { CodeSheet } from './code-sheet.tsx';
import { ImportPreview } from './import-preview.tsx';
import styles from './share-codes.module.css';
import type { Imported, ImportOptions } from './use-import.ts';
import { useImport } from './use-import.ts';

/**
 * Extends the hook's options so that the rest of the props can go to useImport as they are.
 */
interface Props extends ImportOptions {
  /**
   * Mappings of the game with currentGameId; used only in the text for "Replace".
   */
  currentMappingCount: number;
  onClose: () => void;
}

/** Takes another streamer's code, shows what it holds, and imports it. */
export function MappingImportModal({ currentMappingCount, onClose, ...options }: Props) {
  const t = useT();
  // Filled only on the code step. On the preview step nothing attaches to it, so the frame gets an
  // empty ref.
  const field = useRef<HTMLInputElement>(null);
  const steps = useImport(options);
  const { preview, imported, error, isImporting } = steps;
  // Comes after the hooks, which React needs in the same order on every render. The result
  // replaces the whole sheet.
  if (imported) return <ImportDone imported={imported} onClose={onClose} />;

  // Back remounts the sheet but keeps the typed code, because the state lives in useImport,
  // outside the keyed element. The user's own code leaves only Back in the footer. The import
  // button is disabled for a total of 0; during an import it is marked aria-disabled instead, as a
  // natively disabled button can't take the focus.
  return (
    // Keyed, so that each step starts with the focus in its place.
    <CodeSheet
      key={preview ? 'preview' : 'code'}
      size={preview ? 'l' : 'm'}
      initialFocus={field}
      badge={<SheetBadge icon="swap" tone="accent" />}
      title={t("Import a friend's setup")}
      lede={
        preview
          ? t('Shared by {name} · updates live', { name: preview.sharerName })
          : t('Paste the code a friend shared with you.')
      }
      onClose={onClose}
      isBusy={isImporting}
    >
      {preview ? (
        <>
          <SheetBody className={styles.body}>
            <ImportPreview
              preview={preview}
              isOtherGame={preview.gameId !== options.currentGameId}
              ownCount={currentMappingCount}
              mode={steps.mode}
              onMode={steps.setMode}
              disabled={isImporting}
            />
            <ErrorLine>{error}</ErrorLine>
          </SheetBody>
          <SheetFooter>
            {!preview.isOwn && <span className="qp-spacer">{t('Live right away')}</span>}
            <Button disabled={isImporting} onClick={steps.back}>
              {t('Back')}
            </Button>
            {!preview.isOwn && (
              <Button
                look="primary"
                busy={isImporting}
                disabled={!preview.counts.total}
                aria-disabled={isImporting || undefined}
                onClick={() => void steps.runImport()}
              >
                {isImporting
                  ? t('Importing…')
                  : tCount(preview.counts.total, 'Import {count} mapping', 'Import {count} mappings')}
              </Button>
            )}
          </SheetFooter>
        </>
      ) : (
        <form
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault();
            // The same flag that disables the button, so a submit with an incomplete code or
            // during a lookup does nothing.
            if (steps.canLookUp) steps.lookUp();
          }}
        >
          <SheetBody className={styles.entry}>
            <Field label={t('Share code')} error={error}>
              <TextInput
                ref={field}
                value={steps.code}
                onChange={steps.typeCode}
                clean={formatCodeInput}
                placeholder="XXXX-XXXX"
                autoComplete="off"
              />
            </Field>
          </SheetBody>
          <SheetFooter>
            <Button type="submit" look="primary" busy={steps.isLookingUp} disabled={!steps.canLookUp}>
              {steps.isLookingUp ? t('Looking up…') : t('Look up code')}
            </Button>
          </SheetFooter>
        </form>
      )}
    </CodeSheet>
  );
}

/**
 * Reports what the import returned, so the title counts the mappings that came back, not the
 * preview's total.
 */
function ImportDone({ imported, onClose }: { imported: Imported; onClose: () => void }) {
  const t = useT();
  // The two shortcut counts are shown independently: 2 disabled and 1 still on give two alerts,
  // the second in the "bad" tone. A countryWarning replaces the "live now" text.
  const { mappings, countryWarning, shortcuts, isGameMissing } = imported;
  return (
    <CodeSheet
      badge={<SheetBadge icon="check" tone="success" />}
      title={tCount(mappings.length, '{count} mapping imported', '{count} mappings imported')}
      onClose={onClose}
    >
      <SheetBody className={styles.body}>
        <p>
          {countryWarning
            ? tCount(
                countryWarning.unavailableMappingCount,
                '{count} unavailable mapping was imported disabled. Choose a gift available in {country} before enabling it.',
                '{count} unavailable mappings were imported disabled. Choose a gift available in {country} before enabling them.',
                { country: countryName(countryWarning.marketName, getLocale()) },
              )
            : t("They're live now — if you're mid-stream, gifts trigger the new commands right away.")}
        </p>
        {shortcuts.disabled > 0 && (
          <QsInlineAlert
            tone="warn"
            title={tCount(
              shortcuts.disabled,
              '{count} mapping uses a Windows shortcut and was imported disabled. Check its keys before enabling it.',
              '{count} mappings use Windows shortcuts and were imported disabled. Check their keys before enabling them.',
            )}
          />
        )}
        {shortcuts.stillOn > 0 && (
          <QsInlineAlert
            tone="bad"
            title={tCount(
              shortcuts.stillOn,
              "{count} mapping uses a Windows shortcut and couldn't be disabled. Turn it off before going LIVE.",
              "{count} mappings use Windows shortcuts and couldn't be disabled. Turn them off before going LIVE.",
            )}
          />
        )}
        {isGameMissing && (
          <QsInlineAlert
            tone="warn"
            title={t(
              "The mappings were imported, but the game couldn't be added to your library — add it manually to see them.",
            )}
          />
        )}
      </SheetBody>
      <SheetFooter>
        <Button look="primary" onClick={onClose}>
          {t('Done')}
        </Button>
      </SheetFooter>
    </CodeSheet>
  );
}
