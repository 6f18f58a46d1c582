import type { ScareBridge } from '#shared/app/scare-window.ts';
import { MINUTE_MS, realClock } from '#shared/clock.ts';
import { createScareStage } from './scare-stage.ts';

declare global {
  interface Window {
    __jumpscareIPC: ScareBridge;
  }
}

const holder = document.querySelector<HTMLElement>('#holder');
const bridge = window.__jumpscareIPC;

async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image();
  picture.src = address;
  // Ready to be drawn, so that it doesn't build up line by line.
  await picture.decode();
  return picture;
}

async function readFile(address: string): Promise<Blob> {
  const answer = await fetch(address, { signal: AbortSignal.timeout(MINUTE_MS) });
  if (!answer.ok) throw new Error(`Status ${answer.status}`);
  return answer.blob();
}

/** The service may be away at the next gift. What can't be read isn't asked for again: each try may load megabytes. */
const copies = new Map<string, Promise<Blob>>();

function copyOf(address: string): Promise<Blob> {
  const copy = copies.get(address) ?? readFile(address);
  copies.set(address, copy);
  return copy;
}

async function renewPicture(address: string): Promise<HTMLImageElement> {
  // Pictures of one address share their animation, even from one page element to the next.
  const ownAddress = URL.createObjectURL(await copyOf(address));
  return loadPicture(ownAddress).finally(() => URL.revokeObjectURL(ownAddress));
}

if (holder) {
  const { hideOverlay: onOver } = bridge;
  bridge.onShow(createScareStage({ holder, loadPicture, renewPicture, onOver, clock: realClock }));
}
