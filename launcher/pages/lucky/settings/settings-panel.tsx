/*
 * Shows one tab of a lucky widget's settings at a time, inside a shared scroller. The style and
 * behaviour panels edit a draft that the caller owns: each sends up a patch of changed fields,
 * which is merged into the draft here. The triggers panel takes no part in that draft and gets the
 * kind, the active platform and the game instead.
 */
import { useActivePlatform } from '#launcher/data/live.ts';
import type { useLuckyWidgetSettings } from '#launcher/data/lucky-editing.ts';
import { GiftsBoundary } from '#launcher/features/pickers/gifts/gift-tiles.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { textKey } from '#shared/text-key.ts';
import { Scroller } from '../scroller.tsx';
import { LuckyBehaviourPanel } from './behaviour-panel.tsx';
import styles from './settings.module.css';
import { LuckyStylePanel } from './style-panel.tsx';
import { LuckyTriggersPanel } from './triggers-panel.tsx';

export const SETTINGS_TABS = [
  { id: 'style', label: textKey('Style') },
  { id: 'triggers', label: textKey('Triggers') },
  { id: 'behaviour', label: textKey('Behaviour') },
] as const;
/**
 * Derived from the list above, so a new entry there widens this type by itself. The new tab stays
 * blank until `SettingsPanel` gets a branch for its id.
 */
export type SettingsTab = (typeof SETTINGS_TABS)[number]['id'];

interface Props {
  kind: LuckyKind;
  tab: SettingsTab;
  game: CatalogGame | undefined;
  settings: Pick<ReturnType<typeof useLuckyWidgetSettings>, 'draft' | 'setDraft'>;
}

/**
 * Patches merge through the updater form, so two in quick succession both survive. The merge is
 * one level deep: a nested object such as `style.sound` must arrive whole.
 */
export function SettingsPanel({ kind, tab, game, settings: { draft, setDraft } }: Props) {
  const t = useT();
  const platform = useActivePlatform();
  // The key joins kind and tab, so going from "wheel style" to "cards style" mounts a fresh
  // scroller and panel, and no local state carries over.
  return (
    <Scroller key={`${kind} ${tab}`}>
      {tab === 'style' && (
        <LuckyStylePanel
          kind={kind}
          style={draft.style}
          onChange={(patch) => setDraft((before) => ({ ...before, style: { ...before.style, ...patch } }))}
        />
      )}
      {tab === 'behaviour' && (
        <LuckyBehaviourPanel
          config={draft.playConfig}
          onChange={(patch) =>
            setDraft((before) => ({ ...before, playConfig: { ...before.playConfig, ...patch } }))
          }
        />
      )}
      {tab === 'triggers' && (
        <div className={styles.triggers}>
          <GiftsBoundary>
            <LuckyTriggersPanel kind={kind} platform={platform} game={game} />
          </GiftsBoundary>
          {platform === 'tiktok' && (
            <p className={styles.hint}>{t("TikTok Shop sellers: don't run Vizar during shoppable LIVEs.")}</p>
          )}
        </div>
      )}
    </Scroller>
  );
}
