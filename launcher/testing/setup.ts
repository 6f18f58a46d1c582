// `data/api.ts` reads the bridge once, at import, so the fake must stand before a test file's imports run.
if ('window' in globalThis) await import('./fake-bridge.ts');

export {};
