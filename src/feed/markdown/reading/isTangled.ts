/** An empty line, or the next item of a list: no sign before it belongs to one behind it. */
const textEnd = /\n(?=[ \t>]*(?:\n|[-+*][ \t]|\d{1,9}[.)][ \t]))/
const deepNesting = /^(?:[ \t]*(?:>|[-+*][ \t]|\d{1,9}[.)][ \t])){40}/m
const signs = /[*_~[\]]/g
const mostSigns = 4000

/**
 * Whether it would take minutes to tell what belongs together in a note. Each sign of a text is held against all before
 * it: nobody writes thousands of them, but whoever wants to stop other people's pages does.
 */
export const isTangled = (markdown: string): boolean =>
  deepNesting.test(markdown) ||
  (markdown.length > mostSigns &&
    markdown.split(textEnd).some((text) => (text.match(signs)?.length ?? 0) > mostSigns))
