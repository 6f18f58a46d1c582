import { accountForgotten } from '#launcher/data/sign-in.ts';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { describeAddress } from './address.ts';
import type { Target } from './preview.ts';

export interface WebhookTestOutcome {
  /** What was tested. The outcome says nothing about any other request. */
  target: Target;
  ok: boolean;
  /** Null when no answer came; `error` then says why. */
  status: number | null;
  statusText: string;
  error: string | null;
  /** The file name of the sound that played. */
  sound: string | null;
}

export interface OutcomeWords {
  label: TextKey;
  params?: { status: number };
}

const FAILURE_WORDS = [
  [/ERR_CONNECTION_REFUSED/i, textKey('Nothing answered')],
  [/ERR_NAME_NOT_RESOLVED|ERR_ADDRESS_UNREACHABLE/i, textKey('Address not found')],
  [/TIMED_OUT|TIMEOUT/i, textKey('No answer')],
  [/ERR_CERT/i, textKey('Certificate problem')],
  [/URL must be http|Invalid URL/i, textKey('Not a valid address')],
] as const;

function statusWords(status: number): TextKey {
  if (status === 404) return textKey('Address not found ({status})');
  if (status === 401 || status === 403) return textKey('Not allowed ({status})');
  if (status === 405) return textKey('Wrong way to send ({status})');
  if (status === 400 || status === 422) return textKey('Your tool said no ({status})');
  return status >= 500 ? textKey('Your tool had a problem ({status})') : textKey('Answered {status}');
}

export function outcomeWords({ ok, status, error }: WebhookTestOutcome): OutcomeWords {
  if (ok) return { label: textKey('Test worked') };
  if (status !== null) return { label: statusWords(status), params: { status } };
  const known = FAILURE_WORDS.find(([pattern]) => pattern.test(error ?? ''));
  return { label: known?.[1] ?? textKey("Couldn't reach it") };
}

/** An error's text may quote the address, so it is left out while addresses are hidden. */
export function outcomeDetail({ status, statusText, error }: WebhookTestOutcome, hidden: boolean): string {
  if (status !== null) return `${status} ${statusText}`.trim();
  return hidden ? '' : (error ?? '');
}

/** What to make of an error that says little. */
export function outcomeHint({ target, error }: WebhookTestOutcome): TextKey | null {
  // Many tools only take what is sent.
  if (/TIMEOUT/i.test(error ?? '')) return textKey('If your tool reacted, all is well');
  // Those at home often speak no https, or have a certificate of their own.
  const mayNeedHttp = /ERR_SSL|ERR_CERT/i.test(error ?? '') && describeAddress(target.url).where !== 'online';
  return mayNeedHttp ? textKey('Try http:// in place of https://') : null;
}

/** The outcome, if it is one of this request. */
export function outcomeFor(
  { url, method, trigger }: Target,
  outcome: WebhookTestOutcome | null | undefined,
): WebhookTestOutcome | null {
  if (!outcome) return null;
  const { target } = outcome;
  return target.url === url.trim() && target.method === method && target.trigger === trigger ? outcome : null;
}

/** Each webhook's latest outcome. It outlives the page, but not the sign-in. */
const outcomes = observable<ReadonlyMap<string, WebhookTestOutcome>>(new Map());
accountForgotten.on(() => outcomes.set(new Map()));

export function setTestOutcome(id: string, outcome: WebhookTestOutcome | null): void {
  const next = new Map(outcomes.get());
  if (outcome) next.set(id, outcome);
  else next.delete(id);
  outcomes.set(next);
}

export const useTestOutcomes = () => useObservable(outcomes);
