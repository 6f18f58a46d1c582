import { observable, useObservable } from '#launcher/kit/observable.ts';

interface BridgeState {
  /** How many views ask to hide the floating button. */
  fabHidden: number;
  /** Grows with every wish to open the sheet from elsewhere. */
  openSeq: number;
  sheetOpen: boolean;
}

const state = observable<BridgeState>({ fabHidden: 0, openSeq: 0, sheetOpen: false });
const change = (part: Partial<BridgeState>) => state.set({ ...state.get(), ...part });
let messageTeam: (() => void) | null = null;

/** How the floating button, the bug sheet and the support page work together. */
export const bugReportBridge = {
  subscribe: state.subscribe,
  snapshot: state.get,

  /** Returns the undo, which works once. */
  hideFab(): () => void {
    let isHiding = true;
    change({ fabHidden: state.get().fabHidden + 1 });
    return () => {
      if (isHiding) change({ fabHidden: state.get().fabHidden - 1 });
      isHiding = false;
    };
  },

  open: () => change({ openSeq: state.get().openSeq + 1 }),

  setSheetOpen(sheetOpen: boolean): void {
    if (sheetOpen !== state.get().sheetOpen) change({ sheetOpen });
  },

  /** How the support page opens its form for a new ticket. The undo leaves a later handler alone. */
  setMessageTeam(handler: () => void): () => void {
    messageTeam = handler;
    return () => {
      if (messageTeam === handler) messageTeam = null;
    };
  },
  hasMessageTeam: () => messageTeam !== null,

  /** Returns whether the support page is there to take it. */
  messageTeam(): boolean {
    const handler = messageTeam;
    handler?.();
    return handler !== null;
  },
};

export const useBugReportBridge = (): BridgeState => useObservable(state);
