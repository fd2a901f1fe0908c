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

/** Typed texts with their replacements. The first match applies, within a group and between groups. */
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
  // Of these, the rules below would change one piece: "<->" would become "←>", and "x<-3" lose its sign.
  [
    ['-->', '-->'],
    ['←-', '<--'],
    ['←>', '<->'],
    [['⇐>', '≤>'], '<=>'],
    [['≡>', '==>'], '==>'],
    [['≡=', '==='], '==='],
    ...digits.map((digit): [string, string] => [`←${digit}`, `<-${digit}`]),
  ],
  [
    ['->', '→'],
    ['<-', '←'],
    ['=>', '⇒'],
    [['<=', '≤='], '⇐'],
  ],
  [
    ['!>', '≯'],
    ['!<', '≮'],
    ['>=', '≥'],
    ['<=', '≤'],
    ['!>=', '≱'],
    ['!<=', '≰'],
  ],
  [
    ['!=', '≠'],
    ['==', '≡'],
    [['!==', '≠='], '≢'],
    ['~=', '≈'],
    ['!~=', '≉'],
  ],
  fractions,
  // Behind a fraction, a slash shows that it was the start of a date.
  fractions.map(([typed, fraction]) => [`${fraction}/`, `${typed}/`]),
  [
    ['+-', '±'],
    ['%%', '‰'],
    [['%%%', '‰%'], '‱'],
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
