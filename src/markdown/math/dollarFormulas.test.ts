import { expect, test } from 'vitest'
import { dollarFormulas } from './dollarFormulas.ts'

test.each([
  ['其中\\(a^2\\)和 \\( b \\).', '其中$a^2$和 $b$.'],
  ['So\n\\[\nx = 1\n+ 2\n\\]\nis', 'So\n$$\nx = 1\n+ 2\n$$\n\nis'],
  ['1. a\n   \\[ \\frac{a}{b} \\]', '1. a\n   $$\n   \\frac{a}{b}\n   $$\n'],
  ['- So \\[ a = b \\], with \\(a\\)', '- So $$a = b$$, with $a$'],
  ['So \\[x_1\\] and \\[f(x)=2x\\] and \\[2x=4\\]', 'So $$x_1$$ and $$f(x)=2x$$ and $$2x=4$$'],
  // Its end has yet to arrive.
  ['\\[ \\frac{a}', '$$\n\\frac{a}\n$$\n'],
])('formulas of %j are written as in notes', (text, markdown) => {
  expect(dollarFormulas(text)).toBe(markdown)
})

test.each([
  '\\[1\\] Smith \\[ \\] Jones',
  '`\\(a\\)`',
  '[a](https://b.c/d_\\(e\\))',
  '\\\\(a\\\\)',
  'Dear \\[FIRST_NAME\\], use \\[--level=3\\]',
  '\\[TODO_1\\] is done in \\[2024_01\\] by \\[客户_名称\\], \\[姓名=x\\]',
  // Notes store a bracket at the start of a line so.
  '\\[x_1] is the first.\n\nThe second',
  '\\[0, 1) is half-open.\n\nSo is x_1 = 2.\n\nFourth',
])('no formula is in %j', (text) => {
  expect(dollarFormulas(text)).toBe(text)
})

test.each(['\\(', '\\[ ', '\\[a=\n'])(
  'a long text of only %j is read quickly',
  { timeout: 10_000 },
  (part) => {
    const text = `${part.repeat(100_000 / part.length)}$`
    expect(dollarFormulas(text)).toBe(text)
  },
)
