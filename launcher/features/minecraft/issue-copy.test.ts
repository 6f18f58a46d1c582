// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { issueCopy } from './issue-copy.ts';
import { maxRamGb } from './memory.ts';

test.each([
  { ramGb: 4, system: 32, fix: 'Use 6 GB & restart' },
  { ramGb: 5, system: 8, fix: 'Use 6 GB & restart' },
  { ramGb: 16, system: 64, fix: 'Restart server' },
  { ramGb: 8, system: 4, fix: 'Restart server' },
  { ramGb: 4, system: 8, exceedsPc: true, fix: 'Use 2 GB & restart' },
  { ramGb: 1, system: 8, exceedsPc: true, fix: 'Restart server' },
])('a server with $ramGb of $system GB is offered "$fix"', ({ ramGb, system, exceedsPc, fix }) => {
  const context = { gameName: 'Blockfolk', neededVersion: null, ramGb, maxRamGb: maxRamGb(system) };
  expect(issueCopy(t, { code: 'OUT_OF_MEMORY', message: '', detail: { exceedsPc } }, context).fix).toBe(fix);
});
