import katex from 'katex'

interface Token {
  text: string
}

/** KaTeX's representation of a macro that a formula has defined. */
interface Definition {
  tokens: Token[]
}

/** KaTeX's macro expander, with the tokens that are not parsed yet. */
interface Expander {
  popToken(): Token
  pushTokens(lastFirst: Token[]): void
}

/** Characters of a formula after macro expansion. Each becomes about a hundred characters of HTML. */
const maxSize = 10_000
const maxGrowth = 20

function refuse(reason: string): never {
  throw new katex.ParseError(reason)
}

const isDefinition = (macro: unknown): macro is Definition =>
  typeof macro === 'object' && macro !== null && 'tokens' in macro

/** How often a macro repeats an argument, which may be all the rest of the formula. */
function countCopies({ tokens }: Definition): number {
  // The tokens are in reverse order.
  const uses = tokens.filter((_, index) => tokens[index + 1]?.text === '#')
  return Math.max(1, ...Array.from(Map.groupBy(uses, ({ text }) => text).values(), ({ length }) => length))
}

const plainEnvironment = /^\{(?:align(?:ed)?at\*?\}\{\d{1,2}|(?!align(?:ed)?at)[a-z]+\*?)\}/i

/** `alignat` creates as many columns as its argument says, so neither its name nor the number may come from a macro. */
function checkEnvironment(expander: Expander): undefined {
  const ahead: Token[] = []
  let start = ''
  while (!plainEnvironment.test(start)) {
    if (start.length > 30) refuse('This environment cannot be typeset')
    const token = expander.popToken()
    ahead.unshift(token)
    start += token.text.trim()
  }
  expander.pushTokens(ahead)
}

/**
 * The macros for one formula, to which KaTeX adds those that the formula defines. KaTeX limits the number of expansions
 * but not their size: three lines could fill the page with megabytes. Such a formula fails like an invalid one.
 */
export function boundedMacros(formula: string) {
  const limit = Math.min(formula.length * maxGrowth, maxSize)
  let size = formula.length
  return new Proxy(
    { '\\f': '#1f(#2)', '\\begin': checkEnvironment },
    {
      get(macros, name) {
        const macro: unknown = Reflect.get(macros, name)
        if (isDefinition(macro)) {
          // Redefined letters or digits would get past `checkEnvironment`.
          if (String(name).length === 1) refuse('A single sign cannot be a command')
          size = size * countCopies(macro) + macro.tokens.length
        }
        // KaTeX looks up a macro for every token that it parses.
        return size > limit ? refuse('The formula is too large') : macro
      },
    },
  )
}
