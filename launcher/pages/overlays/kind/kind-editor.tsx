/*
 * Holds the editor's state and passes one edited overlay to the header, the stage and the open
 * tab, so they agree on unsaved changes. The tabs send patches to changeStyle and changeConfig,
 * and the result comes back as edited.
 */
import { useState } from 'react';
import { useT } from '#launcher/kit/text.ts';
import type { EditorProps } from '../editor/contract.ts';
import { EditorHeader } from '../editor/editor-header.tsx';
import type { EditorTab } from '../editor/settings-column.tsx';
import { SettingsColumn } from '../editor/settings-column.tsx';
import { useOverlayDraft } from '../editor/use-overlay-draft.ts';
import type { KindOverlay } from '../families.ts';
import { hasSettingsTab } from '../families.ts';
import { OvlIcon } from '../icons.tsx';
import { KindDesignTab } from './design-tab.tsx';
import { KindStage } from './kind-stage.tsx';
import { KindSettingsTab } from './settings-tab.tsx';
import { kindMeta } from './summary.tsx';
import { useSampleGifts } from './use-kind-preview.ts';

/** The editor of every overlay that isn't a goal bar. */
export function KindEditor({ overlay, platform, linkBase, art, onSelect }: EditorProps<KindOverlay>) {
  const t = useT();
  const { edited, flush, change, changeStyle, changeConfig } = useOverlayDraft(overlay);
  const [tab, setTab] = useState<EditorTab>('design');
  // A running count and not a flag, so a second press is again a new value. It is kept here
  // because the stage has the button while the design tiles draw from the same sample.
  const [testGifts, setTestGifts] = useState(0);
  const sample = { gifts: useSampleGifts(platform), testGifts };

  // False when the overlay has nothing to set, which tells SettingsColumn that there is no label
  // for a second tab.
  const settingsLabel = hasSettingsTab(overlay) && (
    <>
      <OvlIcon name={overlay.type === 'follower_alert' ? 'clock' : 'flag'} size={16} />
      {t('Settings')}
    </>
  );
  return (
    <EditorHeader
      overlay={edited}
      meta={kindMeta(edited, t)}
      linkBase={linkBase}
      flush={flush}
      onChange={change}
      onSelect={onSelect}
    >
      <KindStage overlay={edited} sample={sample} art={art} onTestGift={() => setTestGifts(testGifts + 1)} />
      <SettingsColumn settingsLabel={settingsLabel} tab={tab} onTab={setTab}>
        {tab === 'design' ? (
          <KindDesignTab overlay={edited} sample={sample} art={art} onChange={changeStyle} />
        ) : (
          <KindSettingsTab overlay={edited} onStyle={changeStyle} onConfig={changeConfig} />
        )}
      </SettingsColumn>
    </EditorHeader>
  );
}
