/*
 * Types for what passes between the wheel and its interface: the state reported, the commands
 * taken and the outcome of a test.
 */
import type { MuteWheelAction } from './config.ts';
import type { MuteWheelSpin } from './frame.ts';

/** How the wheel stands, for the interface. */
export type MuteWheelDesktopState = {
  live: boolean;
  status: 'unavailable' | 'disabled' | 'off' | 'spinning' | 'idle';
  muteRemainingMs: number;
  muteTotalMs: number;
  spinning: MuteWheelSpin['action'] | null;
  queued: number;
  at: number;
};

/**
 * Only a spin has to say which wheel it means.
 */
export type MuteWheelControlInput =
  { op: 'spin'; action: MuteWheelAction } | { op: 'unmute' | 'clear-queue' };

export type MuteWheelTestStatus = 'sent' | 'live' | 'unavailable' | 'disabled';
