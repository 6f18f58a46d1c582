/*
 * Builds the jumpscare panel: a header with a master switch and a summary, and below it either the
 * invitation for a first rule or the list of saved ones. Rules come in as props and are not copied
 * into state, so a row changes when new mappings arrive. A row's switch goes through the update
 * function, while its edit and delete buttons go to the shared dialog state. That state opens
 * ScareEditor here, and the question before a deletion inside RulePanel. Testing stands apart from
 * both and works from the saved rule.
 */
import { useRuleWrites } from '#launcher/data/saving/rule-writes.ts';
import { jumpscareWrites, useSetJumpscareEnabled } from '#launcher/data/sounds.ts';
import { RulePill } from '#launcher/features/rules/rule-pill.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { JumpscareMapping } from '#shared/rules/effects.ts';
import { keptScare } from '../editors/kept-drafts.ts';
import { ScareEditor } from '../editors/scare-editor.tsx';
import { newScareDraft, scareDraftOf } from '../model/drafts.ts';
import type { SoundsPageData } from '../model/use-page-data.ts';
import { useScareTest } from '../model/use-scare-test.ts';
import { dotted, durationText, mappingName, percentOf, withWait } from '../model/words.ts';
import { Emblem, Note, SPlay } from '../parts.tsx';
import { DisplayModeBar } from './display-mode.tsx';
import { FirstScare } from './first-scare.tsx';
import styles from './panel.module.css';
import { RuleCount } from './panel-parts.tsx';
import type { RowProps } from './rule-list.tsx';
import { RuleList, RuleRow } from './rule-list.tsx';
import { RulePanel } from './rule-panel.tsx';
import { useRuleDialogs } from './use-rule-dialogs.ts';

/**
 * The master switch and the rules come spread out of the page's jumpscares data, next to the
 * catalog and usage.
 */
type Props = Pick<SoundsPageData, 'catalog' | 'usage'> & SoundsPageData['jumpscares'];

export function JumpscarePanel({ catalog, usage, enabled, mappings }: Props) {
  const t = useT();
  const setEnabled = useSetJumpscareEnabled();
  const { update, remove } = useRuleWrites(jumpscareWrites);
  const test = useScareTest(catalog);
  // A draft held in keptScare when the panel mounts opens the editor at once. After that, Edit
  // turns the saved rule into a draft with scareDraftOf.
  const dialogs = useRuleDialogs(mappings, scareDraftOf, keptScare);
  const { editor, ruleActions } = dialogs;
  // Serves both the header button and the first invitation, so each starts from a fresh draft.
  const add = () => dialogs.open(newScareDraft());

  // Counts the rules in which a field is truthy, so an unset picture or sound is left out. A rule
  // with both adds to both figures: 3 rules can give 2 pictures and 2 sounds.
  const having = (field: keyof JumpscareMapping) => mappings.filter((rule) => rule[field]).length;
  const count = mappings.length;
  // Looks at each rule's own switch and not at the master one, so the summary can say 3 on while
  // jumpscares as a whole are off.
  const on = having('enabled');
  const summary = count ? (
    <RuleCount
      {...{ count, on }}
      noun={tCount(count, 'jumpscare', 'jumpscares')}
      label={t(
        'Jumpscare summary: {count} total, {on} on, {pictures} with a picture, {sounds} with a sound',
        { count, on, pictures: having('mediaUrl'), sounds: having('audioUploadId') },
      )}
    />
  ) : (
    t('A picture (and a sound) over your stream')
  );

  return (
    <RulePanel
      icon="ghost"
      title={t('Jumpscares')}
      summary={summary}
      toggle={{
        label: enabled ? t('Disable jumpscare effects') : t('Enable jumpscare effects'),
        on: enabled,
        // The switch shows the enabled prop and keeps no state here. The banner's button in the
        // list runs the same mutation.
        onChange: (next) => setEnabled.mutate(next),
      }}
      addLabel={t('Add jumpscare')}
      onAdd={count > 0 ? add : undefined}
      {...{ dialogs, remove }}
      giftMap={catalog.giftMap}
      deleteText={t("It's removed from your jumpscares. Its sound stays in Your sounds.")}
    >
      {count === 0 ? (
        <FirstScare catalog={catalog} onAdd={add} />
      ) : (
        <>
          {!enabled && (
            <p className={styles.offBanner}>
              <b>{t('Jumpscares are off')}</b> <span className="ellipsis">{t("viewers won't see them")}</span>
              <Button look="primary" size="small" onClick={() => setEnabled.mutate(true)}>
                {t('Turn on')}
              </Button>
            </p>
          )}
          <RuleList rules={mappings} heads={[t('What viewers see'), t('Sound')]} action={t('Test')}>
            {mappings.map((rule) => (
              <ScareRow
                key={rule.id}
                {...{ rule, catalog, update }}
                {...ruleActions}
                isMuted={!enabled}
                onTest={test}
              />
            ))}
          </RuleList>
          <Note>{t('A new jumpscare replaces the one on screen.')}</Note>
          <DisplayModeBar />
        </>
      )}
      {editor && (
        <ScareEditor
          key={editor.key}
          isStep={editor.isStep}
          opened={editor.opened}
          draft={editor.draft}
          rules={mappings}
          {...{ catalog, usage }}
          {...ruleActions}
          onClose={dialogs.closeEditor}
        />
      )}
    </RulePanel>
  );
}

interface ScareRowProps extends RowProps<JumpscareMapping> {
  /** Jumpscares are off; a test still works. */
  isMuted: boolean;
  onTest: (rule: JumpscareMapping) => void;
}

/**
 * Takes out the two props that only this row uses, so that the rest can go on to RuleRow whole.
 */
function ScareRow({ isMuted, onTest, ...row }: ScareRowProps) {
  const t = useT();
  const { rule, catalog } = row;
  const { mediaUrl } = rule;
  const name = mappingName(rule, catalog.giftMap);
  const sound = catalog.soundOf(rule);
  // One of the two is enough for a test. With neither, the button is disabled and loses its
  // tooltip. The master switch only makes the button quieter.
  const canTest = Boolean(mediaUrl || sound);
  const test = (
    <Button
      size="small"
      look={isMuted ? 'quiet' : 'secondary'}
      className={styles.try}
      icon={<SPlay />}
      aria-label={t('Test {name}', { name })}
      title={canTest ? t('Shows it full size over your desktop and plays its sound') : undefined}
      disabled={!canTest}
      onClick={() => onTest(rule)}
    >
      <span className={styles.roomy}>{t('Test')}</span>
    </Button>
  );
  // Duration and size describe the picture, so both are dropped without one. A mediaSize of 80
  // reads as 80%. The cooldown is passed along in either case.
  const shown = mediaUrl
    ? dotted(durationText(rule.displayDurationMs), t('{value}%', { value: rule.mediaSize }))
    : t('No picture');
  // The first pill dims with the rule's own switch, the second when no sound is found. The extra
  // offSilence style needs both: a rule that is off and has no sound.
  return (
    <RuleRow {...row} tryButton={test}>
      <RulePill
        lead={<Emblem icon="note" src={mediaUrl} alt={t('{name} jumpscare picture', { name })} />}
        name={mediaUrl ? t('A picture') : t('Sound only')}
        meta={withWait(shown, rule.cooldownMs)}
        off={!rule.enabled}
      />
      <RulePill
        className={cx(styles.scareSound, !rule.enabled && !sound && styles.offSilence)}
        lead={<Emblem icon={sound ? 'note' : 'mute'} />}
        name={sound?.originalName ?? t('No sound')}
        meta={sound && t('Volume {percent}%', { percent: percentOf(rule.volume) })}
        off={!sound}
      />
    </RuleRow>
  );
}
