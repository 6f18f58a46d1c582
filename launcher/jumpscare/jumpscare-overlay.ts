import type { ScareBridge } from '#shared/app/scare-window.ts';
import { realClock } from '#shared/clock.ts';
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

if (holder) {
  bridge.onShow(createScareStage({ holder, loadPicture, onOver: bridge.hideOverlay, clock: realClock }));
}
