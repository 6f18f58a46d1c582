if ('window' in globalThis) {
  // `data/api.ts` reads the bridge once, at import, so the fake must stand before a test file's imports run.
  await import('./fake-bridge.ts');
  // A busy machine can take longer than the default second to render.
  (await import('@testing-library/react')).configure({ asyncUtilTimeout: 10_000 });
}

export {};
