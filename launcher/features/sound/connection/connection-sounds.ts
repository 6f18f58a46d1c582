import { playOnConfiguredAudioOutput } from '../audio-output.ts';
import connectedUrl from './connected.wav';
import lostUrl from './connection-lost.wav';

const VOLUME = 0.5;

function play(url: string): void {
  const audio = new Audio(url);
  audio.volume = VOLUME;
  playOnConfiguredAudioOutput(audio).catch(() => {});
}

export const playConnectSound = (): void => play(connectedUrl);
export const playConnectionLostSound = (): void => play(lostUrl);
