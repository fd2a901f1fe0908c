/** What has no shape, or looks like a usual space: marks of direction can turn a command around before the eye. */
const hidden = /[\p{Default_Ignorable_Code_Point}\p{Cf}\p{Cc}\p{Zs}\p{Zl}\p{Zp}\u2800]/gu

/** Shows invisible characters as their codes, except for line breaks, tabs and spaces. */
export const showHiddenCharacters = (text: string) =>
  text.replace(hidden, (character) =>
    [' ', '\n', '\t'].includes(character)
      ? character
      : `[U+${character.codePointAt(0)?.toString(16).toUpperCase().padStart(4, '0')}]`,
  )
