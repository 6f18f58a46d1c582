/*
 * Puts the webhooks page together: it turns the page data into rows, hands them to the stage, the
 * list and the peek, and opens the editor and the delete dialog over them. The page owns three
 * pieces of state: the selected id, the open editor and the webhook about to be deleted. The views
 * change these through the callbacks in rowActions and through add, while writes go through the
 * actions and come back as new page data. Whether addresses are hidden is decided once here and
 * passed down, so that the views agree on it.
 */
import { useState } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { GiftRemovalNotice } from '#launcher/features/rules/removal-notice/gift-removal-notice.tsx';
import { posterArt, wideArt } from '#launcher/kit/art/game-art.ts';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { DeleteWebhookDialog } from './dialogs.tsx';
import { keptWebhook } from './editor/kept-draft.ts';
import type { EditorSection } from './editor/webhook-editor.tsx';
import { WebhookEditor } from './editor/webhook-editor.tsx';
import type { WebhookDraft } from './model/draft.ts';
import { draftOf, NEW_DRAFT } from './model/draft.ts';
import { rowOf, titleOf } from './model/rows.ts';
import { useMasterSwitch, useWebhookActions } from './model/use-actions.ts';
import { useHiddenAddresses } from './model/use-hidden-addresses.ts';
import { usePageData } from './model/use-page-data.ts';
import { useTests } from './model/use-tests.ts';
import { describeAddress, hostLabel } from './request/address.ts';
import { useTestOutcomes } from './request/outcome.ts';
import { Head } from './views/head.tsx';
import { HooksPanel } from './views/hooks-panel.tsx';
import { Ideas } from './views/ideas.tsx';
import { Peek } from './views/peek.tsx';
import { ProfileBar } from './views/profile-bar.tsx';
import type { RowActions } from './views/row.tsx';
import { RowList } from './views/row-list.tsx';
import { Stage } from './views/stage.tsx';
import styles from './webhooks.module.css';

export interface QuietWebhooksPageProps {
  onBack: () => void;
}

/**
 * What the editor is opened with. A null mapping stands for a new webhook, and focus asks for a
 * section, such as 'gift' when a removed gift has to be swapped.
 */
interface OpenEditor {
  mapping: WebhookMapping | null;
  initial: WebhookDraft;
  draft?: WebhookDraft;
  focus?: EditorSection;
}

/** Requests to the streamer's own tools. */
export function QuietWebhooksPage({ onBack }: QuietWebhooksPageProps) {
  const data = usePageData();
  const { state, platform, social, gifts, sounds, sampleGift, profiles } = data;
  const { liveGame } = useLiveGame();
  // The rest is hideOnLive with its setter, which the panel receives unchanged.
  const { isLive, mayBeLive, hidden, ...hidePreference } = useHiddenAddresses();
  const master = useMasterSwitch(data.enabled);
  const actions = useWebhookActions(data);
  const { testing, runTest, testRow } = useTests(sounds);
  const outcomes = useTestOutcomes();
  // An id rather than a row, because the rows are built anew on each render.
  const [selectedId, setSelectedId] = useState<string | null>(null);
  // The kept draft is read on mount only: if there is one, the page starts with the editor open on
  // it.
  const [editor, setEditor] = useState<OpenEditor | null>(keptWebhook.current);
  // Holds the webhook as it was when its deletion was asked for. The dialog also requires the id
  // to be among the stored webhooks still, so it goes away when the webhook does.
  const [deleting, setDeleting] = useState<WebhookMapping | null>(null);

  const rows = data.visible.map((mapping) => rowOf(mapping, { gifts, sounds, outcomes, testing }));
  // Falls back to the first row when nothing was picked or the picked webhook has left the list,
  // for example by a move to another profile. Without rows it is undefined.
  const selected = rows.find(({ mapping }) => mapping.id === selectedId) ?? rows[0];
  const art = wideArt(liveGame);
  const platformName = platformLabel(platform);

  // The active profile is set last, so a preset can't put the webhook elsewhere. Buttons that
  // offer no preset call this through an arrow function, which keeps the arguments of their
  // callback from being taken for one.
  const add = (preset?: Partial<WebhookDraft>) =>
    setEditor({ mapping: null, initial: { ...NEW_DRAFT, ...preset, profileId: data.activeProfileId } });

  const rowActions: RowActions = {
    onSelect: setSelectedId,
    onEdit(mapping, focus) {
      // Selecting the row as well makes the peek show the webhook that is being edited.
      setSelectedId(mapping.id);
      setEditor({ mapping, initial: draftOf(mapping), focus });
    },
    onToggle: actions.toggleRow,
    onTest: testRow,
    onDelete: setDeleting,
  };

  // Searches the webhooks of all platforms and profiles, so an id is found even when the list
  // doesn't show it.
  const find = (id: string) => data.all.find((mapping) => mapping.id === id);
  // Null tells the notice that the webhook no longer exists. An unnamed one goes by its host, such
  // as "localhost:7474", or by the raw address if no host can be made out. While addresses are
  // hidden it goes by the title made from its trigger instead.
  function describeMapping(id: string): string | null {
    const mapping = find(id);
    if (!mapping) return null;
    if (mapping.name || hidden) return titleOf(mapping, gifts);
    return hostLabel(describeAddress(mapping.url)) || mapping.url;
  }
  function swapGift(id: string): void {
    const mapping = find(id);
    // The webhook may have been deleted since the notice was drawn; then nothing opens.
    if (mapping) rowActions.onEdit(mapping, 'gift');
  }

  return (
    <div className={styles.page} data-fills-window>
      <GiftRemovalNotice scope="webhooks" describeMapping={describeMapping} onSwapGift={swapGift} />
      {art && <Backdrop src={art} />}
      <Head state={state} social={social} master={master} onAdd={() => add()} onBack={onBack} />
      <div className={styles.columns}>
        <Stage
          state={state}
          rows={rows}
          master={master}
          isLive={isLive}
          social={social}
          art={liveGame && posterArt(liveGame)}
          sampleGift={sampleGift}
          onSelect={setSelectedId}
        />
        <HooksPanel
          state={state}
          rows={rows}
          platformName={platformName}
          failure={data.failure}
          {...hidePreference}
        >
          <ProfileBar profiles={profiles} webhooks={data.all} mayBeLive={mayBeLive} />
          {rows.length > 0 ? (
            <RowList
              rows={rows}
              selected={selected}
              hidden={hidden}
              otherProfiles={profiles.filter(({ active }) => !active)}
              actions={rowActions}
              onMove={actions.moveRow}
              onCopy={actions.copyRow}
              onAdd={() => add()}
            />
          ) : (
            <Ideas social={social} masterOn={master.on} sampleGift={sampleGift} onAdd={add} />
          )}
        </HooksPanel>
        <Peek
          state={state}
          row={selected}
          sampleGift={sampleGift}
          platformName={platformName}
          hidden={hidden}
          actions={rowActions}
        />
      </div>
      {editor && (
        <WebhookEditor
          {...editor}
          platform={platform}
          triggers={data.triggers}
          gifts={gifts}
          profiles={profiles}
          hideAddress={hidden}
          onSave={async (stored, draft, form) => {
            // A rejection leaves here before the selection changes and reaches the editor. The id
            // is taken from the answer because a new webhook has none until it is saved.
            const saved = await actions.saveDraft(stored, draft, form);
            setSelectedId(saved.id);
            return saved;
          }}
          onTest={runTest}
          onDelete={actions.removeRow}
          onClose={() => setEditor(null)}
        />
      )}
      {deleting && find(deleting.id) && (
        <DeleteWebhookDialog
          name={titleOf(deleting, gifts)}
          onConfirm={() => actions.removeRow(deleting)}
          onClose={() => setDeleting(null)}
        />
      )}
    </div>
  );
}
