// @vitest-environment happy-dom
import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { MarkdownDocument } from './document.tsx';

/** Without the line ends that only stand around blocks. */
const html = (text: string) =>
  render(<MarkdownDocument text={text} />).container.firstElementChild?.innerHTML.replace(
    /(?<=>)\n|\n(?=<)/g,
    '',
  );
/**
 * The attributes stand in the order in which they are rendered, because the tests compare HTML as
 * strings.
 */
const link = (url: string, text = url) => `<a href="${url}" target="_blank" rel="noreferrer">${text}</a>`;

// Each row has a source and its HTML; `%j` keeps the line ends of a source escaped in the test's
// name. Raw tags go but the text between them stays, a refused link leaves its text, and a picture
// leaves its description. The full stop after a bare address stays outside the link, while the
// brackets within `b_(c)` belong to it.
test.each([
  ['## A *calm* sea\n#### Waves', '<h4>A <em>calm</em> sea</h4><h5>Waves</h5>'],
  ['one\ntwo  \nthree\n\nfour', '<p>one\ntwo<br>three</p><p>four</p>'],
  [
    '- **a**\n  - b\n- c\n\n3. d\n4. e',
    '<ul><li><strong>a</strong><ul><li>b</li></ul></li><li>c</li></ul><ol start="3"><li>d</li><li>e</li></ol>',
  ],
  ['> a\n> b\n\n***', '<blockquote><p>a\nb</p></blockquote><hr>'],
  ['```\n**raw** <b>\n```\n`a * b`', '<pre><code>**raw** &lt;b&gt;</code></pre><p><code>a * b</code></p>'],
  [
    'A line\n| a | b |\n|---|---|\n| 1 | ~~2~~ |',
    '<p>A line</p><table><thead><tr><th>a</th><th>b</th></tr></thead><tbody><tr><td>1</td><td><del>2</del></td></tr></tbody></table>',
  ],
  ['***both*** *a **b** c*', '<p><em><strong>both</strong></em> <em>a <strong>b</strong> c</em></p>'],
  ['a snake__case__name, 2 * 3 * 4, \\*plain\\*', '<p>a snake__case__name, 2 * 3 * 4, *plain*</p>'],
  ['<script>alert(1)</script>\n\nso <b onclick="x">bold</b>', '<p>so bold</p>'],
  ['[x](javascript:alert(1)) [y](file:///etc) [z](/index.html) [w](irc://chat)', '<p>x y z w</p>'],
  ['![A gull](https://kelvori.example/gull.png)', '<p>A gull</p>'],
  [
    'See https://kelvori.example/a. Or [**here**](https://kelvori.example/b_(c))',
    `<p>See ${link('https://kelvori.example/a')}. Or ${link('https://kelvori.example/b_(c)', '<strong>here</strong>')}</p>`,
  ],
])('%j', (text, expected) => expect(html(text)).toBe(expected));

// A parser that calls itself for the rest of the text after each mark would be 8000 calls deep
// here.
test('thousands of marks don’t overflow the stack', () => {
  const { container } = render(<MarkdownDocument text={'`a` '.repeat(8000)} />);
  // The full count also shows that no mark was dropped on the way.
  expect(container.querySelectorAll('code')).toHaveLength(8000);
});
