import type { Extension as TreeExtension } from 'mdast-util-from-markdown'
import type {
  Construct,
  Extension,
  ParseContext,
  State,
  TokenizeContext,
  Tokenizer,
} from 'micromark-util-types'
import { blockTags, boxTags } from '../../contracts/notes/blockTags.ts'

declare module 'micromark-util-types' {
  interface TokenTypeMap {
    elementTag: 'elementTag'
  }
  interface ParseContext {
    /** The columns of the open elements' tags. */
    openElements?: number[]
  }
}

const boxes = boxTags.join('|')
const attributes = /(?:\s+[\w:.-]+(?:\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'=<>`]+))?)*\s*/.source
const tagLine = new RegExp(`^<(?:/(?:${boxes})\\s*>|(?:${blockTags.join('|')}|img)${attributes}/?>)\\s*$`)
const boxStart = new RegExp(`^<(?:${boxes})\\b.*(?<!/)>\\s*$`)

function openIn(parser: ParseContext): number[] {
  parser.openElements ??= []
  return parser.openElements
}

/**
 * A micromark extension for the tags of our own elements (`<callout icon="💡">`), each on a line of its own. Standard
 * Markdown allows no "_" in tag names, and treats the lines after such a tag as HTML, or as code if they are indented.
 */
export function elementTags(): Extension {
  /** Inside an element, indented text is not code. */
  function toggleIndentedCode({ parser }: TokenizeContext) {
    const isInside = openIn(parser).length > 0
    const disabled = parser.constructs.disable.null ?? []
    const at = disabled.indexOf('codeIndented')
    if (!isInside && at >= 0) disabled.splice(at, 1)
    if (isInside && at < 0) disabled.push('codeIndented')
  }

  /** The end of a list item or quote also closes the elements that were opened in it. */
  function closeElements(context: TokenizeContext, column: number) {
    const open = openIn(context.parser)
    while ((open.at(-1) ?? 0) > column) open.pop()
    toggleIndentedCode(context)
  }

  function handleTag(context: TokenizeContext, tag: string) {
    // The last two events are the enter and exit of the tag itself.
    const before = context.events.at(-3)?.[1]
    const indent = before?.type === 'linePrefix' ? before.end.column - before.start.column : 0
    const column = context.now().column - tag.length - indent
    closeElements(context, column)
    const open = openIn(context.parser)
    if (tag.startsWith('</')) open.pop()
    else if (boxStart.test(tag)) open.push(column)
    toggleIndentedCode(context)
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
      if (!this.interrupt) handleTag(this, line)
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
        closeElements(this, this.now().column)
        return nok(code)
      }
    },
  }

  return {
    flow: { 60: { name: 'elementTag', tokenize, concrete: true } },
    flowInitial: { [-2]: beforeCode, [-1]: beforeCode, 32: beforeCode },
  }
}

/** Turns the tags into HTML nodes of the syntax tree. */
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
