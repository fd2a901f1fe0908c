/** End a sentence or a part of one. In many scripts, no space follows them. */
export const sentenceMarks = [
  '…‥',
  // Chinese and Japanese
  '。，、；：！？．｡､',
  // Arabic, Persian and Urdu
  '،؛؟۔',
  // Hindi and its neighbours
  '।॥',
  // Greek, Armenian, Hebrew
  '\u037E։׃',
  // Burmese, Khmer, Thai, Tibetan
  '၊။។៕៖๚๛།༎',
  // Amharic
  '፡።፣፤፥፦፧፨',
].join('')

/** Single ones are missing, since "’" also stands in words. */
export const openingMarks = '（「『【《〈〔〖［｛｢“„«‹'
export const closingMarks = '）」』】》〉〕〗］｝｣”»›'

/** End an address. People write them right behind it, and browsers copy addresses without them. */
export const afterAddress = `—―${sentenceMarks}${openingMarks}${closingMarks}`
