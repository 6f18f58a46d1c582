// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { MarkdownDocument } from './document.tsx';

const html = (text: string) =>
  render(<MarkdownDocument text={text} />).container.firstElementChild?.innerHTML.replaceAll(
    ' class="undefined"',
    '',
  );

test.each([
  ['## A *calm* sea', '<h4>A <em>calm</em> sea</h4>'],
  ['one\ntwo  \nthree\n\nfour', '<p>one\ntwo<br>three</p><p>four</p>'],
  [
    '- **a**\n  - b\n- c\n\n3. d\n4. e',
    '<ul><li><strong>a</strong><ul><li>b</li></ul></li><li>c</li></ul><ol start="3"><li>d</li><li>e</li></ol>',
  ],
  ['> a\n> b\n\n***', '<blockquote><p>a\nb</p></blockquote><hr>'],
  ['```\n**raw** <b>\n```\n`a * b`', '<pre><code>**raw** &lt;b&gt;</code></pre><p><code>a * b</code></p>'],
  [
    '| a | b |\n|---|:-:|\n| 1 | ~~2~~ |',
    '<table><thead><tr><th>a</th><th>b</th></tr></thead><tbody><tr><td>1</td><td><del>2</del></td></tr></tbody></table>',
  ],
  ['a snake_case_name, 2 * 3 * 4, \\*plain\\*', '<p>a snake_case_name, 2 * 3 * 4, *plain*</p>'],
  ['<script>alert(1)</script> <b onclick="x">bold</b>', '<p>alert(1) bold</p>'],
  ['[x](javascript:alert(1)) [y](file:///etc)', '<p>x) y</p>'],
  [
    'See https://kelvori.example/a. Or [**here**](https://kelvori.example/b)',
    '<p>See <a href="https://kelvori.example/a" target="_blank" rel="noreferrer">https://kelvori.example/a</a>. ' +
      'Or <a href="https://kelvori.example/b" target="_blank" rel="noreferrer"><strong>here</strong></a></p>',
  ],
])('%j', (text, expected) => expect(html(text)).toBe(expected));
