import { Fragment, useState } from 'react';
import { useServiceUrl } from '#launcher/data/system.ts';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { testViewerPicture } from '#shared/rules/test-viewer.ts';
import { TEST_VIEWER, testPayload, WEBHOOK_DELIVERY_ID_HEADER } from '#shared/rules/webhook-payloads.ts';
import type { WebhookPayload } from '#shared/rules/webhook-request.ts';
import { textKey } from '#shared/text-key.ts';
import type { AddressRun, PreviewGift, Target } from './preview.ts';
import { addressRuns, requestOf, SAMPLE_VIEWER, samplePayload } from './preview.ts';
import styles from './request.module.css';
import { usedTokens } from './tokens.ts';

export type PreviewMode = 'live' | 'test';

const GIFT_ONLY = textKey('gifts only');
const NOTES = new Map(
  Object.entries({
    trigger: textKey('what happened'),
    test: textKey('marks a test'),
    sender: textKey('who did it'),
    giftId: textKey("the gift's id"),
    giftName: textKey('which gift'),
    giftCount: textKey('combo count so far'),
    timestamp: textKey('when'),
  }),
);

interface Props {
  target: Target;
  gift: PreviewGift | null;
  mode: PreviewMode;
  hidden?: boolean;
  footnote?: boolean;
}

/** A request exactly as the main process would send it. */
export function RequestPreview({ target, gift, mode, hidden = false, footnote = true }: Props) {
  const t = useT();
  const [now] = useState(Date.now);
  const serviceUrl = useServiceUrl();
  const isLive = mode === 'live';
  const viewer = isLive
    ? SAMPLE_VIEWER
    : { ...TEST_VIEWER, userPicture: serviceUrl && testViewerPicture(serviceUrl) };
  const payload = isLive ? samplePayload(target.trigger, gift, now) : testPayload(target.trigger, now);
  const request = hidden ? null : requestOf(target, payload, viewer);
  const runs = !hidden && target.url.trim() ? addressRuns(target, payload, viewer) : null;
  const header = <code>{WEBHOOK_DELIVERY_ID_HEADER}</code>;

  return (
    <div className={styles.request}>
      <div className={styles.line}>
        <b className={styles.method}>{target.method}</b>
        <p>
          {runs ? (
            <AddressRuns runs={runs} />
          ) : hidden ? (
            t("Address hidden while you're LIVE")
          ) : (
            t('Add an address')
          )}
          {usedTokens(target.url).has('nickname') && request?.url.includes('%20') && (
            <small>{rich(t('spaces become {code}'), { code: <b>%20</b> })}</small>
          )}
          {request?.headers.Authorization && (
            <small>
              <code>Authorization: Basic ••••••</code>
            </small>
          )}
        </p>
      </div>
      {target.method === 'POST' ? <JsonBody payload={payload} /> : <QueryBody payload={payload} />}
      {footnote && (
        <p className={styles.footnote}>
          <b>{t('For developers')}</b>{' '}
          {isLive
            ? rich(t('Busy or unreachable? We retry twice. Repeats carry the same {header} header.'), {
                header,
              })
            : t('A test is sent once, with no retries and no delivery id.')}
        </p>
      )}
    </div>
  );
}

/** Lets a line break after each step of an address. */
const breakable = (text: string) =>
  [...text.matchAll(/[^/?&]*[/?&]|[^/?&]+/g)].map(({ 0: step, index }) => (
    <Fragment key={index}>
      {step}
      <wbr />
    </Fragment>
  ));

export const AddressRuns = ({ runs }: { runs: readonly AddressRun[] }) => (
  <code className={styles.address}>
    {runs.map(({ kind, text }, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the runs of one address never change places.
      <span key={at} data-kind={kind}>
        {breakable(text)}
      </span>
    ))}
  </code>
);

function FieldNote({ name, value }: { name: string; value: WebhookPayload[string] }) {
  const t = useT();
  const note = value === null ? GIFT_ONLY : NOTES.get(name);
  return (
    note && (
      <small className="ellipsis" title={t(note)}>
        {t(note)}
      </small>
    )
  );
}

function JsonBody({ payload }: { payload: WebhookPayload }) {
  const fields = Object.entries(payload);
  return (
    <div className={styles.body}>
      <code>{'{'}</code>
      {fields.map(([name, value], at) => (
        <p key={name} className={styles.member}>
          <code>
            "{name}": <span data-type={typeof value}>{JSON.stringify(value)}</span>
            {at < fields.length - 1 && ','}
          </code>
          <FieldNote name={name} value={value} />
        </p>
      ))}
      <code>{'}'}</code>
    </div>
  );
}

function QueryBody({ payload }: { payload: WebhookPayload }) {
  const t = useT();
  return (
    <div className={styles.body}>
      <small>{t('No body: the details ride in the address.')}</small>
      {Object.entries(payload)
        .filter(([, value]) => value !== null)
        .map(([name, value]) => (
          <p key={name}>
            <code>
              {name}=<span data-type={typeof value}>{String(value)}</span>
            </code>
            <FieldNote name={name} value={value} />
          </p>
        ))}
    </div>
  );
}

export function ModeSwitch({ mode, onChange }: { mode: PreviewMode; onChange: (mode: PreviewMode) => void }) {
  const t = useT();
  return (
    <Segmented<PreviewMode>
      label={t('What your tool gets')}
      size="small"
      value={mode}
      onChange={onChange}
      options={[
        { value: 'live', label: t('On LIVE') },
        { value: 'test', label: t('On Test') },
      ]}
    />
  );
}
