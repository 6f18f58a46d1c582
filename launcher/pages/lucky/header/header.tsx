/*
 * Builds the page's title row, with a switcher between the widget kinds, and puts the caller's
 * tools below it. Switching isn't handled here: `onOpenKind` hands the chosen kind to the parent,
 * which sends back the new `kind`.
 */
import type { ReactNode } from 'react';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { LuckyKindIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import styles from './header.module.css';

interface Props {
  kind: LuckyKind;
  onBack: () => void;
  onOpenKind: (kind: LuckyKind) => void;
  children: ReactNode;
}

export function LuckyHeader({ kind, onBack, onOpenKind, children }: Props) {
  const t = useT();
  // The order of `LUCKY_KINDS` is the order of the segments.
  const kinds = LUCKY_KINDS.map((value) => ({
    value,
    label: t(KIND_NAMES[value]),
    icon: <LuckyKindIcon kind={value} />,
  }));
  // Also set as the element's `title`, so hovering shows the whole sentence.
  const lede =
    kind === 'wheel'
      ? t("Viewers spin a wheel of your game's events. The event fires when it lands.")
      : t("Viewers draw a card from your game's events. The event fires when it is revealed.");
  // Names the switcher after its own options, so it needs no separate text to translate.
  const label = kinds.map((option) => option.label).join(' / ');
  return (
    <div className={styles.header}>
      <PageHead
        title={t(KIND_NAMES[kind])}
        switcher={<Segmented label={label} options={kinds} value={kind} onChange={onOpenKind} />}
        lede={
          <span className={styles.lede} title={lede}>
            {lede}
          </span>
        }
        onBack={onBack}
      />
      {children}
    </div>
  );
}
