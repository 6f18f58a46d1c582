import { expect, test } from 'vitest';
import { extractJsonObjects, newAnswerScan } from './answer-objects.ts';

test('objects arrive whole, wherever the body is cut', () => {
  const objects = [{ a: 'a } brace, a \\" quote and {' }, { b: { c: [{}, '\\'] } }, {}];
  const body = `[${objects.map((object) => JSON.stringify(object)).join('\n,\r\n')}]`;
  for (let size = 1; size <= body.length; size++) {
    const scan = newAnswerScan();
    const found: unknown[] = [];
    for (let at = 0; at < body.length; at += size) {
      found.push(...extractJsonObjects(scan, body.slice(at, at + size)));
    }
    expect(found, `pieces of ${size}`).toEqual(objects);
  }
});
