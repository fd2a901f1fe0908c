import { createLowlight } from 'lowlight'

export interface Token {
  text: string
  className: string
}

const plain = ['', 'plaintext']
const retryDelay = 3000
const lowlight = createLowlight()
let loading: Promise<boolean> | undefined
let hasAll = false

/** Whether to load more grammars for a language. The common ones load first, and the rest only if necessary. */
export const needsGrammar = (language: string): boolean =>
  !plain.includes(language) && !hasAll && (language === 'auto' || !lowlight.registered(language))

async function loadNextGrammars(): Promise<boolean> {
  const hasCommon = lowlight.listLanguages().length > 0
  try {
    const { grammars } = await (hasCommon ? import('./allGrammars.ts') : import('./commonGrammars.ts'))
    lowlight.register(grammars)
    hasAll = hasCommon
    loading = undefined
    return true
  } catch (error) {
    console.error('Code is shown without colours, since its grammar failed to load:', error)
    // Every keystroke in a code block requests its grammar, and each would be another attempt.
    setTimeout(() => {
      loading = undefined
    }, retryDelay)
    return false
  }
}

/** Returns whether more grammars are available now. */
export function loadGrammar(): Promise<boolean> {
  loading ??= loadNextGrammars()
  return loading
}

type Tree = ReturnType<typeof lowlight.highlight>

const flatten = (nodes: Tree['children'], className = ''): Token[] =>
  nodes.flatMap((node) => {
    if (node.type === 'text') return [{ text: node.value, className }]
    if (node.type !== 'element') return []
    const own = node.properties.className
    return flatten(node.children, `${className} ${Array.isArray(own) ? own.join(' ') : ''}`.trim())
  })

/** Each token is an element. Browsers lay out a line as a whole, and more would block the page at each click. */
const maxTokensInLine = 1000

/** Returns the tokens of each line, or nothing if the language is unknown. A line with too many is a single one. */
export function highlight(text: string, language: string): Token[][] {
  if (plain.includes(language) || (language !== 'auto' && !lowlight.registered(language))) return []
  const tree = language === 'auto' ? lowlight.highlightAuto(text) : lowlight.highlight(language, text)
  const lines: Token[][] = [[]]
  for (const { text, className } of flatten(tree.children)) {
    const [first = '', ...rest] = text.split('\n')
    lines.at(-1)?.push({ text: first, className })
    for (const line of rest) lines.push([{ text: line, className }])
  }
  return lines.map((line) =>
    line.length > maxTokensInLine ? [{ text: line.map(({ text }) => text).join(''), className: '' }] : line,
  )
}
