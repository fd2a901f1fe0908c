/** The accents of letters in formulas: their names in TeX, the signs that the typesetter has for them, and those of Word. */
export const wordAccents: [name: string, typeset: string, ofWord: string][] = [
  ['hat', '^', '\u0302'],
  ['tilde', '~', '\u0303'],
  ['acute', 'ˊ', '\u0301'],
  ['grave', 'ˋ', '\u0300'],
  ['check', 'ˇ', '\u030C'],
  ['breve', '˘', '\u0306'],
  ['bar', 'ˉ', '\u0304'],
  ['overline', '‾', '\u0305'],
  ['dot', '˙', '\u0307'],
  ['ddot', '¨', '\u0308'],
  ['vec', '\u20D7', '\u20D7'],
  ['overrightarrow', '→', '\u20D7'],
]
