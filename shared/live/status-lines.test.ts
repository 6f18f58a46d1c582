import { expect, test } from 'vitest';
import { fillParams } from '../text-key.ts';
import {
  connectionLostLine,
  LIVE_FAILURES,
  parseStatusLine,
  reconnectingLine,
  sessionRefusedLine,
} from './status-lines.ts';

test.each([
  LIVE_FAILURES.tiktokNotLive,
  reconnectingLine(3, 12),
  connectionLostLine(12),
  sessionRefusedLine('Too many: 3'),
])('the window finds the text of "%s"', (line) => {
  const found = parseStatusLine(line);
  expect(found && fillParams(found.key, found.params)).toBe(line);
});

test('a line of the service’s own has no text to look up', () => {
  expect(parseStatusLine('This stream is banned')).toBeNull();
});
