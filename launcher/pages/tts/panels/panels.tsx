/*
 * Lays out the panels below the stage and puts a skeleton in the place of each one until the
 * settings arrive. Changes go from the panels to model.change, and the one preview is passed to
 * the panels that play voices, so starting a clip in one shows as stopped in another. In the
 * narrow layout the always-read list and the feed share a card with tabs; in the wide one they get
 * cards of their own and the mix appears beside them.
 */
import { Card } from '#launcher/kit/card.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { OpenChooser } from '../model/use-chooser-target.ts';
import { useIsLive } from '../model/use-is-live.ts';
import type { TtsModel } from '../model/use-tts-model.ts';
import { TtsRulesPanel } from '../rules/rules-panel.tsx';
import { AlwaysBody } from './always-body.tsx';
import { FeedBody } from './feed-body.tsx';
import { MixPanel } from './mix-panel.tsx';
import styles from './panels.module.css';
import { SkeletonBody, SkeletonPanel } from './skeletons.tsx';
import { SoundPanel } from './sound-panel.tsx';

export type PanelTab = 'always' | 'reads';

/**
 * The open tab and the test message are held by the parent, so they outlive a switch between
 * narrow and wide.
 */
interface Props {
  model: TtsModel;
  /** Two columns, with the lists behind tabs and no mix. */
  narrow: boolean;
  compact: boolean;
  tab: PanelTab;
  testMessage: string;
  onTab: (tab: PanelTab) => void;
  onTestMessage: (text: string) => void;
  onChoose: OpenChooser;
  onOpenSettings: () => void;
}

/** The columns under the stage. */
export function Panels({ model, narrow, compact, tab, onTab, onChoose, onOpenSettings, ...tester }: Props) {
  const t = useT();
  const { settings, viewers, preview } = model;
  // The hook has to stay on the left: behind the settings check it would be skipped on some
  // renders, and React needs the same hooks each time.
  const isReading = useIsLive() && settings?.enabled;
  // Stays undefined until there are settings, so one check decides between a panel that can be
  // edited and its skeleton.
  const editing = settings && { settings, onChange: model.change };
  // Held back until the settings are there, so that no number stands above a skeleton. Viewers
  // being removed are already left out of it.
  const count = settings && viewers.count;

  // Built once here and placed in either a tab or a card below. The viewers load separately, so
  // the body may still show its own loading lines after the settings are ready.
  const always = settings ? (
    <AlwaysBody settings={settings} viewers={viewers} preview={preview} onChoose={onChoose} />
  ) : (
    <SkeletonBody kind="ovr" />
  );
  const feed = settings ? <FeedBody settings={settings} preview={preview} /> : <SkeletonBody kind="feed" />;
  // In tabs there is no card header to hold the LIVE pill, so a dot beside the label takes its
  // place.
  const readsTab = (
    <>
      {t('Recently read')}
      {isReading && <i className={styles.liveDot} />}
    </>
  );

  return (
    <div className={styles.columns} aria-busy={!settings}>
      {editing ? (
        <TtsRulesPanel {...editing} {...tester} preview={preview} />
      ) : (
        <SkeletonPanel title={t('What gets read')} kind="flow" />
      )}
      <div className={styles.middle}>
        {editing ? (
          <SoundPanel {...editing} onDragVolume={model.dragVolume} onOpenSettings={onOpenSettings} />
        ) : (
          <SkeletonPanel title={t('How it sounds')} kind="sound" />
        )}
        {narrow ? (
          <Card className={styles.tabbed}>
            <Tabs<PanelTab>
              label={t('Recently read and always read')}
              tabs={[
                { id: 'always', label: t('Always read'), count },
                { id: 'reads', label: readsTab },
              ]}
              active={tab}
              onChange={onTab}
            >
              {tab === 'always' ? always : feed}
            </Tabs>
          </Card>
        ) : (
          <Card title={t('Always read')} count={count}>
            {always}
          </Card>
        )}
      </div>
      {!narrow && (
        <div className={styles.side}>
          <Card title={t('Recently read')} action={isReading && <Pill tone="live">{t('LIVE')}</Pill>}>
            <p className={styles.about}>{t('What was read aloud this session, newest first.')}</p>
            {feed}
          </Card>
          {editing ? (
            <MixPanel {...editing} compact={compact} preview={preview} onChoose={onChoose} />
          ) : (
            <SkeletonPanel title={t('Random voice mix')} kind="mix" />
          )}
        </div>
      )}
    </div>
  );
}
