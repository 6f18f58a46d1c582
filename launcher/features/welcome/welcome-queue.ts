import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

/** Sheets that open by themselves after sign-in, in the order in which they take turns. */
const WELCOME_ORDER = ['account', 'country', 'gifts', 'whatsnew'] as const;
export type WelcomeStep = (typeof WELCOME_ORDER)[number];

export const WELCOME_STEP_NAMES: Record<WelcomeStep, TextKey> = {
  account: textKey('Your username'),
  country: textKey('Your country'),
  gifts: textKey('Gift changes'),
  whatsnew: textKey("What's new"),
};

/** What a sheet is told of its place in the row. */
export interface WelcomeStepView {
  /** It is this sheet's turn. */
  active: boolean;
  kind: WelcomeStep | null;
  /** Counted from 1; 0 while others are in front. */
  position: number;
  total: number;
  next: WelcomeStep | null;
  finish: (kind: WelcomeStep) => void;
}

interface Registrant {
  id: string;
  /** What is left of its steps. */
  kinds: readonly WelcomeStep[];
  seq: number;
}

export interface WelcomeQueueState {
  registrants: readonly Registrant[];
  /** Since the row was last empty. */
  done: readonly WelcomeStep[];
  shownId: string | null;
}

export const EMPTY: WelcomeQueueState = { registrants: [], done: [], shownId: null };

const rank = (kind: WelcomeStep): number => WELCOME_ORDER.indexOf(kind);

const pendingSteps = ({ registrants }: WelcomeQueueState) =>
  registrants
    .flatMap(({ id, kinds, seq }) => kinds.map((kind) => ({ id, kind, seq })))
    .sort((a, b) => rank(a.kind) - rank(b.kind) || a.seq - b.seq);

/** The sheet on screen stays there until it has no step left. */
function frontId(state: WelcomeQueueState): string | null {
  const isShown = state.registrants.some(({ id, kinds }) => id === state.shownId && kinds.length > 0);
  return isShown ? state.shownId : (pendingSteps(state)[0]?.id ?? null);
}

function settle({ registrants, done, shownId }: WelcomeQueueState): WelcomeQueueState {
  const left = registrants.filter(({ kinds }) => kinds.length > 0);
  if (!left.length) return EMPTY;
  return { registrants: left, done, shownId: left.some(({ id }) => id === shownId) ? shownId : null };
}

/** Also takes the place of what the same sheet had registered before. */
export const register = (
  state: WelcomeQueueState,
  id: string,
  kinds: readonly WelcomeStep[],
  seq: number,
): WelcomeQueueState =>
  settle({
    ...state,
    registrants: [...state.registrants.filter((other) => other.id !== id), { id, kinds, seq }],
  });

export const complete = (state: WelcomeQueueState, id: string, kind: WelcomeStep): WelcomeQueueState =>
  state.registrants.some((one) => one.id === id && one.kinds.includes(kind))
    ? settle({
        ...state,
        registrants: state.registrants.map((one) =>
          one.id === id ? { ...one, kinds: one.kinds.filter((other) => other !== kind) } : one,
        ),
        done: [...state.done, kind],
      })
    : state;

/** A sheet that is closed while it shows counts as finished. */
export function unregister(state: WelcomeQueueState, id: string): WelcomeQueueState {
  const leaving = state.registrants.find((one) => one.id === id);
  if (!leaving) return state;
  const [current] = frontId(state) === id ? leaving.kinds : [];
  return settle({
    ...state,
    registrants: state.registrants.filter((one) => one.id !== id),
    done: current ? [...state.done, current] : state.done,
  });
}

export const markShown = (state: WelcomeQueueState, id: string): WelcomeQueueState =>
  state.shownId === id ? state : settle({ ...state, shownId: id });

export function viewFor(state: WelcomeQueueState, id: string): Omit<WelcomeStepView, 'finish'> {
  const kind = state.registrants.find((one) => one.id === id)?.kinds[0] ?? null;
  const pending = pendingSteps(state);
  const total = state.done.length + pending.length;
  if (!kind || frontId(state) !== id) return { active: false, kind, position: 0, total, next: null };
  const next = pending.find((step) => step.id !== id || step.kind !== kind)?.kind ?? null;
  return { active: true, kind, position: state.done.length + 1, total, next };
}
