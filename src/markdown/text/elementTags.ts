import type { Extension as TreeExtension } from 'mdast-util-from-markdown'
import type {
  Construct,
  Extension,
  ParseContext,
  State,
  TokenizeContext,
  Tokenizer,
} from 'micromark-util-types'

declare module 'micromark-util-types' {
  interface TokenTypeMap {
    elementTag: 'elementTag'
  }
  interface ParseContext {
    /** The columns at which the lines of the open elements begin. */
    openElements?: number[]
  }
}

const containers = 'callout|column_group|column'
const attributes = /(?:\s+[\w:.-]+(?:\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'=<>`]+))?)*\s*/.source
const tagLine = new RegExp(
  `^<(?:/(?:${containers})\\s*>|(?:${containers}|toc|img|video|audio|file|media_embed|app-block|excalidraw)${attributes}/?>)\\s*$`,
)
const containerStart = new RegExp(`^<(?:${containers})\\b.*(?<!/)>\\s*$`)

function openIn(parser: ParseContext): number[] {
  parser.openElements ??= []
  return parser.openElements
}

/**
 * Reads the tags of the notes' own elements (`<callout icon="💡">`), each on a line of its own. Plain Markdown takes
 * no "_" in their names, and takes what follows such a line for HTML, or for code where it is indented.
 */
export function elementTags(): Extension {
  function allowCode({ parser }: TokenizeContext) {
    const isInside = openIn(parser).length > 0
    const disabled = parser.constructs.disable.null ?? []
    const at = disabled.indexOf('codeIndented')
    if (!isInside && at >= 0) disabled.splice(at, 1)
    if (isInside && at < 0) disabled.push('codeIndented')
  }

  /** A list item or a quote takes with it what was opened in it and not closed. */
  function leaveElements(context: TokenizeContext, column: number) {
    const open = openIn(context.parser)
    while ((open.at(-1) ?? 0) > column) open.pop()
    allowCode(context)
  }

  function readTag(context: TokenizeContext, tag: string) {
    // Behind it stand the start and the end of the tag itself.
    const before = context.events.at(-3)?.[1]
    const indent = before?.type === 'linePrefix' ? before.end.column - before.start.column : 0
    const column = context.now().column - tag.length - indent
    leaveElements(context, column)
    const open = openIn(context.parser)
    if (tag.startsWith('</')) open.pop()
    else if (containerStart.test(tag)) open.push(column)
    allowCode(context)
  }

  const tokenize: Tokenizer = function (effects, ok, nok) {
    let line = ''
    const inside: State = (code) => {
      if (code !== null && code > -3) {
        line += code < 0 ? ' ' : String.fromCharCode(code)
        effects.consume(code)
        return inside
      }
      effects.exit('elementTag')
      if (!tagLine.test(line)) return nok(code)
      if (!this.interrupt) readTag(this, line)
      return ok(code)
    }
    return (code) => {
      effects.enter('elementTag')
      return inside(code)
    }
  }

  const beforeCode: Construct = {
    tokenize(_, __, nok) {
      return (code) => {
        leaveElements(this, this.now().column)
        return nok(code)
      }
    },
  }

  return {
    flow: { 60: { name: 'elementTag', tokenize, concrete: true } },
    flowInitial: { [-2]: beforeCode, [-1]: beforeCode, 32: beforeCode },
  }
}

/** Makes each such tag an HTML node of the tree. */
export const elementTagsFromMarkdown: TreeExtension = {
  enter: {
    elementTag(token) {
      this.enter({ type: 'html', value: this.sliceSerialize(token).trimEnd() }, token)
    },
  },
  exit: {
    elementTag(token) {
      this.exit(token)
    },
  },
}
