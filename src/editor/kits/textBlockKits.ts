import {
  BlockquotePlugin,
  H1Plugin,
  H2Plugin,
  H3Plugin,
  H4Plugin,
  H5Plugin,
  H6Plugin,
  HorizontalRulePlugin,
} from '@platejs/basic-nodes/react'
import { LineHeightPlugin, TextAlignPlugin } from '@platejs/basic-styles/react'
import { IndentPlugin } from '@platejs/indent/react'
import { ListPlugin } from '@platejs/list/react'
import type { Path, SlateEditor, TElement } from 'platejs'
import { createPlatePlugin, ParagraphPlugin } from 'platejs/react'
import { heldTypes, indentedTypes } from '../document/blockKinds.ts'
import { itemNumber } from '../document/itemNumber.ts'
import { HorizontalRuleElement } from '../kinds/rule/HorizontalRuleElement.tsx'
import { canBeToggled, quotableRange } from '../surface/keyboard/toggleBlocks.ts'
import { shownSelection } from '../surface/selectionState.ts'
import { indentBlocks } from '../writing/blocks/heldBlocks.ts'
import { numberInTurn } from '../writing/blocks/numberInTurn.ts'
import { headingRule, horizontalRuleRules, listRules, quoteRule } from '../writing/rules/blockRules.ts'

const headingPlugins = [H1Plugin, H2Plugin, H3Plugin, H4Plugin, H5Plugin, H6Plugin]

export const BasicBlocksKit = [
  ParagraphPlugin,
  ...headingPlugins.map((plugin, index) =>
    plugin.configure({
      inputRules: [headingRule(index + 1)],
      rules: { break: { empty: 'reset' } },
      shortcuts: { toggle: { keys: `mod+alt+${index + 1}` } },
    }),
  ),
  BlockquotePlugin.configure({
    inputRules: [quoteRule],
    shortcuts: { toggle: { keys: 'mod+shift+period' } },
  }),
  HorizontalRulePlugin.configure({ inputRules: horizontalRuleRules }).withComponent(HorizontalRuleElement),
  // The keys for headings, paragraphs and quotes.
  createPlatePlugin({ key: 'toggleBlocks' }).overrideEditor(({ editor, tf: { toggleBlock } }) => ({
    transforms: {
      toggleBlock: (type, options = {}) => {
        if (options.wrap) return toggleBlock(type, { at: quotableRange(editor), ...options })
        toggleBlock(type, { match: (node, path) => canBeToggled(editor, node, path), ...options })
      },
    },
  })),
]

const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6']

const indentable = [...indentedTypes, ...heldTypes]

/** The selected blocks. Tables and code are indented as a whole. */
const selectedPaths = (editor: SlateEditor): Path[] =>
  editor.api
    .blocks({ mode: 'lowest' })
    .map(([, at]) => editor.api.above({ at, match: { type: ['table', 'code_block'] } })?.[1] ?? at)

export const IndentKit = [
  IndentPlugin.configure({
    inject: { targetPlugins: indentable },
  }).overrideEditor(({ editor, tf: { tab } }) => ({
    transforms: {
      tab: (options) => {
        // After a triple click on an item, the next one would move as well.
        const shown = shownSelection(editor)
        if (shown) editor.tf.select(shown)
        const [first] = editor.api.block<TElement>() ?? []
        // In code, Tab indents the line, and a line without indentation leaves its quote.
        const isMoved = indentable.includes(String(first?.type)) && (!options.reverse || !!first?.indent)
        if (!isMoved) return tab(options)
        indentBlocks(editor, selectedPaths(editor), options.reverse ? -1 : 1)
        return true
      },
    },
  })),
]

export const ListKit = [
  ...IndentKit,
  ListPlugin.configure({
    inject: { targetPlugins: indentedTypes },
    options: {
      // The plugin counts from 1 at least. It counts correctly when it starts after the item with the number 0.
      getSiblingListOptions: {
        breakQuery: (sibling, item) => sibling.indent === item.indent && itemNumber(sibling) === 0,
        // The plugin would number tasks too.
        query: (sibling, item) => sibling.listStyleType !== 'todo' || item.listStyleType !== 'todo',
      },
    },
    inputRules: listRules,
  }).overrideEditor(({ editor, tf: { apply, undo, redo, deleteFragment } }) => ({
    transforms: {
      ...numberInTurn(editor, { apply, undo, redo }),
      // The framework resets a note whose whole content is deleted, but a single task must stay a task.
      deleteFragment: (options) => {
        const isOneItem = editor.children.length === 1 && editor.children[0]?.listStyleType
        if (isOneItem && editor.api.isExpanded()) editor.tf.delete()
        else deleteFragment(options)
      },
    },
  })),
]

export const AlignKit = [
  TextAlignPlugin.configure({
    inject: {
      nodeProps: {
        defaultNodeValue: 'start',
        nodeKey: 'align',
        styleKey: 'textAlign',
        validNodeValues: ['start', 'left', 'center', 'right', 'end', 'justify'],
      },
      targetPlugins: [...headings, 'p', 'img', 'media_embed'],
    },
  }),
]

export const LineHeightKit = [
  LineHeightPlugin.configure({
    inject: {
      nodeProps: { defaultNodeValue: 1.5, validNodeValues: [1, 1.2, 1.5, 2, 3] },
      targetPlugins: [...headings, 'p'],
    },
  }),
]
