/*
 * Builds the soundboard panel: the master switch, the rules with their play buttons, the sound
 * editor and the setup of sounds by gift size. With no rules the list gives way to an invitation,
 * which can open either the editor or the size setup. The panel holds the dialog state and passes
 * stable edit and delete actions down to the rows. Previews run separately: SoundRows owns the
 * player and tells each row its position, and a row's button toggles the preview under that rule's
 * key.
 */
import { memo, useState } from 'react';
import { useRuleWrites } from '#launcher/data/saving/rule-writes.ts';
import { soundboardWrites, useSetSoundboardEnabled } from '#launcher/data/sounds.ts';
import { PlayProgress } from '#launcher/features/pickers/sounds/play-progress.tsx';
import type { PreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { RulePill } from '#launcher/features/rules/rule-pill.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { SoundboardMapping } from '#shared/rules/effects.ts';
import { keptSizes, keptSound } from '../editors/kept-drafts.ts';
import { SoundEditor } from '../editors/sound-editor.tsx';
import type { SoundDraft } from '../model/drafts.ts';
import { newSoundDraft, soundDraftOf } from '../model/drafts.ts';
import type { Position } from '../model/preview.tsx';
import { positionOf, previewKeys, progressOf, usePreview } from '../model/preview.tsx';
import { playsByValue } from '../model/rules.ts';
import type { SoundsPageData } from '../model/use-page-data.ts';
import { mappingName, percentOf, previewLabel, withWait } from '../model/words.ts';
import { Emblem, Note, SIcon, SPlay } from '../parts.tsx';
import { FirstSound } from './first-sound.tsx';
import { GiftSizeSetup } from './gift-size-setup.tsx';
import styles from './panel.module.css';
import { RuleCount } from './panel-parts.tsx';
import type { RowProps } from './rule-list.tsx';
import { RuleList, RuleRow } from './rule-list.tsx';
import { RulePanel } from './rule-panel.tsx';
import { useRuleDialogs } from './use-rule-dialogs.ts';

type Props = Pick<SoundsPageData, 'catalog' | 'usage'> &
  SoundsPageData['soundboard'] & { onOpenAudioSettings: () => void };

export function SoundboardPanel({ catalog, usage, enabled, mappings, onOpenAudioSettings }: Props) {
  const t = useT();
  const setEnabled = useSetSoundboardEnabled();
  const { update, remove } = useRuleWrites(soundboardWrites);
  // A draft found in keptSound at mount opens the editor straight away. The editor and the delete
  // question are held apart, so both can be open together.
  const dialogs = useRuleDialogs<SoundboardMapping, SoundDraft>(mappings, soundDraftOf, keptSound);
  const { editor, ruleActions } = dialogs;
  // Starts open if a size setup was kept from before. keptSizes is read here for the first state
  // only, so a later change to it doesn't open the dialog.
  const [isSizing, setSizing] = useState(keptSizes.current !== null);
  // The preset lets the first invitation open the editor partly filled in. The header button calls
  // this through a wrapper without arguments, as the click event would otherwise arrive as the
  // preset.
  const add = (preset?: Partial<SoundDraft>) => dialogs.open(newSoundDraft(preset));

  const count = mappings.length;
  // Counts the rules' own switches, whatever the master switch says.
  const on = mappings.filter((rule) => rule.enabled).length;
  // A single gift_value rule is enough to withdraw the offer, even one that is switched off. The
  // header button also needs at least one rule, since the invitation has its own way into the
  // setup.
  const offersSizes = playsByValue(catalog.caps) && !mappings.some(({ trigger }) => trigger === 'gift_value');
  const summary = count ? (
    <RuleCount
      {...{ count, on }}
      noun={tCount(count, 'sound', 'sounds')}
      label={t('Soundboard summary: {count} sounds, {on} on', { count, on })}
    />
  ) : (
    t('A sound when viewers do something')
  );

  return (
    <RulePanel
      icon="eq"
      title={t('Soundboard')}
      summary={summary}
      toggle={{
        label: enabled ? t('Disable soundboard') : t('Enable soundboard'),
        on: enabled,
        // Passes on the state asked for. The switch itself keeps showing the enabled prop.
        onChange: (next) => setEnabled.mutate(next),
      }}
      tools={
        count > 0 &&
        offersSizes && (
          <Button size="small" icon={<SIcon name="dia" size={16} />} onClick={() => setSizing(true)}>
            {t('Sounds by gift size')}
          </Button>
        )
      }
      addLabel={t('Add sound')}
      onAdd={count > 0 ? () => add() : undefined}
      {...{ dialogs, remove }}
      giftMap={catalog.giftMap}
      deleteText={t('It comes off your soundboard. The sound file stays in Your sounds.')}
    >
      {count === 0 ? (
        <FirstSound catalog={catalog} onAdd={add} onGiftSizes={() => setSizing(true)} />
      ) : (
        <>
          <SoundRows rules={mappings} catalog={catalog} update={update} {...ruleActions} />
          <Note>
            {enabled ? (
              <>
                <span className={styles.wide}>
                  {t(
                    "Press Play to hear a sound. On stream, sounds play only while you're LIVE, alongside your game events.",
                  )}
                </span>
                <span className={styles.narrow}>
                  {t("Press Play to hear a sound. On stream, sounds play only while you're LIVE.")}
                </span>
              </>
            ) : (
              `${t('Soundboard')} · ${t('Off')}`
            )}
          </Note>
        </>
      )}
      {editor && (
        <SoundEditor
          key={editor.key}
          isStep={editor.isStep}
          opened={editor.opened}
          draft={editor.draft}
          rules={mappings}
          {...{ catalog, usage, onOpenAudioSettings }}
          {...ruleActions}
          onClose={dialogs.closeEditor}
        />
      )}
      {isSizing && <GiftSizeSetup catalog={catalog} onClose={() => setSizing(false)} />}
    </RulePanel>
  );
}

/**
 * Calls usePreview here and not in the panel, so that a preview's updates don't by themselves draw
 * the panel again.
 */
function SoundRows({
  rules,
  ...row
}: Omit<RowProps<SoundboardMapping>, 'rule'> & { rules: SoundboardMapping[] }) {
  const t = useT();
  // One player serves the whole list. Each row looks up its position by a key made from its rule
  // id, the same key its button later passes to toggle.
  const player = usePreview();
  return (
    <RuleList rules={rules} heads={[t('Sound')]} action={t('Play')}>
      {rules.map((rule) => (
        <SoundRuleRow
          key={rule.id}
          rule={rule}
          position={positionOf(player, previewKeys.rule(rule.id))}
          onPreview={player.toggle}
          {...row}
        />
      ))}
    </RuleList>
  );
}

interface SoundRowProps extends RowProps<SoundboardMapping> {
  /**
   * Null while this rule is not being previewed. The row takes both its Stop state and its
   * progress bar from this.
   */
  position: Position | null;
  onPreview: PreviewPlayer['toggle'];
}

/**
 * With memo, a playing sound redraws its own row while the others keep a null position and are
 * skipped. That holds only as long as the other props keep their identity, which is why the edit
 * and delete actions come from stable callbacks. An inline function passed from SoundRows would
 * redraw all rows on each update.
 */
const SoundRuleRow = memo(function SoundRuleRow({ position, onPreview, ...row }: SoundRowProps) {
  const t = useT();
  const { rule, catalog } = row;
  // Without a sound the row shows a warning pill that asks for one, in place of the name, volume
  // and cooldown.
  const sound = catalog.soundOf(rule);
  const name = mappingName(rule, catalog.giftMap);
  const isPlaying = position !== null;
  // The same call starts and stops, told apart by the player through the rule's key. Without a
  // sound the button is disabled, except during playback: a preview must still be stoppable if its
  // sound disappears meanwhile.
  const play = (
    <Button
      size="small"
      look={isPlaying ? 'primary' : 'secondary'}
      className={styles.try}
      icon={<SPlay stop={isPlaying} />}
      title={previewLabel(name, isPlaying)}
      disabled={!sound && !isPlaying}
      onClick={() => onPreview(previewKeys.rule(rule.id), sound?.url ?? '', rule.volume)}
    >
      {isPlaying ? t('Stop') : t('Play')} <span className="visually-hidden">{name}</span>
    </Button>
  );
  return (
    <RuleRow {...row} tryButton={play}>
      <span className={styles.effect}>
        {sound ? (
          <RulePill
            lead={<Emblem icon="note" accent={isPlaying} />}
            name={sound.originalName}
            meta={withWait(t('Volume {percent}%', { percent: percentOf(rule.volume) }), rule.cooldownMs)}
          />
        ) : (
          <RulePill
            lead={<Emblem icon="mute" />}
            name={t('No sound')}
            meta={t('No sound: pick one')}
            warns
            off
          />
        )}
        {position && <PlayProgress part={progressOf(position)} />}
      </span>
    </RuleRow>
  );
});
