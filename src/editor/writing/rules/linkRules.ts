import { LinkRules, validateUrl } from '@platejs/link'
import {
  defineInputRule,
  type InsertBreakInputRuleContext,
  type InsertTextInputRuleContext,
  type Point,
  type SlateEditor,
  type TRange,
} from 'platejs'
import { isOutsideCodeBlock } from '../../document/isOutsideCodeBlock.ts'
import { addressBefore, type PlainAddress } from './plainAddress.ts'
import { pointBeforeCaret, textBeforeCaret } from './textBeforeCaret.ts'
import { wrapInLink } from './wrapInLink.ts'

type InputRuleContext = InsertBreakInputRuleContext | InsertTextInputRuleContext

const addressAtCaret = ({ editor, isCollapsed }: InputRuleContext) =>
  isCollapsed && editor.selection ? addressBefore(editor, editor.selection.focus) : undefined

/** Returns false, so that the space or line break behind the address is inserted as usual. */
function linkAddress({ editor }: InputRuleContext, { url, at }: PlainAddress): false {
  wrapInLink(editor, url, at)
  return false
}

export const linkRules = [
  defineInputRule({
    target: 'insertText',
    trigger: ')',
    enabled: isOutsideCodeBlock,
    resolve: ({ editor, options, isCollapsed }: InsertTextInputRuleContext) =>
      isCollapsed && !options?.at ? writtenLink(editor) : undefined,
    apply: ({ editor }, link) => replaceWrittenLink(editor, link),
  }),
  LinkRules.autolink({ variant: 'paste' }),
  defineInputRule({
    target: 'insertText',
    trigger: [' ', '\n'],
    resolve: (context: InsertTextInputRuleContext) =>
      context.options?.at ? undefined : addressAtCaret(context),
    apply: linkAddress,
  }),
  defineInputRule({ target: 'insertBreak', resolve: addressAtCaret, apply: linkAddress }),
]

/** A link written in Markdown before the caret, up to its last bracket. */
interface WrittenLink {
  url: string
  start: Point
  label: TRange
}

function writtenLink(editor: SlateEditor): WrittenLink | undefined {
  const written = /\[([^[\]\n]+)]\((\S+)$/.exec(textBeforeCaret(editor))
  if (!written) return undefined
  const [, label = '', url = ''] = written
  // As in "/wiki/Set_(music)", whose first closing bracket belongs to the address.
  const isUnfinished = url.split('(').length > url.split(')').length
  if (isUnfinished || !validateUrl(editor, url)) return undefined
  const start = pointBeforeCaret(editor, written.index)
  const anchor = pointBeforeCaret(editor, written.index + 1)
  const focus = pointBeforeCaret(editor, written.index + 1 + label.length)
  if (!start || !anchor || !focus) return undefined
  const at = { anchor: start, focus }
  return editor.api.some({ at, match: { type: 'a' } }) ? undefined : { url, start, label: { anchor, focus } }
}

function replaceWrittenLink(editor: SlateEditor, { url, start, label }: WrittenLink) {
  const caret = editor.selection?.focus ?? label.focus
  const content = editor.api.rangeRef(label, { affinity: 'inward' })
  editor.tf.withoutNormalizing(() => {
    editor.tf.delete({ at: { anchor: label.focus, focus: caret } })
    editor.tf.delete({ at: { anchor: start, focus: { ...start, offset: start.offset + 1 } } })
    const at = content.unref()
    if (at) wrapInLink(editor, url, at)
  })
}
