import { expect, test } from 'vitest'
import { mathPlugins } from '../math/mathPlugins.ts'
import { markdownToHtml } from './markdownToHtml.ts'

test('definitions do not leak into the next note', () => {
  expect(markdownToHtml('[^a] [b]\n\n[^a]: c\n\n[b]: /d')).toContain('href="/d"')
  expect(markdownToHtml('[^a] [b]')).toBe('<p>[^a] [b]</p>')
})

test('unclosed elements do not leak into the next note', () => {
  markdownToHtml('<callout>\nx</callout>')
  expect(markdownToHtml('a\n\n    - [ ] b')).toContain('<pre><code>- [ ] b')
})

test.each([
  ['14. January\n18. February\n3. March', '14 | 18 | 3'],
  ['1. a\n1. b\n1. c', '1'],
  ['5. a\n\n   b\n6. c\n\n7. d', '5'],
  ['1. a\n   - b\n   - c\n2. d\n4. e', '1 | 4'],
])('numbers are shown as they are written: %j', (markdown, starts) => {
  const lists = markdownToHtml(markdown).matchAll(/<ol(?: start="(\d+)")?>/g)
  expect(Array.from(lists, ([, start = '1']) => start).join(' | ')).toBe(starts)
})

test.each([
  ['9:00~10:00, 11:00~12:00 ~~old~~', '9:00~10:00, 11:00~12:00 <del>old</del>'],
  [
    '**注意：**请先**「备份」**再***（一）***',
    '<strong>注意：</strong>请先<strong>「备份」</strong>再<em><strong>（一）</strong></em>',
  ],
  ['茶*、米*，姓名：*必填，电话：*必填', '茶*、米*，姓名：*必填，电话：*必填'],
  ['**주의(필독)**입니다 ** 아니다 **', '<strong>주의(필독)</strong>입니다 ** 아니다 **'],
  ['a**"b"**c', 'a**&quot;b&quot;**c'],
])('without blanks between words, marks mean what people see: %j', (markdown, html) => {
  expect(markdownToHtml(markdown)).toBe(`<p>${html}</p>`)
})

test('formulas stay, whatever is behind them', () => {
  const formulas = '5 $\\mu$F, $H_2$O, $CO_2$e, $x$2, $E=mc^2 $, 10$\\,$km, $p-$value, $L^2-$Norm.'
  expect(markdownToHtml(formulas, mathPlugins)).not.toContain('$')
})

test.each([
  'Camp $45 and bus $12',
  '$45-$50 and $totalPrice-$discount',
  '$5 or 6 $.',
  'PATH=$HOME/bin:$PATH',
  '=SUM($B$2:$B$9)+$A1*$C$1-$B$2-$C$2',
  '$a = 5;\n$b = $a+$c;\necho $b',
])('no formula is in %j', (text) => {
  expect(markdownToHtml(text, mathPlugins)).toBe(`<p>${text}</p>`)
})

test.each([
  ['- a\n  ```\n  b\n  c\n  ```', 'b\nc\n'],
  ['- a\n  $$\n  b\n  c\n  $$', 'b\nc'],
  ['- a\n  <pre>\n  b\n  c\n  </pre>', 'b\nc\n'],
])('lines under the text of an item stay apart: %j', (markdown, lines) => {
  expect(markdownToHtml(markdown, mathPlugins)).toContain(lines)
})

test.each([
  [
    '见 https://a.b/c，**重要**。',
    '<p>见 <a href="https://a.b/c">https://a.b/c</a>，<strong>重要</strong>。</p>',
  ],
  ['https://a.b，**重要**', '<p><a href="https://a.b">https://a.b</a>，<strong>重要</strong></p>'],
  ['（https://a.b）和www.c.d。', '<p>（<a href="https://a.b">https://a.b</a>）和www.c.d。</p>'],
  [
    'https://a.b/c। https://a.b/d… 〈https://a.b/e〉 ‘https://a.b/l’été’',
    '<p><a href="https://a.b/c">https://a.b/c</a>। <a href="https://a.b/d">https://a.b/d</a>… ' +
      '〈<a href="https://a.b/e">https://a.b/e</a>〉 ‘<a href="https://a.b/l%E2%80%99%C3%A9t%C3%A9">https://a.b/l’été</a>’</p>',
  ],
  ['www.a.b。然后', '<p><a href="http://www.a.b">www.a.b</a>。然后</p>'],
  [
    'https://a.b，https://c.d/e？f',
    '<p><a href="https://a.b">https://a.b</a>，<a href="https://c.d/e">https://c.d/e</a>？f</p>',
  ],
  ['انظر https://a.b/c، ثم', '<p>انظر <a href="https://a.b/c">https://a.b/c</a>، ثم</p>'],
  [
    'https://a.b/?u=http://c.d/é，x',
    '<p><a href="https://a.b/?u=http://c.d/%C3%A9">https://a.b/?u=http://c.d/é</a>，x</p>',
  ],
  ['[x](https://a.b/你，好)', '<p><a href="https://a.b/%E4%BD%A0%EF%BC%8C%E5%A5%BD">x</a></p>'],
  [
    '(https://a.b/c)，(https://a.b/c_(d)). x',
    '<p>(<a href="https://a.b/c">https://a.b/c</a>)，(<a href="https://a.b/c_(d)">https://a.b/c_(d)</a>). x</p>',
  ],
])('a bare address ends at the marks of its sentence: %s', (markdown, html) => {
  expect(markdownToHtml(markdown)).toBe(html)
})

test('a megabyte of addresses without spaces is read in a moment', { timeout: 30_000 }, () => {
  expect(markdownToHtml('https://a.b，'.repeat(80_000)).length).toBeGreaterThan(1_000_000)
})
