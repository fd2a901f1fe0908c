import { createLowlight } from 'lowlight'

export interface Token {
  text: string
  className: string
}

const plain = ['', 'plaintext']
const pauseAfterFailure = 3000
const lowlight = createLowlight()
let loading: Promise<boolean> | undefined
let hasAll = false

/** Whether there is more to load for a language. The common ones come first, and alone where they are enough. */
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
    console.error('Code stays without colours for now:', error)
    // Every key in a code block asks for its grammar: without a pause, each would be another attempt.
    setTimeout(() => {
      loading = undefined
    }, pauseAfterFailure)
    return false
  }
}

/** Answers whether more languages are known afterwards. */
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

/** The tokens of a text, line by line. A language that nobody knows stays plain. */
export function highlight(text: string, language: string): Token[][] {
  if (plain.includes(language) || (language !== 'auto' && !lowlight.registered(language))) return []
  const tree = language === 'auto' ? lowlight.highlightAuto(text) : lowlight.highlight(language, text)
  const lines: Token[][] = [[]]
  for (const { text, className } of flatten(tree.children)) {
    const [first = '', ...rest] = text.split('\n')
    lines.at(-1)?.push({ text: first, className })
    for (const line of rest) lines.push([{ text: line, className }])
  }
  return lines
}
