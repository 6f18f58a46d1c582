/*
 * Lets the streamer pick a sound for each price tier and creates a soundboard rule for every tier
 * that got one. The choices live in a map from tier to sound id, which is also handed to the kept
 * draft so that they can be restored when the dialog opens again. Saving works through the tiers
 * one at a time and clears each as it succeeds, so the map holds just what is still to be created.
 */
import { useId, useState } from 'react';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useRuleWrites } from '#launcher/data/saving/rule-writes.ts';
import { soundboardWrites } from '#launcher/data/sounds.ts';
import type { CoinRange } from '#launcher/features/rules/coin-range.ts';
import { coinRangeShort } from '#launcher/features/rules/coin-range.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QgDialog } from '#launcher/kit/dialog/dialog.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { keptSizes } from '../editors/kept-drafts.ts';
import { byValue, newSoundDraft, soundPayload } from '../model/drafts.ts';
import { COIN_TIERS } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { unitWord } from '../model/words.ts';
import { Note } from '../parts.tsx';
import styles from './first-use.module.css';

const SKIP = '';

/** Adds one rule for each price tier that is given a sound. */
export function GiftSizeSetup({
  catalog: { sounds, platform },
  onClose,
}: {
  catalog: Catalog;
  onClose: () => void;
}) {
  const t = useT();
  const id = useId();
  const { create } = useRuleWrites(soundboardWrites);
  // The keys are the tier objects themselves and are compared by identity, so they must come from
  // COIN_TIERS.
  const [choice, setChoice] = useState<ReadonlyMap<CoinRange, string>>(() => keptSizes.current ?? new Map());
  const [isBusy, setBusy] = useState(false);
  const isMounted = useIsMounted();
  // Builds on the current map and not on the rendered one, because save calls this several times
  // from a single render. The copy gives React a new reference to notice.
  const choose = (tier: CoinRange, soundId: string) =>
    setChoice((current) => new Map(current).set(tier, soundId));
  // Follows the order of COIN_TIERS, whatever order the sounds were picked in.
  const chosen = COIN_TIERS.filter((tier) => choice.get(tier));
  useKeptDraft(keptSizes, choice, chosen.length > 0);
  const options = [
    { value: SKIP, label: t('No sound (skip)') },
    ...sounds.map(({ id, originalName }) => ({ value: id, label: originalName })),
  ];

  async function save(): Promise<void> {
    setBusy(true);
    try {
      // This list belongs to the render that was clicked, so clearing a tier does not shorten the
      // loop. The first failure ends it: rules already created stay, and the later tiers keep
      // their choice for another try.
      for (const tier of chosen) {
        const draft = newSoundDraft({ ...byValue(tier), audioUploadId: choice.get(tier) });
        // The component's id plus the tier's minimum gives each tier a key of its own, and the
        // same one on a retry while the dialog stays open.
        await create({ ...soundPayload(draft), platform }, `${id} ${tier.min}`);
        // Or a retry after a later tier's failure would create it twice.
        choose(tier, SKIP);
      }
      // The dialog may have been closed while the requests ran, and onClose must not be called a
      // second time.
      if (isMounted()) onClose();
    } catch (error) {
      notifyFailure(error);
    }
    // Reached after success and failure alike, since the catch block does not rethrow.
    setBusy(false);
  }

  const addLabel = chosen.length
    ? tCount(chosen.length, 'Add {count} sound', 'Add {count} sounds')
    : t('Add sounds');
  return (
    <QgDialog
      title={t('Sounds by gift size')}
      onClose={onClose}
      footer={
        <>
          <Button onClick={onClose}>{t('Cancel')}</Button>
          <Button look="primary" busy={isBusy} disabled={isBusy || !chosen.length} onClick={save}>
            {isBusy ? t('Saving…') : addLabel}
          </Button>
        </>
      }
    >
      <div className={styles.tiers}>
        <p>
          {t(
            'Bigger gifts get bigger sounds. Pick a sound for each size you want; leave one blank to skip it.',
          )}
        </p>
        {sounds.length === 0 ? (
          <Note tone="warn">{t('Add a few sounds to Your sounds first, then come back here.')}</Note>
        ) : (
          COIN_TIERS.map((tier, at) => {
            const name = `${coinRangeShort(tier)} ${unitWord(platform)}`;
            // The bar grows by a fifth for each tier: the third has index 2, so (2 + 1) / 5 gives
            // 60%.
            return (
              <div key={tier.min} className={styles.tier}>
                <span>
                  {name}
                  <i style={{ backgroundSize: `${((at + 1) / COIN_TIERS.length) * 100}%` }} />
                </span>
                <Select
                  label={name}
                  options={options}
                  value={choice.get(tier) ?? SKIP}
                  disabled={isBusy}
                  onChange={(soundId) => choose(tier, soundId)}
                />
              </div>
            );
          })
        )}
        <Note>{t('A gift with its own sound plays that sound instead.')}</Note>
      </div>
    </QgDialog>
  );
}
