/**
 * Matches the marks within a line of Markdown. The first group is an escaped character, which stays. Within a word, "_" is
 * text, as in "f_n".
 */
export const inlineMarks = /\\([!-/:-@[-`{-~])|[*~`]|(?<![\p{L}\p{N}])_|_(?![\p{L}\p{N}])/gu
