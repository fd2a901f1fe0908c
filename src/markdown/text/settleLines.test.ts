import { expect, test } from 'vitest'
import { settleLines } from './settleLines.ts'

test.each([
  ['هاتف 011-234-5678 أو 5', 'هاتف <bdi dir="ltr">011-234-5678</bdi> أو 5'],
  ['هاتف +966 11 234 5678.', 'هاتف <bdi dir="ltr">+966 11 234 5678</bdi>.'],
  ['هاتف (011) 234-5678', 'هاتف <bdi dir="ltr">(011) 234-5678</bdi>'],
  ['(هاتف 011-234-5678)', '(هاتف <bdi dir="ltr">011-234-5678</bdi>)'],
  ['من 10-12 إلى 2026-01-03', 'من 10-12 إلى 2026-01-03'],
  ['موعد 05/01/2027 18:30', 'موعد 05/01/2027 18:30'],
  ['من 01/02/2027-05/02/2027', 'من 01/02/2027-05/02/2027'],
  [
    'موقع <a href="https://a.example/b/">https://a.example/b/</a>',
    'موقع <a href="https://a.example/b/"><bdi dir="ltr">https://a.example/b/</bdi></a>',
  ],
  ['موقع <a href="https://a.example/">اسم</a>', 'موقع <a href="https://a.example/">اسم</a>'],
  ['رمز <code>0112345678</code>', 'رمز <code>0112345678</code>'],
])('%s', (html, settled) => {
  const block = document.createElement('p')
  block.innerHTML = html
  settleLines(block)
  expect(block.innerHTML).toBe(settled)
})
