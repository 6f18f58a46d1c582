/*
 * Renders the three screens of a bug report: describing the problem, agreeing to diagnostics, and
 * the thank-you. They share one report object, which holds the draft, the selection, the gathered
 * bundle and the error, so a screen can unmount without losing any of it. The first screen calls
 * proceed, which either sends at once or leads to the consent screen, depending on whether a game
 * is selected. The consent screen calls send with or without the bundle, or goes back. A failed
 * send leaves the current screen in place with the error above its footer.
 */
import { useId } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextArea } from '#launcher/kit/fields/text-input.tsx';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { SheetBody, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import { advisoriesFrom } from './advisories.ts';
import styles from './bug-sheet.module.css';
import { GamePicker, GameTile } from './game-picker.tsx';
import type { BugReport } from './use-bug-report.ts';

/**
 * Serves both as the limit of the text area and as the right-hand number of the counter, so the
 * two can't disagree. The counter uses the untrimmed length, so spaces count too: twelve typed
 * characters show as "12 / 2000".
 */
const DESCRIPTION_MAX = 2000;

interface Props {
  report: BugReport;
}

/**
 * The first screen. The footer button is enabled by canContinue, which accepts either words or a
 * selected game, and that is why the description is labelled optional once a game is picked.
 */
export function DescribeStep({ report, onCancel }: Props & { onCancel: () => void }) {
  // The flags lock different things. isBusy covers gathering and sending and disables the game
  // picker, while isSending locks the categories and the text. Words and category can therefore
  // still change while diagnostics are gathered, which does no harm, because send reads them when
  // it is called from the next screen.
  const { games, selected, description, isGathering, isSending, isBusy } = report;
  const t = useT();
  // Radio buttons form a group by sharing a name. A generated id keeps this group apart from other
  // radios on the page.
  const group = useId();
  // Tells the two routes apart. With a game there is a second step to come, hence "Step 1 of 2",
  // "Continue" and the arrow; without one the same button sends the report directly and carries
  // the send icon.
  const hasGame = selected.length > 0;
  // Has to agree with the branch in proceed, which sends straight away when nothing is selected.
  // While work is under way, the button shows the gathering or sending text instead.
  const action = hasGame ? t('Continue') : t('Send report');
  return (
    <>
      <SheetBody className={styles.body}>
        {games.length > 0 && (
          <fieldset>
            <legend>{t('Which game?')}</legend>
            <GamePicker
              games={games}
              selected={selected}
              liveGameId={report.liveGameId}
              disabled={isBusy}
              onChange={report.setSelectedIds}
            />
            {hasGame && (
              <p className={styles.hint}>
                <SupIcon name="info" />
                {t('Pick "Not about a game" in the list to skip diagnostics.')}
              </p>
            )}
          </fieldset>
        )}
        <fieldset className={styles.categories} disabled={isSending}>
          <legend>{t('What kind of problem?')}</legend>
          {report.isLoadingCategories && t('Loading categories…')}
          {report.categories.map(({ value, label }) => (
            <label key={value}>
              <input
                type="radio"
                name={group}
                checked={value === report.category}
                onChange={() => report.setCategory(value)}
              />
              {value === report.category && <SupIcon name="check" />}
              {label}
            </label>
          ))}
        </fieldset>
        <Field
          label={
            <>
              {t('What happened?')} {hasGame && <small>{t('optional with a game')}</small>}
            </>
          }
          side={<small>{`${description.length} / ${DESCRIPTION_MAX}`}</small>}
        >
          <TextArea
            rows={4}
            placeholder={t('Describe what happened and how to reproduce it...')}
            maxLength={DESCRIPTION_MAX}
            readOnly={isSending}
            value={description}
            onChange={report.describe}
          />
        </Field>
      </SheetBody>
      <ErrorLine className={styles.error}>{report.error}</ErrorLine>
      <SheetFooter>
        <small className="qp-spacer">{hasGame && t('Step 1 of 2')}</small>
        <Button look="quiet" onClick={onCancel}>
          {t('Cancel')}
        </Button>
        <Button
          look="primary"
          icon={!hasGame && <SupIcon name="send" />}
          busy={isBusy}
          disabled={!report.canContinue}
          onClick={report.proceed}
        >
          {isGathering ? t('Gathering info...') : isSending ? t('Sending...') : action}
          {hasGame && !isBusy && <SupIcon name="right" />}
        </Button>
      </SheetFooter>
    </>
  );
}

/**
 * The second screen, reached after gathering has ended, whether or not it produced a bundle. With
 * a bundle there are two ways to send; without one the "Send without" button is left out and the
 * main button sends the plain report.
 */
export function ConsentStep({ report }: Props) {
  // send takes the diagnostics as its optional argument, so what is passed decides what leaves the
  // machine. "Send without" wraps it in an arrow function, since handing send over directly would
  // pass the click event as the diagnostics.
  const { bundle, isSending, send } = report;
  const t = useT();
  // The "Continue" button that was pressed is gone by now, so focus needs a new place. The heading
  // has tabIndex -1, which lets script focus it without adding it to the Tab order.
  const question = useFocusOnMount<HTMLHeadingElement>();
  // A null bundle counts as one with no games. The "What we found" block appears only if there is
  // something to list.
  const advisories = advisoriesFrom(bundle?.games ?? [], t);
  // These lines are fixed text, not read from the bundle, so a change in what is gathered has to
  // be repeated here for the consent to stay true. Object.entries keeps the written order, and the
  // names before the colons serve merely as React keys.
  const contents = Object.entries({
    version: t('Your app version'),
    folder: t("The game's install folder"),
    mod: t('Whether the mod is running'),
    logs: t('Recent error logs'),
  });
  // Must match what the main button passes to send: the bundle if there is one, otherwise
  // undefined.
  const action = bundle ? t('Send with diagnostics') : t('Send report');
  return (
    <>
      <SheetBody className={styles.body}>
        {advisories.length > 0 && (
          <div className={styles.found}>
            <h3>{t('What we found')}</h3>
            {advisories.map(({ id, severity, text }) => (
              <p key={id} data-severity={severity}>
                {text}
              </p>
            ))}
          </div>
        )}
        <div className={styles.consent}>
          <h3 ref={question} tabIndex={-1}>
            {t('Attach diagnostics?')}
          </h3>
          {bundle ? (
            <>
              <div className={styles.bundle}>
                <GameTile game={report.selected[0]} />
                <p>
                  <b>{report.names}</b> <small>{t('Helps the team see what went wrong')}</small>
                </p>
                <ul>
                  {contents.map(([key, text]) => (
                    <li key={key}>
                      <SupIcon name="check" />
                      {text}
                    </li>
                  ))}
                </ul>
              </div>
              <p className={styles.hint}>
                <SupIcon name="lock" />
                {t('Nothing is sent until you choose.')}
              </p>
            </>
          ) : (
            <p>{t("We couldn't gather diagnostics this time — you can still send your report.")}</p>
          )}
        </div>
      </SheetBody>
      <ErrorLine className={styles.error}>{report.error}</ErrorLine>
      <SheetFooter>
        <IconButton
          label={t('Back')}
          look="quiet"
          className={styles.back}
          disabled={isSending}
          onClick={report.back}
        >
          <SupIcon name="left" />
        </IconButton>
        {bundle && (
          <Button disabled={isSending} onClick={() => send()}>
            {t('Send without')}
          </Button>
        )}
        <Button
          look="primary"
          icon={<SupIcon name="send" />}
          busy={isSending}
          disabled={isSending}
          // It takes the place of "Continue", and a double-click is no consent.
          onClick={singlePress(() => send(bundle ?? undefined))}
        >
          {isSending ? t('Sending...') : action}
        </Button>
      </SheetFooter>
    </>
  );
}

/**
 * The last screen, which offers no way back. The button for messaging the team is left out when no
 * handler is given.
 */
export function ThanksStep({
  report,
  onMessageTeam,
  onDone,
}: Props & { onMessageTeam?: () => void; onDone: () => void }) {
  // Takes the first selected game for the tile; it is undefined for a report that isn't about a
  // game, and the tile is then skipped. The names in the summary still cover the whole selection.
  const {
    category,
    selected: [game],
  } = report;
  const t = useT();
  const heading = useFocusOnMount<HTMLHeadingElement>();
  // The report stores the category's value, so its label is looked up for display. If the value
  // isn't in the list, it is shown itself, and an empty one drops both the label and the dot after
  // it.
  const label = report.categories.find(({ value }) => value === category)?.label ?? category;
  // Empty entries are filtered out before joining, so no stray dot appears when there are no
  // names. A label "Crash" with the game "Skyward Isles" and a bundle reads "Crash · Skyward Isles
  // · with diagnostics".
  const facts = [report.names, report.wentWithDiagnostics ? t('with diagnostics') : t('without diagnostics')];
  return (
    <>
      <SheetBody className={styles.thanks}>
        <span className="qp-badge qp-badge--success">
          <SupIcon name="check" />
        </span>
        <h3 ref={heading} tabIndex={-1}>
          {t('Thanks for the report!')}
        </h3>
        <p>
          {t("It's with the team. Bug reports don't get a reply here. If you'd like one, message the team.")}
        </p>
        <p className={styles.summary}>
          {game && <GameTile game={game} />}
          <span>
            <b>{label}</b>
            {label && ' · '}
            {facts.filter(Boolean).join(' · ')}
          </span>
        </p>
      </SheetBody>
      <SheetFooter>
        {onMessageTeam && (
          <Button icon={<SupIcon name="chat" />} onClick={onMessageTeam}>
            {t('Message the team')}
          </Button>
        )}
        <Button look="primary" onClick={onDone}>
          {t('Done')}
        </Button>
      </SheetFooter>
    </>
  );
}
