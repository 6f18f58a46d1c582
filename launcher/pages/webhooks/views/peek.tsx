/*
 * Explains the selected webhook in one sentence and previews the request it makes. While the page
 * loads it shows skeletons. With no row selected, or in a state other than ready, it explains
 * webhooks with a fixed example instead. Both of these last two views end with the list of
 * fill-ins, where a click copies a token for use in an address.
 */
import { useState } from 'react';
import { copyText } from '#launcher/data/copy-text.ts';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { Skeleton, SkeletonLines } from '#launcher/kit/skeleton.tsx';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useMediaQuery } from '#scenes/common/use-media-query.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import { textKey } from '#shared/text-key.ts';
import { WhIcon } from '../icons.tsx';
import type { WebhookRow } from '../model/rows.ts';
import type { PageState } from '../model/use-page-data.ts';
import { MarkedTokens, PressArea } from '../parts.tsx';
import type { Target } from '../request/preview.ts';
import { SAMPLE_VIEWER } from '../request/preview.ts';
import type { PreviewMode } from '../request/request-preview.tsx';
import { ModeSwitch, RequestPreview } from '../request/request-preview.tsx';
import { TOKEN_NAMES, tokenText } from '../request/tokens.ts';
import styles from './peek.module.css';
import type { RowActions } from './row.tsx';
import { DeleteButton, EditButton } from './row.tsx';
import { sentenceOf } from './sentences.ts';
import { Caption, Surface } from './surface.tsx';

/**
 * Stands in for a real row in the teaching view and goes only to `RequestPreview`. The
 * `{nickname}` in the address lets the preview show a fill-in at work.
 */
const SAMPLE_WEBHOOK: Target = {
  url: 'https://example.com/gift?name={nickname}',
  method: 'POST',
  trigger: 'gift',
};

/**
 * Looked up by each name in `TOKEN_NAMES`, so a new token needs an entry here before `FillIns` can
 * render it. The slots in `meaning` are filled from `sample` in `FillIns`, and their names have to
 * match its keys.
 */
const FILL_INS = {
  nickname: { word: textKey('name'), meaning: textKey('Their display name · **{name}**') },
  username: { word: textKey('handle'), meaning: textKey('Their {platform} handle · **{handle}**') },
  userPicture: { word: textKey('picture'), meaning: textKey('A link to their profile picture') },
};

interface Props {
  state: PageState;
  /**
   * Undefined when nothing is selected, which leads to the teaching view.
   */
  row: WebhookRow | undefined;
  /**
   * Used in the preview when the row has no gift of its own. The token in the header still gets
   * `row.gift` as it is, so the sample never passes for the webhook's real gift there.
   */
  sampleGift: Gift | null;
  platformName: string;
  /**
   * Passed to the sentence and the preview. In the sentence it replaces the host name of an
   * unrecognised tool with "your tool".
   */
  hidden: boolean;
  actions: RowActions;
}

/** The side panel: what the selected webhook's tool gets. */
export function Peek({ state, row, sampleGift, platformName, hidden, actions }: Props) {
  const t = useT();
  // Kept in the panel, not per row, so choosing another webhook leaves the preview mode as it was.
  // The teaching view ignores it and is fixed to `live`.
  const [mode, setMode] = useState<PreviewMode>('live');
  // Only picks the shorter caption; the layout doesn't depend on it.
  const isNarrow = useMediaQuery('(width <= 1280px)');
  return (
    <Surface className={styles.peek} aria-label={t('What your tool gets')}>
      {state === 'loading' ? (
        <>
          <SkeletonLines />
          <Skeleton height={260} />
        </>
      ) : row && state === 'ready' ? (
        <>
          <header>
            <TriggerToken trigger={row.mapping.trigger} gift={row.gift} size={30} />
            <h2 className="ellipsis" title={row.title}>
              {row.title}
            </h2>
            <EditButton row={row} actions={actions} />
            <DeleteButton row={row} actions={actions} />
          </header>
          <Explanation text={sentenceOf(row, hidden)} />
          <div className={styles.heading}>
            <Caption>{isNarrow ? t('Your tool gets') : t('What your tool gets')}</Caption>
            <ModeSwitch mode={mode} onChange={setMode} />
          </div>
          <RequestPreview target={row.mapping} gift={row.gift ?? sampleGift} mode={mode} hidden={hidden} />
        </>
      ) : (
        <>
          <header>
            <h2>{t('What is a webhook?')}</h2>
          </header>
          <Explanation
            text={t(
              'A short message this app sends to an address you choose, like a doorbell for your other tools. Here is one for a gift, **exactly as it is sent**.',
            )}
          />
          <Caption>{t('What your tool gets')}</Caption>
          <RequestPreview target={SAMPLE_WEBHOOK} gift={sampleGift} mode="live" footnote={false} />
        </>
      )}
      {state !== 'loading' && <FillIns platformName={platformName} />}
    </Surface>
  );
}

/**
 * Expects text that is already translated and may hold `**` marks, which `Rich` turns into bold.
 */
const Explanation = ({ text }: { text: string }) => (
  <p className={styles.explanation}>
    <WhIcon name="bulb" />
    <Rich text={text} />
  </p>
);

/**
 * Each item shows the token, a short word and a longer meaning, with a `PressArea` that carries
 * the click and the label.
 */
function FillIns({ platformName }: Pick<Props, 'platformName'>) {
  const t = useT();
  // One set of values serves all the meanings: `name` fills the nickname text, `platform` and
  // `handle` the username text, and the picture text uses none of them.
  const sample = { name: SAMPLE_VIEWER.nickname, handle: SAMPLE_VIEWER.username, platform: platformName };

  // Waits for `copyText` and shows the toast only if it reports success, so the message can't
  // appear before the copy is done. The argument is the full token text, not the bare name.
  async function copy(token: string): Promise<void> {
    if (await copyText(token)) notify.success(t('Copied {token}', { token }));
  }

  return (
    <div className={styles.fillIns}>
      <div className={styles.heading}>
        <Caption>{t('Fill-ins for your address')}</Caption>
        <small className={styles.tall}>{t('Click to copy')}</small>
      </div>
      <ul aria-label={t('Fill-ins for your address')}>
        {TOKEN_NAMES.map((token) => (
          <li key={token}>
            <code>
              <MarkedTokens text={tokenText(token)} />
            </code>
            <small className={styles.low}>{t(FILL_INS[token].word)}</small>
            <small className={styles.tall}>
              <Rich text={t(FILL_INS[token].meaning, sample)} />
            </small>
            <WhIcon name="copy" size={15} className={styles.tall} />
            <PressArea label={t('Copy {token}', { token })} onClick={() => copy(tokenText(token))} />
          </li>
        ))}
      </ul>
    </div>
  );
}
