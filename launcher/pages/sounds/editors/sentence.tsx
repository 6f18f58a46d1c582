/*
 * Draws a rule as one row of tiles that reads like a sentence, followed by its save status.
 * Sentence takes the draft and its problems from the editor, looks up the sound in the catalog and
 * writes nothing back. TriggerTile chooses the words for what viewers do, and SentenceTile gives
 * the tiles their common shape. Effects passed as children stand between the verb and the sound,
 * joined by "and play".
 */
import type { ReactNode } from 'react';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { RulePill } from '#launcher/features/rules/rule-pill.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { SoundDraft } from '../model/drafts.ts';
import { isByValue, soundPayload } from '../model/drafts.ts';
import { giftOf } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { mappingName, percentOf, waitText } from '../model/words.ts';
import { Emblem, SIcon } from '../parts.tsx';
import styles from './sentence.module.css';
import type { RuleEditor } from './use-rule-editor.ts';

/** The name that the rule will have once it is saved. */
export const draftName = (draft: SoundDraft, { giftMap, platform }: Catalog): string =>
  mappingName({ ...soundPayload(draft), platform }, giftMap);

interface Props {
  editor: RuleEditor;
  catalog: Catalog;
  /**
   * Already translated by the caller, like the text for the wait, since it is drawn as it comes.
   */
  verb: string;
  /** What the wait holds back. */
  again: string;
  /** The effects before the sound. */
  children?: ReactNode;
}

/** The rule in one line: what viewers do, what follows, and whether it can be saved. */
export function Sentence({ editor: { draft, problems, shown }, catalog, verb, again, children }: Props) {
  const t = useT();
  const { trigger, cooldownMs } = draft;
  // May be undefined, when the draft has no sound or the catalog finds none; the tile then shows
  // the mute emblem and "No sound".
  const sound = catalog.soundOf(draft);
  // These two have noun titles, so they need another lead: "When there's" goes before "A new
  // follower".
  const isEvent = trigger === 'follower' || trigger === 'share';
  // The two pills read different lists. A new draft with two problems shows neither pill at first;
  // after a tried save it shows "2 things to fix", and once both are solved "Ready to save".
  return (
    <div className={styles.sentence}>
      <span className={styles.lead}>
        {trigger === 'chat_command'
          ? t('When a viewer types')
          : isEvent
            ? t("When there's")
            : t('When a viewer sends')}
      </span>
      <TriggerTile draft={draft} catalog={catalog} />
      <SIcon name="arrow" />
      <span className={styles.verb}>{verb}</span>
      {children}
      {children && (
        <>
          <span className={styles.late}>{t('and play')}</span>
          <SIcon name="plus" className={styles.plus} />
        </>
      )}
      <SentenceTile
        art={<Emblem icon={sound ? 'note' : 'mute'} />}
        title={sound?.originalName ?? t('No sound')}
        sub={t('{percent}% volume', { percent: percentOf(draft.volume) })}
        missing={shown.includes('sound') || shown.includes('media')}
      />
      <span className={styles.late}>{t('then wait')}</span>
      <SentenceTile
        className={styles.late}
        art={<Emblem icon="hour" />}
        title={cooldownMs ? waitText(cooldownMs) : t('No wait')}
        sub={cooldownMs ? again : t('it can go off again at once')}
      />
      <output className={styles.ready}>
        {problems.length === 0 && <Pill tone="ok">{t('Ready to save')}</Pill>}
        {shown.length > 0 && (
          <Pill tone="warn">{tCount(shown.length, '{count} thing to fix', '{count} things to fix')}</Pill>
        )}
      </output>
    </div>
  );
}

interface TileProps {
  art: ReactNode;
  title: string;
  sub: ReactNode;
  /**
   * Marks a part that still has to be filled in. The sound tile gets it after a tried save, but an
   * empty chat word gets it from the start.
   */
  missing?: boolean;
  className?: string;
}

export const SentenceTile = ({ art, title, sub, missing, className }: TileProps) => (
  <RulePill
    lead={art}
    name={title}
    meta={sub}
    className={cx(styles.tile, missing && styles.missing, className)}
  />
);

function TriggerTile({ draft, catalog }: { draft: SoundDraft; catalog: Catalog }) {
  const t = useT();
  const name = draftName(draft, catalog);
  // Has to come before the table below, whose gift entry knows a single gift or every gift, but no
  // coin range.
  if (isByValue(draft))
    return <SentenceTile art={<Emblem icon="dia" />} title={name} sub={t('By coin value')} />;

  const gift = giftOf(draft, catalog.giftMap);
  // Trimmed, so a word of nothing but spaces counts as not set yet.
  const word = draft.chatCommand.trim();
  const price = gift && (
    <>
      <Unit platform={catalog.platform} />
      {priceText(gift.coinValue, catalog.platform)}
    </>
  );
  // A gift has three cases: one that is found shows its price, an id that isn't found reads as
  // unavailable, and no id at all means every gift. A new trigger needs its own entry here,
  // because the tile looks its words up by trigger.
  const words = {
    gift: { title: name, sub: price ?? (draft.giftId ? t('Unavailable in your country') : t('every gift')) },
    like: { title: t('{count} likes', { count: draft.likesRequired }), sub: t('counted per viewer') },
    chat_command: {
      title: word || t('A chat word'),
      sub: word ? t('whole message') : t('not set yet'),
      missing: !word,
    },
    follower: { title: t('A new follower'), sub: t('someone follows you') },
    share: { title: t('A stream share'), sub: t('someone shares your LIVE') },
  };
  return (
    <SentenceTile art={<TriggerToken trigger={draft.trigger} gift={gift} />} {...words[draft.trigger]} />
  );
}
