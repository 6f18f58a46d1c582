/*
 * Connects the window's bridge to the stage: each scare from onShow goes to the stage, which
 * reports its end through hideOverlay. Without a #holder element nothing is registered.
 */
import type { ScareBridge } from '#shared/app/scare-window.ts';
import { realClock } from '#shared/clock.ts';
import { loadPicture, renewPicture } from './scare-pictures.ts';
import { createScareStage } from './scare-stage.ts';

declare global {
  interface Window {
    __jumpscareIPC: ScareBridge;
  }
}

const holder = document.querySelector<HTMLElement>('#holder');
const bridge = window.__jumpscareIPC;

if (holder) {
  const { hideOverlay: onOver } = bridge;
  bridge.onShow(createScareStage({ holder, loadPicture, renewPicture, onOver, clock: realClock }));
}
