/*
 * Asks for the streamer's country in the classic modal or in quiet welcome sheets. The quiet way
 * has an account step, if a username is needed, and a country step, and the welcome queue decides
 * which one shows. Saving the username and putting it off both finish the account step, so the
 * country is asked either way. The regions on offer are stored when the streamer's own isn't
 * listed, and read back at a later asking.
 */
import { useState } from 'react';
import { useSetLiveHandle } from '#launcher/data/live.ts';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { readStoredJson, writeStored } from '#launcher/kit/stored.ts';
import { useWelcomeStep } from '../welcome/use-welcome-step.ts';
import { ClassicGiftRegionSetupModal } from './classic-region-setup.tsx';
import { QuietHandleFirst } from './handle-first.tsx';
import { QuietRegion } from './region-sheet.tsx';
import type { RegionSetup } from './use-region-save.ts';
import { useRegionSave } from './use-region-save.ts';

export interface GiftRegionSetupModalProps extends RegionSetup {
  onLater: () => void;
}

const SEEN_KEY = 'kvr:giftRegionsSeen';

/** What was on offer when the streamer last said that their country isn't there. */
function readSeenRegions(): string[] | null {
  // Anything but an array counts as nothing stored, and entries that aren't strings are dropped,
  // so the result always has the declared type.
  const stored = readStoredJson(SEEN_KEY);
  return Array.isArray(stored) ? stored.filter((code) => typeof code === 'string') : null;
}
const writeSeenRegions = (codes: readonly string[]) => writeStored(SEEN_KEY, JSON.stringify(codes));

/** Asks from which country the streamer goes live: gifts differ by country. */
export const GiftRegionSetupModal = (props: GiftRegionSetupModalProps) =>
  useQuietPopups() ? <QuietGiftRegionSetup {...props} /> : <ClassicGiftRegionSetupModal {...props} />;

function QuietGiftRegionSetup(props: GiftRegionSetupModalProps) {
  const { regions, askedBefore, onComplete, onUnlisted, onLater } = props;
  // A name that is saved on the way changes nothing about the steps.
  const [steps] = useState(() =>
    props.needsUsername ? (['account', 'country'] as const) : (['country'] as const),
  );
  const queue = useWelcomeStep(steps);
  const { mutateAsync: setHandle } = useSetLiveHandle();
  // Read once at mount, so that what onUnlisted writes below doesn't change the list that the open
  // sheet works with.
  const [seen] = useState(() => (askedBefore ? readSeenRegions() : null));
  // The sheet calls save with a code alone, as a username has its own step before this one and
  // goes through setHandle.
  const { save, isSaving, error } = useRegionSave({
    onComplete,
    // Stores the offer before telling the owner, so it is kept even if the owner takes the sheet
    // away at once.
    onUnlisted() {
      writeSeenRegions(regions.map(({ code }) => code));
      onUnlisted();
    },
  });

  if (!queue.active) return null;
  if (queue.kind === 'account')
    return (
      <QuietHandleFirst
        queue={queue}
        continues
        onSave={async (identity) => {
          // If this fails, finish isn't reached: the error goes back to the sheet that called
          // onSave, and the account step stays open.
          await setHandle(identity);
          queue.finish('account');
        }}
        onLater={() => queue.finish('account')}
      />
    );
  return (
    <QuietRegion
      queue={queue}
      regions={regions}
      askedBefore={askedBefore}
      seen={seen}
      isSaving={isSaving}
      error={error}
      onUse={(code) => void save(code)}
      onLater={() => {
        // Putting the country off ends the step but stores no regions, unlike the answer that it
        // isn't listed.
        queue.finish('country');
        onLater();
      }}
    />
  );
}
