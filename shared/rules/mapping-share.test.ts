import { expect, test } from 'vitest';
import { formatCodeInput } from './mapping-share.ts';

test.each([
  ['abcd efgh', 'ABCD-EFGH'],
  ['abcde', 'ABCD-E'],
  ['Code: TAVH-2345', 'TAVH-2345'],
  ['My setup for you, use tavh-2345!', 'TAVH-2345'],
  ['コード：ｔａｖｈ－２３４５です', 'TAVH-2345'],
  ['ABXCD-EFGH', 'ABXC-DEFG'],
])('%s becomes %s', (text, code) => expect(formatCodeInput(text)).toBe(code));
