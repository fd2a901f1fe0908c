import katex from 'katex'

interface Token {
  text: string
}

/** A command as the typesetter keeps it once a formula has defined it. */
interface Definition {
  tokens: Token[]
}

/** The text of a formula that the typesetter has not read yet. */
interface Rest {
  popToken(): Token
  pushTokens(lastFirst: Token[]): void
}

/** Signs of a formula, with its own commands written out. Each becomes some hundred characters of HTML. */
const largestSize = 10_000
const largestGrowth = 20

function refuse(reason: string): never {
  throw new katex.ParseError(reason)
}

const isDefinition = (macro: unknown): macro is Definition =>
  typeof macro === 'object' && macro !== null && 'tokens' in macro

/** How often a command repeats an argument, which may be all the rest of the formula. */
function copiesOf({ tokens }: Definition): number {
  // They are kept last first.
  const uses = tokens.filter((_, index) => tokens[index + 1]?.text === '#')
  return Math.max(1, ...Array.from(Map.groupBy(uses, ({ text }) => text).values(), ({ length }) => length))
}

const plainEnvironment = /^\{(?:align(?:ed)?at\*?\}\{\d{1,2}|(?!align(?:ed)?at)[a-z]+\*?)\}/i

/** `alignat` makes as many columns as it is told, so its name and its number must stand there as they are. */
function checkEnvironment(rest: Rest): undefined {
  const ahead: Token[] = []
  let start = ''
  while (!plainEnvironment.test(start)) {
    if (start.length > 30) refuse('This environment cannot be typeset')
    const token = rest.popToken()
    ahead.unshift(token)
    start += token.text.trim()
  }
  rest.pushTokens(ahead)
}

/**
 * The commands for one formula, which adds its own to them. The typesetter counts how often commands are used, but
 * not what becomes of them: three lines could fill the page with megabytes. Such a formula fails like a faulty one.
 */
export function boundedMacros(formula: string) {
  const limit = Math.min(formula.length * largestGrowth, largestSize)
  let size = formula.length
  return new Proxy(
    { '\\f': '#1f(#2)', '\\begin': checkEnvironment },
    {
      get(macros, name) {
        const macro: unknown = Reflect.get(macros, name)
        if (isDefinition(macro)) {
          // A letter or a digit would no longer be what `checkEnvironment` takes it for.
          if (String(name).length === 1) refuse('A single sign cannot be a command')
          size = size * copiesOf(macro) + macro.tokens.length
        }
        // The typesetter asks here before every sign that it reads.
        return size > limit ? refuse('The formula is too large') : macro
      },
    },
  )
}
