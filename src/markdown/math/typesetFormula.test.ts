import { expect, test } from 'vitest'
import { typesetFormula } from './typesetFormula.ts'

const tex = String.raw
const isRefused = (formula: string) => /^$|katex-error/.test(typesetFormula(formula, true))
const nested = (levels: number, start: string, end = '}') => `${start.repeat(levels)}x${end.repeat(levels)}`

test.each([
  ['a long macro, used often', tex`\def\a{${'x+'.repeat(50)}}${tex`\a`.repeat(100)}`],
  ['the same by another name', tex`\newcommand\a{${'x+'.repeat(50)}}\let\b\a${tex`\b`.repeat(100)}`],
  ['an argument that doubles', tex`\def\a#1{\a{#1#1}}\a x`],
  ['a million columns', tex`\begin{alignedat}{1000000}a\end{alignedat}`],
  ['the same in disguise', tex`\def\a{at}\begin{aligned\a}{1000000}a\end{alignedat}`],
  ['a digit redefined as several', tex`\def1{999}\begin{alignedat}{11}a\end{alignedat}`],
  ['a very long formula', 'x+'.repeat(10_000)],
  ['fractions in fractions', nested(150, tex`\frac{1}{`)],
  [
    'the same by a macro',
    tex`\def\a#1{${nested(5, tex`\frac{1}{`).replace('x', '#1')}}${nested(10, tex`\a{`)}`,
  ],
  ['tables in tables', nested(100, tex`\begin{matrix}`, tex`\end{matrix}`)],
  ['groups in groups', nested(3000, '{')],
])('a formula that would block the page stays as source: %s', (_, formula) => {
  expect(isRefused(formula)).toBe(true)
})

test.each([
  tex`\newcommand{\K}{\mathbb{K}} \K^n \to \K^m \times \K, \quad \f\hat x`,
  tex`\newcommand{\pd}[2]{\frac{\partial #1}{\partial #2}} ${tex`\pd{u}{x} + `.repeat(20)} 0`,
  tex`\def\sq#1{#1 \cdot #1} \sq a + \sq b = \sq c`,
  tex`\def\arraystretch{1.5} \begin{array}{c|c} a & \begin {pmatrix} b \end{pmatrix} \end{array}`,
  nested(20, tex`1 + \cfrac{1}{`),
  tex`\begin{alignat*}{2} a &= b & c &= \Set{ x | \begin{matrix} d \end{matrix} } \end{alignat*}`,
])('%s is typeset', (formula) => {
  expect(isRefused(formula)).toBe(false)
})

test.each([
  tex`\href{https://a.b}{c}`,
  tex`x^{\href{https://a.b}{c}}`,
  tex`\textcolor{red}{\href{https://a.b}{c}}`,
])('the link in %s opens in a new tab', (formula) => {
  const page = document.createElement('p')
  page.innerHTML = typesetFormula(formula, false)
  expect(page.querySelector('a')).toMatchObject({
    href: 'https://a.b/',
    target: '_blank',
    rel: 'noopener noreferrer',
  })
})
