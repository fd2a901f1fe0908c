import { ColumnItemPlugin, ColumnPlugin } from '@platejs/layout/react'
import { BaseLinkPlugin } from '@platejs/link'
import {
  BaseAudioPlugin,
  BaseFilePlugin,
  BaseImagePlugin,
  BaseMediaEmbedPlugin,
  BaseVideoPlugin,
} from '@platejs/media'
import { getNextTableCell, getPreviousTableCell, getTableEntries } from '@platejs/table'
import { TableCellHeaderPlugin, TableCellPlugin, TablePlugin, TableRowPlugin } from '@platejs/table/react'
import type { SlateEditor } from 'platejs'
import { createPlatePlugin, toPlatePlugin } from 'platejs/react'
import { AppBlockElement } from '../kinds/appBlock/AppBlockElement.tsx'
import { ColumnElement, ColumnGroupElement } from '../kinds/columns/columnElements.tsx'
import { TocElement } from '../kinds/contents/TocElement.tsx'
import { DateElement } from '../kinds/date/DateElement.tsx'
import { CodeDrawingElement } from '../kinds/drawing/CodeDrawingElement.tsx'
import { DrawingElement } from '../kinds/drawing/DrawingElement.tsx'
import { LinkElement } from '../kinds/link/LinkElement.tsx'
import { LinkTools } from '../kinds/link/LinkTools.tsx'
import { EquationElement } from '../kinds/math/EquationElement.tsx'
import { InlineEquationElement } from '../kinds/math/InlineEquationElement.tsx'
import {
  AudioElement,
  EmbedElement,
  FileElement,
  ImageElement,
  VideoElement,
} from '../kinds/media/mediaElements.tsx'
import { PlaceholderElement } from '../kinds/media/PlaceholderElement.tsx'
import { insertRowAfter } from '../kinds/table/tableCommands.ts'
import { TableCellElement, TableElement, TableRowElement } from '../kinds/table/tableElements.tsx'
import { hasAndroidKeyboard } from '../surface/androidInput.ts'
import { moveCaretBehindVoid } from '../surface/caret/moveCaretBehindVoid.ts'
import { markCells, marksOfCells, selectedCells } from '../writing/blocks/selectedCells.ts'
import { pasteCells } from '../writing/clipboard/pasteCells.ts'
import { LinkShortcut, NewLinkPlugin } from '../writing/inline/newLink.ts'
import { equationLineRule } from '../writing/rules/blockRules.ts'
import { equationRule, inlineEquationRule } from '../writing/rules/equationRules.ts'
import { isAddress } from '../writing/rules/findAddress.ts'
import { linkRules } from '../writing/rules/linkRules.ts'
import { linkLeftAddress } from '../writing/rules/plainAddress.ts'
import { leaveFinishedLink, leaveLink } from '../writing/rules/wrapInLink.ts'

const block = { isElement: true, isVoid: true }
const inline = { ...block, isInline: true }

export const TableKit = [
  TablePlugin.configure({ options: { disableMerge: false, minColumnWidth: 48 } }).withComponent(TableElement),
  TableRowPlugin.withComponent(TableRowElement),
  TableCellPlugin.withComponent(TableCellElement),
  TableCellHeaderPlugin.withComponent(TableCellElement),
  createPlatePlugin({ key: 'selectedCells' }).overrideEditor(
    ({
      editor,
      api: { marks },
      tf: { addMark, removeMark, insertFragment, insertNodes, insertBreak, insertSoftBreak },
    }) => ({
      api: { marks: () => marksOfCells(editor) ?? marks() },
      transforms: {
        addMark: (mark, value) => void (markCells(editor, mark, value) || addMark(mark, value)),
        removeMark: (mark) => void (markCells(editor, mark) || removeMark(mark)),
        insertFragment: (fragment, options) => {
          const rest = options?.at ? fragment : pasteCells(editor, fragment)
          if (rest.length > 0) insertFragment(rest, options)
        },
        insertNodes: (nodes, options) => {
          if (!options?.at) collapseToCell(editor)
          insertNodes(nodes, options)
        },
        insertBreak: () => {
          collapseToCell(editor)
          insertBreak()
        },
        insertSoftBreak: () => {
          collapseToCell(editor)
          insertSoftBreak()
        },
      },
    }),
  ),
  // Behind the plugin that indents text with the same key.
  createPlatePlugin({ key: 'cellKeys', priority: 1 }).overrideEditor(({ editor, tf: { tab } }) => ({
    transforms: { tab: (options) => moveToCell(editor, options.reverse) || tab(options) },
  })),
]

/** Moves the caret to the cell after or before its own, the last one to that of a new row. Returns false outside of tables. */
function moveToCell(editor: SlateEditor, isBack: boolean): boolean {
  const { cell, row } = getTableEntries(editor) ?? {}
  if (!cell || !row) return false
  const neighbour = () => (isBack ? getPreviousTableCell : getNextTableCell)(editor, cell, cell[1], row)
  if (!isBack && !neighbour()) insertRowAfter.run(editor)
  const next = neighbour()
  if (next) editor.tf.select(next[1], { edge: 'end' })
  return true
}

/** What is inserted would replace all text between selected cells, which includes cells beside them. */
function collapseToCell(editor: SlateEditor) {
  if (selectedCells(editor).length > 1) editor.tf.collapse({ edge: 'focus' })
}

export const ColumnKit = [
  ColumnPlugin.withComponent(ColumnGroupElement),
  ColumnItemPlugin.withComponent(ColumnElement),
]

export const TocKit = [createPlatePlugin({ key: 'toc', node: { ...block, component: TocElement } })]

export const AppBlockKit = [
  createPlatePlugin({ key: 'app-block', node: { ...block, component: AppBlockElement } }),
]

export const MediaKit = [
  // Pasted addresses become links, whatever they lead to, and the composer handles pasted files.
  toPlatePlugin(BaseImagePlugin)
    .configure({ options: { disableEmbedInsert: true, disableUploadInsert: true } })
    .withComponent(ImageElement),
  toPlatePlugin(BaseMediaEmbedPlugin).withComponent(EmbedElement),
  toPlatePlugin(BaseVideoPlugin).withComponent(VideoElement),
  toPlatePlugin(BaseAudioPlugin).withComponent(AudioElement),
  toPlatePlugin(BaseFilePlugin).withComponent(FileElement),
  createPlatePlugin({ key: 'placeholder', node: { ...block, component: PlaceholderElement } }),
]

export const DrawingKit = [
  createPlatePlugin({ key: 'code_drawing', node: { ...block, component: CodeDrawingElement } }),
  createPlatePlugin({ key: 'excalidraw', node: { ...block, component: DrawingElement } }),
]

/** A caret on a formula that was pasted, or that undo brings back, would open its form. What is typed next would replace it. */
function leaveFormula(editor: SlateEditor) {
  if (editor.api.void()?.[0].type === 'inline_equation') moveCaretBehindVoid(editor)
}

export const MathKit = [
  createPlatePlugin({
    key: 'inline_equation',
    node: { ...inline, component: InlineEquationElement },
    inputRules: [inlineEquationRule],
  }).overrideEditor(({ editor, tf: { insertData, insertFragment, undo, redo } }) => ({
    transforms: {
      insertData: (data) => {
        insertData(data)
        leaveFormula(editor)
      },
      insertFragment: (fragment, options) => {
        insertFragment(fragment, options)
        leaveFormula(editor)
      },
      undo: () => {
        undo()
        leaveFormula(editor)
      },
      redo: () => {
        redo()
        leaveFormula(editor)
      },
    },
  })),
  createPlatePlugin({
    key: 'equation',
    node: { ...block, component: EquationElement },
    inputRules: [equationRule, equationLineRule],
  }),
]

export const DateKit = [createPlatePlugin({ key: 'date', node: { ...inline, component: DateElement } })]

export const LinkKit = [
  toPlatePlugin(BaseLinkPlugin)
    .configure({
      render: { afterEditable: LinkTools },
      handlers: {
        onChange: ({ editor }) => {
          linkLeftAddress(editor)
          // Keyboards there compose a word where the caret was before they tell its letters.
          if (hasAndroidKeyboard) leaveFinishedLink(editor)
        },
      },
      options: { isUrl: (text: string) => /^(?:\/(?!\/)|#)/.test(text) || isAddress(text) },
      inputRules: linkRules,
    })
    .overrideEditor(({ editor, tf: { insertData, insertText } }) => ({
      transforms: {
        insertData: (data) => {
          insertData(data)
          leaveLink(editor)
        },
        insertText: (text, options) => {
          if (!options?.at) leaveFinishedLink(editor, text)
          insertText(text, options)
        },
      },
    }))
    .withComponent(LinkElement),
  NewLinkPlugin,
  LinkShortcut,
]
