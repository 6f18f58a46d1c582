import './stage.css';
import { useMemo, useState } from 'react';
import { sanitizeLuckyHttpsUrl } from '#shared/lucky/addresses.ts';
import { LUCKY_STAGE_SIZE } from '#shared/lucky/geometry.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { clampNumber } from '#shared/lucky/sanitize.ts';
import { useFontLinks } from '../common/use-font-links.ts';
import { DesignRenderer } from './design-renderer.tsx';
import { FallbackReveal } from './fallback-reveal.tsx';
import { luckyNow } from './motion/clock.ts';
import { luckyStagePlan, luckyStagePlay } from './stage-plan.ts';
import { luckyScheme, luckyThemeCssVars, luckyThemeFontHrefs } from './theme-style.ts';
import { getLuckyTheme } from './themes.ts';

export interface LuckyStageOptions {
  muted?: boolean;
  /** In place of the style's. */
  volume?: number;
  reducedEffects?: boolean;
  /** The window has the fonts already. */
  preview?: boolean;
  /** Where the commands' art lies, for a page that the service doesn't serve itself. */
  serviceUrl?: string;
}

interface LuckyStageProps extends LuckyStageOptions {
  /** Another object sets motion and sound up anew. */
  play: LuckyPlayMessage;
  /** By `luckyNow`; by default the mount. */
  startedAtMs?: number;
  /** Fades the play out early. */
  preempted?: boolean;
  onDone?: (playId: string) => void;
}

/** Shows one play. It stays, invisible, until its host removes it. */
export function LuckyStage(props: LuckyStageProps) {
  const {
    play: message,
    muted,
    volume,
    reducedEffects = false,
    preview,
    serviceUrl,
    preempted = false,
    onDone,
  } = props;
  const [mountedAtMs] = useState(luckyNow);
  const play = useMemo(() => luckyStagePlay(message, serviceUrl), [message, serviceUrl]);
  const plan = useMemo(() => luckyStagePlan(play, reducedEffects), [play, reducedEffects]);
  const theme = getLuckyTheme(play.theme);
  useFontLinks(plan && !preview ? luckyThemeFontHrefs(theme) : []);

  const life = {
    startedAtMs: props.startedAtMs ?? mountedAtMs,
    preempted,
    onDone: () => onDone?.(play.playId),
  };
  const sound = {
    enabled: play.style.sound.enabled && !muted,
    volume: clampNumber(volume, play.style.sound.volume, 0, 1),
    clipUrl: sanitizeLuckyHttpsUrl(play.winnerSoundUrl),
  };
  return (
    <div
      key={play.playId}
      className="lucky-stage"
      style={{
        width: LUCKY_STAGE_SIZE,
        height: LUCKY_STAGE_SIZE,
        ...luckyThemeCssVars(theme, play.style.accent),
      }}
      data-kind={play.kind}
      data-design={play.design}
      data-theme={theme.id}
      data-scheme={luckyScheme(theme)}
      data-reduced={reducedEffects || undefined}
      data-renderer={plan?.design ?? 'fallback'}
    >
      {plan ? (
        <DesignRenderer {...life} {...{ play, plan, theme, reducedEffects, sound }} />
      ) : (
        <FallbackReveal {...life} play={play} />
      )}
    </div>
  );
}
