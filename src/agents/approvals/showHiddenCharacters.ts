import { translations } from '../../texts/translations.ts'

/** Invisible characters, and those that look like spaces. Direction marks, for example, can make a command look reversed. */
const hidden = /[\p{Default_Ignorable_Code_Point}\p{Cf}\p{Cc}\p{Zs}\p{Zl}\p{Zp}\u2800]+/gu

const mostBreaks = 3

/**
 * Replaces invisible characters by their codes, except for line breaks, tabs and spaces. Long runs of line breaks, which
 * could push the end of a command out of view, are replaced by their number.
 */
export const showHiddenCharacters = (text: string) =>
  text.replace(hidden, (run) => {
    const [before = '', ...others] = run.split('\n')
    if (others.length <= mostBreaks) return showCodes(run)
    const count = translations.t('hidden-line-breaks', { count: others.length })
    return showCodes(before) + count + showCodes(others.at(-1) ?? '')
  })

const showCodes = (run: string) =>
  run.replace(
    /[^ \n\t]/gu,
    (character) => `[U+${character.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0')}]`,
  )
