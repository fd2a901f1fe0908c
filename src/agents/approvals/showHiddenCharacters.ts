import { translations } from '../../texts/translations.ts'

/** What has no shape, or looks like a usual space: marks of direction can turn a command around before the eye. */
const hidden = /[\p{Default_Ignorable_Code_Point}\p{Cf}\p{Cc}\p{Zs}\p{Zl}\p{Zp}\u2800]+/gu

const mostBreaks = 3

/**
 * Shows invisible characters as their codes, except for line breaks, tabs and spaces. Blank lines are counted where there
 * are many, or they would push the end of a command out of sight.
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
