/*
 * Lays out the page for sounds and jumpscares: the head with the audio output, two tabs of rules,
 * and the sound library. useSoundsPageData supplies the catalog, the usage and both sets of rules,
 * which are passed down to the panels. The caller decides which tab is shown, and the page only
 * asks for a switch. RemovalNotices stands apart and reads the rules itself, to name those that a
 * gift notice is about.
 */
import { platformLabel } from '#launcher/data/live.ts';
import { useJumpscareMappings, useSoundboardMappings } from '#launcher/data/sounds.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { GiftRemovalNotice } from '#launcher/features/rules/removal-notice/gift-removal-notice.tsx';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { PlatformMark } from '#launcher/kit/icons/platform-mark.tsx';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { Tabs } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import { LibraryPanel } from './library/library-panel.tsx';
import { PreviewProvider } from './model/preview.tsx';
import type { Catalog } from './model/use-page-data.ts';
import { useSoundsPageData } from './model/use-page-data.ts';
import { pictureName } from './model/words.ts';
import { JumpscarePanel } from './panels/jumpscare-panel.tsx';
import { SoundboardPanel } from './panels/soundboard-panel.tsx';
import type { SIconName } from './parts.tsx';
import { Emblem, OutputLine } from './parts.tsx';
import styles from './sounds.module.css';

export type SoundsFocus = 'soundboard' | 'jumpscare';

export interface QuietSoundsPageProps {
  /**
   * Held by the caller: a click on the other tab calls onSwitch, and the page changes only when a
   * new focus comes back. A click on the current tab is ignored.
   */
  focus: SoundsFocus;
  /**
   * Reached from two places, the output line in the head and the soundboard panel.
   */
  onOpenAudioSettings: () => void;
  onSwitch: (focus: SoundsFocus) => void;
}

/** Sounds and scares that viewers set off. */
export function QuietSoundsPage({ focus, onOpenAudioSettings, onSwitch }: QuietSoundsPageProps) {
  const t = useT();
  // Both sets of rules are spread into their panels as props, so a field added to either one
  // reaches its panel too.
  const { catalog, usage, soundboard, jumpscares } = useSoundsPageData();
  const { platform } = catalog;
  const { liveGame } = useLiveGame();
  // May be empty, in which case no backdrop is drawn.
  const art = wideArt(liveGame);
  // Counted here because both numbers are needed whichever tab is open: for the tab labels, and
  // for the library's firstRun, which is true only when the two add up to 0.
  const soundCount = soundboard.mappings.length;
  const scareCount = jumpscares.mappings.length;

  // PreviewProvider encloses the rule tabs and the library, so that both use the same preview
  // state; a part that calls usePreview has to stay inside it. Only the panel in focus is mounted,
  // so state kept inside a panel is lost when the tab changes.
  return (
    <div className={styles.page} data-fills-window>
      <RemovalNotices catalog={catalog} />
      {art && <Backdrop src={art} />}
      <PageHead
        className={styles.head}
        title={t('Darade & Vodire')}
        lede={
          platform === 'youtube'
            ? t('Sounds and full-screen pictures your viewers set off with gifts and chat words.')
            : t(
                'Sounds and full-screen pictures your viewers set off with gifts, follows, shares, likes and chat.',
              )
        }
      >
        <OutputLine className={styles.output} onChange={onOpenAudioSettings} />
        <p className={styles.platform}>
          <PlatformMark platform={platform} />
          {t('For {platform} events', { platform: platformLabel(platform) })}
        </p>
      </PageHead>
      <PreviewProvider>
        <div className={styles.rules}>
          <Tabs<SoundsFocus>
            label={t('Darade & Vodire')}
            look="cards"
            active={focus}
            onChange={(tab) => tab !== focus && onSwitch(tab)}
            tabs={[
              {
                id: 'soundboard',
                label: (
                  <SubTab
                    icon="eq"
                    title={t('Soundboard')}
                    hint={t('Sounds that play when viewers send gifts')}
                    count={soundCount}
                  />
                ),
              },
              {
                id: 'jumpscare',
                label: (
                  <SubTab
                    icon="ghost"
                    title={t('Jumpscares')}
                    hint={t('Pictures that pop up on your stream')}
                    count={scareCount}
                  />
                ),
              },
            ]}
          >
            {focus === 'soundboard' ? (
              <SoundboardPanel
                {...soundboard}
                catalog={catalog}
                usage={usage}
                onOpenAudioSettings={onOpenAudioSettings}
              />
            ) : (
              <JumpscarePanel {...jumpscares} catalog={catalog} usage={usage} />
            )}
          </Tabs>
        </div>
        <LibraryPanel catalog={catalog} usage={usage} firstRun={soundCount + scareCount === 0} />
      </PreviewProvider>
    </div>
  );
}

/**
 * The label of one tab, with the number of its rules beside the title.
 */
const SubTab = ({
  icon,
  title,
  hint,
  count,
}: {
  icon: SIconName;
  title: string;
  hint: string;
  count: number;
}) => (
  <>
    <Emblem icon={icon} />
    <span className={styles.tab}>
      <b>
        {title} <small>{count}</small>
      </b>
      <small className="two-lines">{hint}</small>
    </span>
  </>
);

/**
 * Gives each kind of rule its own notice and its own way to turn a rule's id into a name that the
 * user knows.
 */
function RemovalNotices({ catalog: { soundOf } }: { catalog: Catalog }) {
  const sounds = useSoundboardMappings().data;
  const scares = useJumpscareMappings().data;
  function describeSound(ruleId: string): string | null {
    const rule = sounds.find(({ id }) => id === ruleId);
    // Null when the rule isn't in the list or its sound can't be found; the last step turns
    // undefined into null, as the return type asks.
    return (rule && soundOf(rule)?.originalName) ?? null;
  }
  function describeScare(ruleId: string): string | null {
    const rule = scares.find(({ id }) => id === ruleId);
    // A scare may have no sound, so its picture names it instead: one with the sound "scream.mp3"
    // is called that, one without goes by pictureName. Null is left for a rule that isn't in the
    // list.
    return rule ? (soundOf(rule)?.originalName ?? pictureName(rule.mediaUrl)) : null;
  }
  // Scope and describer have to match, because each describer searches just its own list of rules.
  return (
    <>
      <GiftRemovalNotice scope="soundboard" describeMapping={describeSound} />
      <GiftRemovalNotice scope="jumpscare" describeMapping={describeScare} />
    </>
  );
}
