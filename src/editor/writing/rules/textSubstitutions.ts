import type { TextSubstitutionPattern } from 'platejs'

const digits = [...'0123456789']

const fractions: [typed: string, fraction: string][] = [
  ['1/2', '½'],
  ['1/3', '⅓'],
  ['1/4', '¼'],
  ['1/5', '⅕'],
  ['1/6', '⅙'],
  ['1/7', '⅐'],
  ['1/8', '⅛'],
  ['1/9', '⅑'],
  ['1/10', '⅒'],
  ['2/3', '⅔'],
  ['2/5', '⅖'],
  ['3/4', '¾'],
  ['3/5', '⅗'],
  ['3/8', '⅜'],
  ['4/5', '⅘'],
  ['5/6', '⅚'],
  ['5/8', '⅝'],
  ['7/8', '⅞'],
]

/** Typed texts with their replacements. The first match applies, within a group and between groups: longer texts come first. */
const groups: [typed: string | string[], replacement: string | [string, string]][][] = [
  [
    [['(tm)', '(TM)'], '™'],
    [['(r)', '(R)'], '®'],
    [['(c)', '(C)'], '©'],
  ],
  [
    ['&trade;', '™'],
    ['&reg;', '®'],
    ['&copy;', '©'],
    ['&sect;', '§'],
  ],
  [
    ['->', '→'],
    ['<-', '←'],
    ['=>', '⇒'],
    [['<==', '≤=', '<='], '⇐'],
  ],
  [
    ['!>=', '≱'],
    ['!<=', '≰'],
    ['!>', '≯'],
    ['!<', '≮'],
    ['>=', '≥'],
    ['<=', '≤'],
  ],
  [
    [['!==', '≠='], '≢'],
    ['!~=', '≉'],
    ['!=', '≠'],
    ['==', '≡'],
    ['~=', '≈'],
  ],
  fractions,
  [
    ['+-', '±'],
    [['%%%', '‰%'], '‱'],
    ['%%', '‰'],
  ],
  [
    ['>>', '»'],
    ['<<', '«'],
  ],
  [
    ['"', ['“', '”']],
    ["'", ['‘', '’']],
  ],
  digits.map((digit, index) => [`~${digit}`, '₀₁₂₃₄₅₆₇₈₉'[index] ?? '']),
  [
    ['~+', '₊'],
    ['~-', '₋'],
  ],
  digits.map((digit, index) => [`^${digit}`, '⁰¹²³⁴⁵⁶⁷⁸⁹'[index] ?? '']),
  [
    ['^o', '°'],
    ['^+', '⁺'],
    ['^-', '⁻'],
  ],
]

export const textSubstitutions: TextSubstitutionPattern[][] = groups.map((group) =>
  group.map(([match, format]) => ({ match, format })),
)

const longer = /[\d/][.,]?\d$|\d\/$|[!<=>-][<=>]$|<-$|(?<!^--)--$|!~$|[<^~][+-]\d$/

/**
 * Whether the last character of a text belongs to a longer number, date or arrow. No part of these is replaced: neither "1/2" in
 * "1/2028", nor "->" in "-->". A line of three hyphens is whole: it has become a rule.
 */
export const isPartOfLonger = (text: string) => longer.test(text)
