import { expect, test } from 'vitest';
import page from '../index.html?raw';
import { CONTENT_POLICY } from './product-links.ts';

test('the page carries the content policy of these addresses', () => {
  const carried = /http-equiv="Content-Security-Policy"\s+content="([^"]*)"/.exec(page)?.[1];
  expect(carried?.replace(/\s+/g, ' ')).toBe(CONTENT_POLICY);
});
