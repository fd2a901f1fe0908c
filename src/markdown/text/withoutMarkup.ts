import { decodeReferences } from './decodeReferences.ts'

const signs = /[!-/:-@[-`{-~]/g
const verbatim = /`([^`\n]*)`|\\([!-/:-@[-`{-~])/g

/** The start of the private use area, where signs that are no markup are kept. */
const hidden = 0xe000

const hideSign = (sign: string) => String.fromCharCode(hidden + sign.charCodeAt(0))

const hide = (_: string, code?: string, sign?: string) =>
  sign ? hideSign(sign) : code ? code.replace(signs, hideSign) : ''

const show = (text: string) =>
  text.replace(/[\uE021-\uE07E]/g, (sign) => String.fromCharCode(sign.charCodeAt(0) - hidden))

/**
 * Applies a function that removes markup, such as asterisks, and keeps it away from code and from escaped signs: "2 \* 3"
 * is no emphasis.
 */
export const withoutMarkup = (markdown: string, remove: (text: string) => string): string =>
  show(decodeReferences(remove(markdown.replace(verbatim, hide)))).replaceAll('\u200B', '')
