import { app } from 'electron';

/** What Chromium must know before Electron is ready. */
export function setSwitches(): void {
  const { commandLine, isPackaged } = app;
  const off = ['HardwareMediaKeyHandling', 'MediaSessionService', 'CalculateNativeWinOcclusion'];
  // A local service lies on the loopback address, and so do its pictures and sounds.
  if (!isPackaged) off.push('LocalNetworkAccessChecks');
  commandLine.appendSwitch('disable-features', off.join());
  commandLine.appendSwitch('disable-http2');
  commandLine.appendSwitch('force_high_performance_gpu');
  commandLine.appendSwitch('autoplay-policy', 'no-user-gesture-required');
  const debuggingPort = process.env.KVR_DEV_DEBUGGING_PORT;
  if (debuggingPort) commandLine.appendSwitch('remote-debugging-port', debuggingPort);
}
