import type { Page } from 'puppeteer-core';

/** Replaces the machine's audio outputs, by id and name, and tells the page as plugging one in would. */
export const setAudioOutputs = (page: Page, outputs: Record<string, string>): Promise<void> =>
  page.evaluate((entries) => {
    const devices = entries.map(([deviceId, label]) => ({ kind: 'audiooutput', deviceId, label }));
    Object.assign(navigator.mediaDevices, { enumerateDevices: async () => devices });
    navigator.mediaDevices.dispatchEvent(new Event('devicechange'));
  }, Object.entries(outputs));
