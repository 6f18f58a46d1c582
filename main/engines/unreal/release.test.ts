/*
 * Checks which asset pickAsset chooses from a release's names, per variant. Row two has no plain
 * versioned name, so the second pattern decides; row three matches neither and falls back to the
 * first .zip, leaving out the tar.gz.
 */
import { expect, test } from 'vitest';
import { pickAsset } from './release.ts';

test.each([
  ['stock', ['zDEV-UE4SS_v3.0.1.zip', 'UE4SS_v3.0.1.zip.sig', 'ue4ss_V3.0.1.ZIP'], 'ue4ss_V3.0.1.ZIP'],
  ['stock', ['UE4SS_Xinput_v2.zip', 'UE4SS_dev.zip', 'UE4SS_Standard_v2.zip'], 'UE4SS_Standard_v2.zip'],
  ['stock', ['source.tar.gz', 'zDEV.zip', 'UE4SS_xinput.zip'], 'zDEV.zip'],
  ['brevald-palworld', ['UE4SS_v3.0.1.zip', 'UE4SS-Palworld.zip'], 'UE4SS-Palworld.zip'],
  ['brevald-palworld', ['UE4SS_v3.0.1.zip', 'b.zip'], 'UE4SS_v3.0.1.zip'],
  ['stock', ['notes.txt'], undefined],
] as const)('the build for %s among %j', (variant, names, expected) => {
  expect(
    pickAsset(
      variant,
      names.map((name) => ({ name })),
    )?.name,
  ).toBe(expected);
});
