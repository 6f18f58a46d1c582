/*
 * Edits the address a webhook is sent to, with buttons that add or remove viewer tokens and a
 * sample of the address with a viewer filled in. The text belongs to the parent: typing and the
 * buttons both go out through `onChange` and come back in `target`. What is kept here is only
 * focus, whether a hidden address was revealed, and the time used in the sample. While `hidden` is
 * set, an address is covered until the user asks to see it.
 */
import { useCallback, useId, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { platformLabel } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import chips from '#launcher/kit/fields/chips.module.css';
import frame from '#launcher/kit/fields/frame.module.css';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { textKey } from '#shared/text-key.ts';
import { Hint, WhIcon } from '../icons.tsx';
import { MarkedTokens, PLACE_WORDS, Tag } from '../parts.tsx';
import type { AddressInfo } from '../request/address.ts';
import { describeAddress } from '../request/address.ts';
import type { PreviewGift, Target } from '../request/preview.ts';
import { SAMPLE_VIEWER, samplePayload, sampleTail } from '../request/preview.ts';
import { AddressRuns } from '../request/request-preview.tsx';
import type { TokenName } from '../request/tokens.ts';
import { TOKEN_NAMES, tokenText, usedTokens, withoutToken } from '../request/tokens.ts';
import styles from './address.module.css';
import { Label, Problem } from './parts.tsx';

const SAMPLE_ADDRESS = 'https://example.com/webhook?name={nickname}';

/**
 * Has an entry for each token, as the buttons look theirs up by name. The texts are only keys
 * here, because `t` comes from a hook and runs at render.
 */
const INSERTS = {
  nickname: { label: textKey('Name'), tooltip: textKey('Adds {nickname}: their display name') },
  username: { label: textKey('Handle'), tooltip: textKey('Adds {username}: their {platform} handle') },
  userPicture: {
    label: textKey('Picture'),
    tooltip: textKey('Adds {userPicture}: a link to their profile picture'),
  },
};

interface Props {
  target: Target;
  event: string;
  gift: PreviewGift | null;
  platform: LivePlatform;
  hidden: boolean;
  problem: string | null;
  onChange: (url: string) => void;
}

export function AddressField({ target, event, gift, platform, hidden, problem, onChange }: Props) {
  const { url } = target;
  const t = useT();
  const problemId = useId();
  const box = useRef<HTMLTextAreaElement>(null);
  // `Date.now` is passed uncalled, so React runs it once and the sample keeps the same time while
  // the user types.
  const [now] = useState(Date.now);
  // Nothing sets this back, so an address once shown stays shown until the field unmounts.
  const [isShown, setShown] = useState(false);
  const [hasFocus, setHasFocus] = useState(false);
  const address = describeAddress(url);
  const used = usedTokens(url);
  const isEmpty = !url.trim();
  // An empty box isn't covered, since there is nothing to hide and the user has to be able to
  // type.
  const isCovered = hidden && !isEmpty && !isShown;
  // This tests `hidden` and not `isCovered`, so the sample stays away even after the address has
  // been shown.
  const tail = address.valid && !hidden ? sampleTail(target, samplePayload(target.trigger, gift, now)) : [];

  // Like a text input that Tab reaches, the box starts out selected: a pasted address replaces the old one.
  const mountBox = useCallback((area: HTMLTextAreaElement | null) => {
    // React calls a ref callback again whenever the function changes. `useCallback` keeps it the
    // same; without it, each keystroke would select the whole text again.
    box.current = area;
    area?.setSelectionRange(0, area.value.length);
  }, []);

  // Removes a token that is in use, wherever it stands; otherwise puts it in place of the
  // selection. With "abXYcd" and XY selected, `before` is "ab" plus the token and `after` is "cd".
  // Without focus there is no selection to go by: slicing to undefined takes the whole address,
  // and the token lands at the end.
  function toggleToken(token: TokenName): void {
    if (used.has(token)) return onChange(withoutToken(url, token));
    const selection = hasFocus ? box.current : null;
    const before = url.slice(0, selection?.selectionStart) + tokenText(token);
    const after = selection ? url.slice(selection.selectionEnd) : '';
    // The new text has to be in the box before the caret is set, or the position would be applied
    // to the old text. The caret ends up right after the token.
    flushSync(() => onChange(before + after));
    box.current?.focus();
    box.current?.setSelectionRange(before.length, before.length);
  }

  // A covered box without focus isn't rendered, so the flush has to mount it before there is
  // anything to focus.
  function show(): void {
    flushSync(() => setShown(true));
    box.current?.focus();
  }

  // The box is a textarea but holds a single line: Enter is blocked and pasted line breaks are
  // removed. The token buttons are disabled while the address is covered.
  return (
    <div className={styles.stack}>
      <Label title={t('Address')} sub={t('Starts with http:// or https://')}>
        {!isEmpty && <AddressTag address={address} />}
      </Label>
      <div
        className={cx(frame.frame, styles.box, problem && frame.invalid)}
        data-section="address"
        data-covered={isCovered || undefined}
      >
        <WhIcon name={isCovered ? 'eyeoff' : 'link'} />
        {/* Covered by its first letter, the box stays unseen for as long as it is typed in. */}
        {(!isCovered || hasFocus) && (
          <div className={styles.layers}>
            <div aria-hidden>{!isCovered && <MarkedTokens text={url} />}</div>
            <textarea
              ref={mountBox}
              rows={1}
              value={url}
              placeholder={SAMPLE_ADDRESS}
              spellCheck={false}
              aria-label={t('Address')}
              aria-invalid={Boolean(problem)}
              aria-describedby={problem ? problemId : undefined}
              onChange={({ target }) => onChange(target.value.replace(/[\r\n]/g, ''))}
              onKeyDown={(press) => press.key === 'Enter' && press.preventDefault()}
              onFocus={() => setHasFocus(true)}
              onBlur={() => setHasFocus(false)}
            />
          </div>
        )}
        {isCovered && (
          <>
            <span className={styles.cover}>{t("Address hidden while you're LIVE")}</span>
            <Button size="small" aria-describedby={problem ? problemId : undefined} onClick={show}>
              {t('Show')}
            </Button>
          </>
        )}
      </div>
      {problem && <Problem id={problemId}>{problem}</Problem>}
      {address.helper === 'discord' && (
        <Hint icon="warn" tone="warn">
          <Rich
            text={t(
              "**Discord can't read this message by itself.** Send it to Streamer.bot on this PC and let it post to Discord.",
            )}
          />
        </Hint>
      )}
      <fieldset
        className={cx(chips.chips, styles.inserts)}
        aria-label={t("Add the viewer's")}
        disabled={isCovered}
      >
        <span aria-hidden>{t("Add the viewer's")}</span>
        {TOKEN_NAMES.map((token) => (
          <button
            key={token}
            type="button"
            aria-pressed={used.has(token)}
            title={t(INSERTS[token].tooltip, {
              [token]: tokenText(token),
              platform: platformLabel(platform),
            })}
            // The box keeps its focus, and with it the caret.
            onMouseDown={(press) => press.preventDefault()}
            onClick={() => toggleToken(token)}
          >
            <WhIcon name={used.has(token) ? 'check' : 'plus'} />
            {t(INSERTS[token].label)}
          </button>
        ))}
      </fieldset>
      {tail.length > 0 && (
        <p className={styles.sample}>
          {t('{event} from {viewer} goes to', { event, viewer: SAMPLE_VIEWER.nickname })}
          <span className="ellipsis">
            <AddressRuns runs={tail} />
          </span>
        </p>
      )}
    </div>
  );
}

function AddressTag({ address: { helper, valid, tool, where } }: { address: AddressInfo }) {
  const t = useT();
  // Tested before validity, so a Discord address gets this tag whatever `valid` says.
  if (helper === 'discord') return <Tag tone="warn">{t('Discord link')}</Tag>;
  if (!valid) return <Tag tone="warn">{t('Not an address yet')}</Tag>;
  return (
    <Tag tone="ok" icon={where === 'online' ? 'globe' : 'check'}>
      {tool && `${tool} · `}
      {t(PLACE_WORDS[where])}
    </Tag>
  );
}
