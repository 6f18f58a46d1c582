/*
 * Boils the state of the page and its webhooks down to one headline with a next step. The checks
 * run from the broadest to the narrowest: loading, failure, master switch, and only then the
 * single rows. A warning about a row carries a link that selects it and scrolls to it. Below that,
 * the webhooks that count as firing are tallied by trigger.
 */
import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { Hint } from '../icons.tsx';
import type { WebhookRow } from '../model/rows.ts';
import { isFiring } from '../model/rows.ts';
import type { MasterSwitch } from '../model/use-actions.ts';
import type { PageState } from '../model/use-page-data.ts';
import { Tag } from '../parts.tsx';
import { rowElementId } from './row.tsx';
import styles from './stage.module.css';
import { Dot } from './surface.tsx';

export interface StatusProps {
  state: PageState;
  rows: readonly WebhookRow[];
  master: MasterSwitch;
  isLive: boolean;
  onSelect: (id: string) => void;
}

/**
 * Sets the order of the tags, and each trigger is also its tag's icon. All `word` functions are
 * called with a count and `t`, so "Chat", which has no plural here, ignores the count.
 */
const KINDS = [
  { trigger: 'gift', word: (count: number) => tCount(count, 'Gift', 'Gifts') },
  { trigger: 'chat_command', word: (_: number, t: Translate) => t('Chat') },
  { trigger: 'share', word: (count: number) => tCount(count, 'Share', 'Shares') },
  { trigger: 'follower', word: (count: number) => tCount(count, 'Follow', 'Follows') },
] as const;

const Headline = ({ tone, children }: { tone: 'ok' | 'warn' | 'bad'; children: string }) => (
  <h2>
    <Dot tone={tone} /> {children}
  </h2>
);

export function Status({ state, rows, master, isLive, onSelect }: StatusProps) {
  const t = useT();
  if (state === 'loading') return <SkeletonLines />;
  if (state === 'error') {
    return (
      <>
        <Headline tone="bad">{t("Couldn't load")}</Headline>
        <small>{t('Nothing was changed on your account.')}</small>
      </>
    );
  }
  // Comes before the row checks, so problems with single webhooks aren't reported while everything
  // is off. The button is disabled while the switch is saving, which prevents a second toggle.
  if (!master.on) {
    return (
      <>
        <Headline tone="warn">{t('Switched off')}</Headline>
        <small>
          {t("Nothing sends, even when you're LIVE.")}{' '}
          <span className={styles.wide}>{t('Test still works.')}</span>
        </small>
        <Button
          size="small"
          title={t('Enable outbound webhooks')}
          disabled={master.saving}
          onClick={master.toggle}
        >
          {t('Turn on')}
        </Button>
      </>
    );
  }

  // Null means there is nothing to report and gives the "Ready" headline. The tally below is drawn
  // either way.
  const warning = warningOf(rows, t, (row) => <JumpLink row={row} onSelect={onSelect} />);
  return (
    <>
      <Headline tone={warning ? 'warn' : 'ok'}>{warning ? t('Almost ready') : t('Ready')}</Headline>
      {warning ? (
        <Hint icon="warn" tone="warn">
          {warning}
        </Hint>
      ) : (
        <small>{isLive ? t("Sending while you're LIVE") : t('They send as soon as you go LIVE')}</small>
      )}
      <WillFire rows={rows.filter(isFiring)} />
    </>
  );
}

/** The first thing that stands between the streamer and a working set. */
function warningOf(
  rows: readonly WebhookRow[],
  t: Translate,
  link: (row: WebhookRow) => ReactNode,
): ReactNode {
  // Has to come first: an empty list has no firing row either, and would otherwise be reported as
  // switched off.
  if (rows.length === 0) return t('Add your first webhook below');
  // A webhook without an outcome doesn't count as failed. With outcomes none, ok, failed, failed,
  // the text counts 2 and links to the third row; once that one passes, the link moves to the
  // fourth.
  const failed = rows.filter(({ outcome }) => outcome && !outcome.ok);
  if (failed[0]) {
    return (
      <>
        {tCount(
          failed.length,
          '{count} webhook failed its last test',
          '{count} webhooks failed their last test',
        )}{' '}
        · {link(failed[0])}
      </>
    );
  }
  // Reached only when no test has failed, so a failed test hides the notice about paused webhooks.
  const paused = rows.filter(({ gone }) => gone);
  if (paused[0]) {
    return (
      <>
        {tCount(paused.length, '{count} webhook paused', '{count} webhooks paused')} · {link(paused[0])} ·{' '}
        {t("its gift isn't offered any more")}
      </>
    );
  }
  // A single firing webhook is enough for no warning, even if others are switched off.
  return rows.some(isFiring) ? null : t('Every webhook is switched off');
}

function JumpLink({
  row: { mapping, title },
  onSelect,
}: { row: WebhookRow } & Pick<StatusProps, 'onSelect'>) {
  // Selects the row first, then scrolls to it. The optional call covers a row that isn't in the
  // document, and `nearest` leaves the list alone if the row is already in view.
  function jump(): void {
    onSelect(mapping.id);
    document.getElementById(rowElementId(mapping.id))?.scrollIntoView({ block: 'nearest' });
  }
  return (
    <Button look="link" className={styles.jump} title={title} onClick={jump}>
      <span className="ellipsis">{title}</span>
    </Button>
  );
}

/**
 * Expects rows already filtered by `isFiring`. Two gift webhooks and one chat command give "3 will
 * fire:" with the tags "2 Gifts" and "1 Chat".
 */
function WillFire({ rows }: Pick<StatusProps, 'rows'>) {
  const t = useT();
  if (rows.length === 0) return null;
  return (
    <small className={styles.willFire}>
      {t('{count} will fire:', { count: rows.length })}
      {KINDS.map(({ trigger, word }) => {
        // Kinds without a webhook get no tag. The check below is `count > 0` because a bare `count
        // &&` would make React print the 0.
        const count = rows.filter(({ mapping }) => mapping.trigger === trigger).length;
        return (
          count > 0 && (
            <Tag key={trigger} icon={trigger}>
              <b>{count}</b> {word(count, t)}
            </Tag>
          )
        );
      })}
    </small>
  );
}
