import { compile, parse, postprocess, preprocess } from 'micromark'
import { gfmHtml } from 'micromark-extension-gfm'
import type { Handle, HtmlExtension } from 'micromark-util-types'
import type { MathPlugins } from '../math/mathPlugins.ts'
import { elementTags } from '../text/elementTags.ts'
import { noteGfm } from '../text/noteGfm.ts'

const baseSyntax = [noteGfm(), elementTags()]

/** The syntax extensions for notes. */
export const noteSyntax = (math?: MathPlugins) => (math ? [...baseSyntax, math.syntax] : baseSyntax)

const parsers = new Map<MathPlugins | undefined, ReturnType<typeof createParser>>()

/**
 * Compiles a note to HTML. The result is not sanitised and must only be displayed through `renderHtml`. This is a
 * fifth of the size of a remark and rehype chain, which ships its own HTML parser.
 */
export function markdownToHtml(markdown: string, math?: MathPlugins): string {
  const toHtml = parsers.get(math) ?? createParser(math)
  parsers.set(math, toHtml)
  return toHtml(markdown)
}

/**
 * Reuses one parser for all notes. Combining the syntax extensions for each note would add a quarter to the memory that
 * parsing allocates, and garbage collection interrupts scrolling.
 */
function createParser(math?: MathPlugins) {
  const parser = parse({ extensions: noteSyntax(math) })
  const disabled = parser.constructs.disable.null ?? []
  return (markdown: string) => {
    // Definitions and open elements of the previous note must not leak into this one.
    Object.assign(parser, { defined: [], lazy: {}, gfmFootnotes: undefined, openElements: undefined })
    parser.constructs.disable = { null: [...disabled] }
    const events = postprocess(parser.document().write(preprocess()(markdown, undefined, true)))
    return compile({ allowDangerousHtml: true, allowDangerousProtocol: true, htmlExtensions })(events)
  }
}

const quoted = `"[^"]*"|'[^']*'`
const tagOrSign = new RegExp(`<(?:(/?[a-z][^\\s<>/]*)((?:[^<>"']|${quoted})*)>|(!--|\\?))|<`, 'gi')
const voidTags = new Set('area br col embed hr img input link meta param source track wbr'.split(' '))

/**
 * Makes a fragment of HTML safe to concatenate. An unfinished tag would swallow everything after it, and HTML does not
 * support self-closing tags such as `<video src="…" />`.
 */
const completeTags = (html: string): string =>
  html.replace(tagOrSign, (source, name?: string, attributes = '', instruction?: string) => {
    if (instruction) return source
    if (!name) return `&lt;${source.slice(1)}`
    // No end tag can close it.
    if (/^\/?plaintext$/i.test(name)) return ''
    const isSelfClosing = attributes.endsWith('/') && !voidTags.has(name.toLowerCase())
    return isSelfClosing ? `<${name}${attributes.slice(0, -1)}></${name}>` : source
  })

declare module 'micromark-util-types' {
  interface TokenTypeMap {
    taskListCheck: 'taskListCheck'
  }
}

/** Copies HTML verbatim. The default handlers would escape it, or show a script as text. */
const copyHtml: Handle = function (token) {
  this.raw(this.sliceSerialize(token))
}

const completeHtml: Handle = function () {
  this.tag(completeTags(this.resume()))
}

/** After the text of a list item, the compiler drops all line ends, even those of a block of code behind it. */
const keepLineEnds: Handle = function () {
  this.setData('slurpAllLineEndings')
}

/** Keeps raw HTML and element tags, and adds the line number to task checkboxes. */
const noteHtml: HtmlExtension = {
  enter: {
    codeFencedFence: keepLineEnds,
    htmlText() {
      this.buffer()
    },
    htmlFlow(token) {
      keepLineEnds.call(this, token)
      this.lineEndingIfNeeded()
      this.buffer()
    },
    taskListCheck({ start }) {
      this.tag(`<input type="checkbox" data-line="${start.line}" `)
    },
  },
  exit: {
    characterEscapeValue(token) {
      const sign = this.sliceSerialize(token)
      // In an element of its own, "#" begins no tag.
      if (sign === '#') this.tag('<span>')
      this.raw(this.encode(sign))
      if (sign === '#') this.tag('</span>')
    },
    htmlText: completeHtml,
    htmlTextData: copyHtml,
    htmlFlow: completeHtml,
    htmlFlowData: copyHtml,
    elementTag(token) {
      this.lineEndingIfNeeded()
      this.tag(completeTags(this.sliceSerialize(token).trim()))
    },
  },
}

const formulaHtml: HtmlExtension = {
  enter: {
    mathFlow(token) {
      keepLineEnds.call(this, token)
      this.lineEndingIfNeeded()
      this.tag('<formula display>')
    },
    mathFlowFenceMeta() {
      this.buffer()
    },
    mathText(token) {
      this.tag(this.sliceSerialize(token).startsWith('$$') ? '<formula display>' : '<formula>')
    },
  },
  exit: {
    mathFlow() {
      this.tag('</formula>')
    },
    mathFlowFenceMeta() {
      this.resume()
    },
    mathFlowValue(token) {
      this.raw(this.encode(this.sliceSerialize(token)))
    },
    mathText() {
      this.tag('</formula>')
    },
    mathTextData(token) {
      this.raw(this.encode(this.sliceSerialize(token)))
    },
  },
}

const htmlExtensions = [gfmHtml(), noteHtml, formulaHtml]
