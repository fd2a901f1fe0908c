/** An empty line, or the next item of a list: no sign before it belongs to one behind it. */
const textEnd = /\n(?=[ \t>]*(?:\n|[-+*][ \t]|\d{1,9}[.)][ \t]))/
const deepNesting = /^(?:[ \t]*(?:>|[-+*][ \t]|\d{1,9}[.)][ \t])){40}/m
const signs = /[*_~[\]]/g
const mostSigns = 4000
/** Each looks for its heading in all that stands above it. */
const underlines = /^[ \t>]*(?:=+|-+)[ \t]*$/gm
const mostUnderlines = 2000

const count = (text: string, sign: RegExp) => text.match(sign)?.length ?? 0

/**
 * Whether it would take minutes to tell what belongs together in a note. Each sign of a text is held against all before
 * it: nobody writes thousands of them, but whoever wants to stop other people's pages does.
 */
export const isTangled = (markdown: string): boolean =>
  deepNesting.test(markdown) ||
  (markdown.length > mostSigns &&
    (count(markdown, underlines) > mostUnderlines ||
      markdown.split(textEnd).some((text) => count(text, signs) > mostSigns)))
