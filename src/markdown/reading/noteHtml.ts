import { compile, parse, postprocess, preprocess } from 'micromark'
import { gfmHtml } from 'micromark-extension-gfm'
import type { Handle, HtmlExtension } from 'micromark-util-types'
import type { MathPlugins } from '../math/loadMathPlugins.ts'
import { noteSyntax } from './noteSyntax.ts'

const quoted = `"[^"]*"|'[^']*'`
const tagOrSign = new RegExp(`<(?:(/?[a-z][^\\s<>/]*)((?:[^<>"']|${quoted})*)>|(!--|\\?))|<`, 'gi')
const voidTags = new Set('area br col embed hr img input link meta param source track wbr'.split(' '))

/**
 * Makes a piece of a note's HTML safe to stand between others. The browser would take a tag without an end for the
 * start of all that follows, and knows no elements that close themselves, as `<video src="…" />`.
 */
const wholeTags = (html: string): string =>
  html.replace(tagOrSign, (source, name?: string, attributes = '', instruction?: string) => {
    if (instruction) return source
    if (!name) return `&lt;${source.slice(1)}`
    // Nothing would end it.
    if (/^\/?plaintext$/i.test(name)) return ''
    const closesItself = attributes.endsWith('/') && !voidTags.has(name.toLowerCase())
    return closesItself ? `<${name}${attributes.slice(0, -1)}></${name}>` : source
  })

declare module 'micromark-util-types' {
  interface TokenTypeMap {
    taskListCheck: 'taskListCheck'
  }
}

/** HTML as it stands. Other handlers would escape it, or show a script as text. */
const copy: Handle = function (token) {
  this.raw(this.sliceSerialize(token))
}

const endHtml: Handle = function () {
  this.tag(wholeTags(this.resume()))
}

/** Keeps what the HTML of a note needs besides that of any other Markdown. */
const noteElements: HtmlExtension = {
  enter: {
    htmlText() {
      this.buffer()
    },
    htmlFlow() {
      this.lineEndingIfNeeded()
      this.buffer()
    },
    taskListCheck({ start }) {
      this.tag(`<input type="checkbox" data-line="${start.line}" `)
    },
  },
  exit: {
    htmlText: endHtml,
    htmlTextData: copy,
    htmlFlow: endHtml,
    htmlFlowData: copy,
    elementTag(token) {
      this.lineEndingIfNeeded()
      this.tag(wholeTags(this.sliceSerialize(token).trim()))
    },
  },
}

const formula: HtmlExtension = {
  enter: {
    mathFlow() {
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

const asWritten = { allowDangerousHtml: true, allowDangerousProtocol: true }
const htmlExtensions = [gfmHtml(), noteElements, formula]

/**
 * Reads one note after the other. To put the rules of the syntax together for each would take a quarter of the memory
 * that its reading takes, and the browser stops the scrolling to tidy that up.
 */
function makeReader(math?: MathPlugins) {
  const parser = parse({ extensions: noteSyntax(math) })
  const disabled = parser.constructs.disable.null ?? []
  return (markdown: string) => {
    // What the last note defined, or left open, must not show up in this one.
    Object.assign(parser, { defined: [], lazy: {}, gfmFootnotes: undefined, openElements: undefined })
    parser.constructs.disable = { null: [...disabled] }
    const events = postprocess(parser.document().write(preprocess()(markdown, undefined, true)))
    return compile({ ...asWritten, htmlExtensions })(events)
  }
}

const readers = new Map<MathPlugins | undefined, ReturnType<typeof makeReader>>()

/**
 * A note as HTML, with whatever its writer put there: it may only be shown through `readHtml`. The usual chain of
 * Markdown plugins brings an HTML parser of its own and is five times as large as this; the browser has one.
 */
export function noteHtml(markdown: string, math?: MathPlugins): string {
  const read = readers.get(math) ?? makeReader(math)
  readers.set(math, read)
  return read(markdown)
}
